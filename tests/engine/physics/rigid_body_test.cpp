/*
 * Crates, figures and props are pushed, moved, reparented, destroyed and left alone, and their
 * velocities, places and centres of mass are compared with worked values. Some tests read the
 * result right after the call, because it must show without a frame; others run the world first. A
 * step lasts 0.01 s and gravity is 25, which most of the numbers rest on. Every test builds its
 * own world before it adds bodies.
 */
#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "tests/engine/physics/figure.h"

using namespace engine;
using namespace tests;

namespace {

TEST(RigidBody, ForcesOfEveryKind) {
    struct Case {
        const char* rule;
        void (*push)(RigidBody&);
        Vec3 velocity, spin;
    };
    // A crate of mass 2 and side 0.6: its inertia is 2 x 0.6 x 0.6 / 6 = 0.12.
    const Case cases[] = {
        {"an impulse is divided by the mass",
         [](RigidBody& b) {
             b.AddForce({4, 0, 0}, ForceMode::Impulse);
         },
         {2, 0, 0},
         {0, 0, 0}},
        {"a velocity change is not",
         [](RigidBody& b) {
             b.AddForce({4, 0, 0}, ForceMode::VelocityChange);
         },
         {4, 0, 0},
         {0, 0, 0}},
        {"a force lasts a step",
         [](RigidBody& b) {
             // A force counts for one step: 400 x 0.01 / 2 = 2.
             b.AddForce({400, 0, 0}, ForceMode::Force);
         },
         {2, 0, 0},
         {0, 0, 0}},
        {"beside the centre it also turns",
         [](RigidBody& b) {
             // The point is 1 beside the centre, so the impulse turns by 1 x 0.24 / 0.12 = 2 about
             // z, besides moving the crate by 0.24 / 2 = 0.12.
             b.AddForceAt({0, 0.24f, 0}, {1, 5, 0}, ForceMode::Impulse);
         },
         {0, 0.12f, 0},
         {0, 0, 2}},
        {"a local point turns with the body",
         [](RigidBody& b) {
             b.Owner().SetRotation(AngleAxis(90, Up));
             // Turned by 90 degrees about the vertical, the local point (1, 0, 0) lies at (0, 0,
             // -1) from the centre, and the same push now turns about x.
             b.AddForceAtLocal({0, 0.24f, 0}, {1, 0, 0}, ForceMode::Impulse);
         },
         {0, 0.12f, 0},
         {2, 0, 0}},
        {"a torque only turns",
         [](RigidBody& b) {
             b.AddTorque({0, 0.12f, 0}, ForceMode::Impulse);
         },
         {0, 0, 0},
         {0, 1, 0}},
        {"a local torque too",
         [](RigidBody& b) {
             b.Owner().SetRotation(AngleAxis(90, Forward));
             // The local x axis points up after the turn, so the spin of 0.12 / 0.12 = 1 is about
             // y.
             b.AddLocalTorque({0.12f, 0, 0}, ForceMode::Impulse);
         },
         {0, 0, 0},
         {0, 1, 0}},
        {"spin has a limit",
         [](RigidBody& b) {
             b.SetMaxAngularVelocity(7);
             b.SetAngularVelocity({0, 100, 0});
         },
         {0, 0, 0},
         {0, 7, 0}},
        {"frozen axes stay still",
         [](RigidBody& b) {
             b.SetConstraints(Freeze::PositionZ | Freeze::RotationX);
             b.SetVelocity({1, 1, 1});
             b.SetAngularVelocity({1, 1, 1});
         },
         {1, 1, 0},
         {0, 1, 1}},
        {"freezing stops what moves",
         [](RigidBody& b) {
             b.SetVelocity({1, 1, 1});
             // Here the order is the reverse of the case before: an axis that is frozen later
             // loses the speed it already had.
             b.SetConstraints(Freeze::PositionX);
         },
         {0, 1, 1},
         {0, 0, 0}},
        {"nothing moves a kinematic body",
         [](RigidBody& b) {
             b.SetVelocity({1, 1, 1});
             b.SetKinematic(true);
             // Becoming kinematic clears the velocity, and setting one afterwards has no effect.
             b.SetVelocity({1, 1, 1});
         },
         {0, 0, 0},
         {0, 0, 0}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Headless world(WithPhysics());
        RigidBody& crate = AddCrate({0, 5, 0});
        c.push(crate);
        // No frame has run, so gravity has added nothing and the values are those of the push
        // alone.
        EXPECT_LT(Distance(crate.Velocity(), c.velocity), 1e-4f);
        EXPECT_LT(Distance(crate.AngularVelocity(), c.spin), 1e-4f);
    }
    Headless world(WithPhysics());
    EXPECT_THROW(AddCrate(Zero).SetVelocity({NAN, 0, 0}), ArgumentError);
}

TEST(RigidBody, Explosions) {
    struct Case {
        const char* rule;
        float force, radius, upwards;
        Vec3 velocity;
    };
    // An impulse of 10 on mass 2 gives 5. With radius 2 and the near side 1 away, half of it is
    // left, 2.5. The lift of 1 against 1 across makes 45 degrees, so 5 splits into 3.5355 each
    // way.
    const Case cases[] = {
        // a crate whose near side is 1 away from it
        {"falls off in a line", 10, 2, 0, {2.5f, 0, 0}},
        {"nothing outside", 10, 0.9f, 0, {0, 0, 0}},
        {"radius 0 knows no distance", 10, 0, 0, {5, 0, 0}},
        {"lifts from below", 10, 0, 1, {3.5355f, 3.5355f, 0}},
        {"pulls", -10, 0, 0, {-5, 0, 0}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Headless world(WithPhysics());
        RigidBody& crate = AddCrate({0, 0, 0});
        // The crate's near side is at -0.3, so the blast at -1.3 is 1 away from it, though 1.3
        // from the centre.
        crate.AddExplosionForce(c.force, {-1.3f, 0, 0}, c.radius, c.upwards, ForceMode::Impulse);
        EXPECT_LT(Distance(crate.Velocity(), c.velocity), 1e-3f);
    }
}

TEST(RigidBody, FallsWithItsOwnGravityAndDamping) {
    Headless world(WithPhysics());
    RigidBody &plain = AddCrate({0, 0, 0}), &floating = AddCrate({5, 0, 0}), &slow = AddCrate({10, 0, 0});
    floating.SetUseGravity(false);
    slow.SetUseGravity(false);
    slow.SetLinearDamping(10);
    for (RigidBody* const crate : {&floating, &slow}) crate->SetVelocity({0, 0, 1});
    world.Run(0.5f);
    EXPECT_NEAR(plain.Velocity().y, -12.5f, 0.01f);
    EXPECT_NEAR(floating.Velocity().z, 1, 1e-5f);
    // Damping takes 10 x 0.01 = 0.1 of the speed in each step, which leaves 0.9 to the power of 50
    // after half a second.
    EXPECT_NEAR(slow.Velocity().z, std::pow(0.9f, 50.0f), 1e-4f);
}

TEST(RigidBody, MovesWithItsObjectAtOnce) {
    Headless world(WithPhysics());
    const Template figure(MakeFigure());
    SceneObject& root = figure.Copy();
    RigidBody& head = *root.FindChild("Head")->GetComponent<RigidBody>();
    world.Run(0.05f);
    const Vec3 before = head.WorldCentreOfMass();
    // Only the root is moved, and no frame runs before the checks: bodies and queries must both
    // follow at once.
    root.SetPosition({20, 3, 0});
    EXPECT_LT(Distance(head.WorldCentreOfMass(), before + Vec3(20, 3, 0)), 1e-4f);
    const LayerMask fighters = LayerMask::Of(Fighters);
    EXPECT_EQ(Physics::OverlapSphere(head.WorldCentreOfMass(), 0.05f, fighters).size(), 1u);
    // The old place must be empty too, or the head would be found twice.
    EXPECT_TRUE(Physics::OverlapSphere(before, 0.05f, fighters).empty());
    const RayHit hit = Physics::Raycast({20, 8, 0}, -Up, 10, fighters);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit.collider->Body(), &head);
}

// A teleport makes all bodies of a fighter kinematic, puts them down beside somebody and lets go.
TEST(RigidBody, KinematicAndBackThrowsNobody) {
    Headless world(WithPhysics());
    AddBox({0, -0.5f, 0}, {100, 1, 10});
    const Template figure(MakeFigure());
    SceneObject &guest = figure.Copy({.position = Vec3(10, 0, 0)}), &neighbour = figure.Copy();
    world.Run(0.1f);
    const auto bodies = guest.GetComponentsInChildren<RigidBody>();
    for (RigidBody* const body : bodies) body->SetKinematic(true);
    // The guest is put down while kinematic, so the overlap first acts on the neighbour alone.
    guest.SetPosition({0.3f, 0, 0});  // their arms and legs overlap
    const RigidBody& hips = *neighbour.FindBelow("Torso")->GetComponent<RigidBody>();
    float fastest = 0, lightest = 0;
    // Both maxima go on over the two runs, so the bounds below cover the time while the guest is
    // kinematic and the time after it is let go.
    const auto run = [&] {
        for (int i = 0; i < 50; ++i) {
            world.Frame();
            fastest = std::max(fastest, Length(hips.Velocity()));
            for (const RigidBody* const body : neighbour.GetComponentsInChildren<RigidBody>())
                lightest = std::max(lightest, Length(body->Velocity()));
        }
    };
    run();
    for (RigidBody* const body : bodies) body->SetKinematic(false);
    // The jump from x = 10 to 0.3 must not be left behind as a speed when the body is let go.
    EXPECT_EQ(bodies.front()->Velocity(), Zero);
    run();
    EXPECT_LT(fastest, 2);
    EXPECT_LT(lightest, 8) << "a hand may be flung aside";
    EXPECT_LT(Length(hips.Owner().Position() - Vec3(0, 0.82f, 0)), 0.5f);
}

TEST(RigidBody, ItsMassIsWhereItsCollidersAre) {
    Headless world(WithPhysics());
    RigidBody& body = AddCrate({1, 2, 3});
    SceneObject& side = SceneObject::Create("Side", &body.Owner());
    side.SetLocalPosition({1, 0, 0});
    side.AddComponent<BoxCollider>().SetSize(One * 0.6f);
    // Two boxes of the same size, 1 apart, balance halfway between them, at 1 + 0.5.
    EXPECT_LT(Distance(body.WorldCentreOfMass(), {1.5f, 2, 3}), 1e-5f);
    side.GetComponent<Collider>()->SetEnabled(false);
    EXPECT_LT(Distance(body.WorldCentreOfMass(), {1.5f, 2, 3}), 1e-5f) << "no limb loses its balance by a punch";
    body.Owner().SetLocalScale(One * 2.0f);
    // The scale doubles the offset as well, from 0.5 to 1.
    EXPECT_LT(Distance(body.WorldCentreOfMass(), {2, 2, 3}), 1e-5f);
    body.SetCentreOfMass({0, 0.5f, 0});
    // A centre that is set by hand replaces the one worked out from the colliders. It is local, so
    // the scale of 2 turns 0.5 into 1.
    EXPECT_LT(Distance(body.WorldCentreOfMass(), {1, 3, 3}), 1e-5f);

    SceneObject& wedge = SceneObject::Create("Wedge");
    wedge.AddComponent<MeshCollider>().SetPoints({{0, 0, 0}, {2, 0, 0}, {0, 1, 0}, {0, 0, 1}, {2, 0, 1}, {0, 1, 1}});
    wedge.SetPlace({5, 0, 0}, Euler(0, 0, 90));
    // The value expected is the middle of the box around the points, (1, 0.5, 0.5), and not the
    // centroid of the wedge. Turned by 90 degrees about z it becomes (-0.5, 1, 0.5), and from x =
    // 5 that is (4.5, 1, 0.5).
    EXPECT_LT(Distance(wedge.AddComponent<RigidBody>().WorldCentreOfMass(), {4.5f, 1, 0.5f}), 1e-4f);
}

TEST(RigidBody, WeighsWhatItHolds) {
    Headless world(WithPhysics());
    RigidBody& hand = AddCrate({0, 5, 0});
    BoxCollider& hammer = AddBox({1, 5, 0}, One * 0.6f);
    hand.SetUseGravity(false);
    world.Frame();
    // The hammer has a collider but no body of its own. It stays where it is and from now on
    // counts for the hand, which moves the common centre to 0.5.
    hammer.Owner().SetParent(&hand.Owner());
    world.Frame();
    EXPECT_NEAR(hand.WorldCentreOfMass().x, 0.5f, 1e-4f);
    EXPECT_EQ(hammer.Body(), &hand);
    hammer.Owner().SetParent(nullptr);
    world.Frame();
    EXPECT_NEAR(hand.WorldCentreOfMass().x, 0, 1e-4f);
}

// A body within a body is moved by both; it may go at any moment.
TEST(RigidBody, WhatAHandHeldMayBeDestroyed) {
    Headless world(WithPhysics());
    RigidBody& hand = AddCrate({0, 5, 0});
    for (const bool isKinematic : {true, false}) {
        SceneObject& knife = SceneObject::Create("Knife", &hand.Owner());
        knife.SetLocalPosition({1, 0, 0});
        knife.AddComponent<BoxCollider>();
        knife.AddComponent<RigidBody>().SetKinematic(isKinematic);
        world.Frame();
        Destroy(&knife);
        world.Frame();
        world.Frame();
        // The hand falls, so its present height is used. It reaches only to x = 0.3 and the sphere
        // begins at 0.6, so anything found would be left over from the knife.
        EXPECT_TRUE(Physics::OverlapSphere({1, hand.Owner().Position().y, 0}, 0.4f, LayerMask::All()).empty());
    }
}

// Takes a picture of everything in every frame.
struct Camera : System {
    // The program makes the system itself, so the test has no object to ask and reads a static
    // list. That outlives a world and must be cleared before use.
    static inline std::vector<float> seen;
    void Draw() override { seen.push_back(Scenes::Find<RigidBody>()->Owner().Position().x); }
};

TEST(RigidBody, IsDrawnMovingEvenly) {
    Program program = WithPhysics();
    program.systems.push_back([] { return std::make_unique<Camera>(); });
    Headless world(program);
    RigidBody& crate = AddCrate(Zero);
    crate.SetUseGravity(false);
    crate.SetVelocity({6, 0, 0});
    Camera::seen.clear();
    for (int i = 1; i <= 30; ++i) {
        world.Frame(1 / 60.0f);  // one step or two
        // A frame of 1/60 s holds 1.67 steps, so 1, 3 and 5 steps are done after the first three
        // frames. The 0.001 keeps a whole number such as 3 / 0.6 from being rounded down to 4.
        const float steps = std::floor(static_cast<float>(i) / 0.6f + 0.001f);
        EXPECT_NEAR(crate.Owner().Position().x, steps * 0.06f, 1e-4f) << "everybody else sees the true place";
        if (i > 2) {
            // The true place jumps by 0.06 or 0.12, but what is drawn must advance by 6 / 60 = 0.1
            // each frame. The first two frames are left out.
            EXPECT_NEAR(Camera::seen.back() - Camera::seen[Camera::seen.size() - 2], 0.1f, 1e-3f);
        }
    }
}

TEST(RigidBody, ComesBackFromNowhere) {
    Headless world(WithPhysics());
    AddBox({0, -0.5f, 0}, {100, 1, 10});
    RigidBody& crate = AddCrate({0, 0.3f, 0});
    world.Run(0.1f);
    crate.Owner().SetPosition({NAN, 0, 0});
    world.Run(0.1f);
    // The crate has to be back where it lay before the bad position, half its side above the
    // floor.
    EXPECT_LT(Distance(crate.Owner().Position(), {0, 0.3f, 0}), 0.01f);
    EXPECT_EQ(world.TakeErrors().size(), 2u) << "of the body and of its collider";
}

TEST(RigidBody, PropsSleepUntilTouched) {
    Headless world(WithPhysics());
    AddBox({0, -0.5f, 0}, {100, 1, 10});
    RigidBody &lower = AddCrate({0, 0.3f, 0}), &upper = AddCrate({0, 0.9f, 0});
    world.Run(2);
    const Vec3 place = upper.Owner().Position();
    // Exactly zero, not nearly: a body still being simulated would tremble a little. The place is
    // compared just as strictly after another second.
    EXPECT_EQ(upper.Velocity(), Zero);
    world.Run(1);
    EXPECT_EQ(upper.Owner().Position(), place);
    // This gives the lower crate a speed of 30, enough to shoot out from under the upper one.
    lower.AddForce({60, 0, 0}, ForceMode::Impulse);
    world.Run(1);
    // Nobody touched the upper crate itself, yet it must wake and drop from 0.9 towards the floor.
    EXPECT_LT(upper.Owner().Position().y, 0.5f) << "lost what it stood on";
}

}  // namespace
