/*
 * These tests hang a crate on a kinematic neighbour by a joint, or take whole figures, let the
 * world run and compare where things end with values worked out by hand. They cover how long a
 * joint lives, its drives, limits and break force, and whether its anchors stay together when
 * bodies are wedged, put into walls or rescaled. Gravity is 25 and a crate has mass 2, so a load
 * of 50 comes back in several of them. Where a joint may vanish it is watched through a Ref, which
 * then turns false.
 */
#include <gtest/gtest.h>

#include "tests/engine/physics/figure.h"

using namespace engine;
using namespace tests;

namespace {

struct BreakListener : Component {
    float force = 0;
    void OnJointBreak(float f) override { force = f; }
};

// A crate that hangs on a kinematic one beside it.
struct Pair {
    // Members are built in the order they stand in, so the world has to come before the crates
    // that are put into it.
    Headless world{WithPhysics()};
    RigidBody& hook = AddCrate({0, 5, 0});
    RigidBody& crate = AddCrate({1, 5, 0});
    Joint& joint = crate.Owner().AddComponent<Joint>();

    Pair() {
        hook.SetKinematic(true);
        joint.SetConnectedBody(&hook);
    }
};

TEST(Joint, GoesWithEitherBody) {
    // The first round destroys the crate's own body, the second the hook's. Only the component is
    // destroyed here, not its object.
    for (const bool own : {true, false}) {
        Pair pair;
        const Ref<Joint> joint = pair.joint;
        pair.world.Run(0.05f);
        Destroy(own ? &pair.crate : &pair.hook);
        pair.world.Frame();
        EXPECT_FALSE(joint);
    }
    Pair pair;
    const Ref<Joint> joint = pair.joint;
    pair.crate.Owner().SetActive(false);  // and is not forgotten meanwhile
    // The joint is inactive while the object it is connected to dies, so the loss must still be
    // known once the crate is active again.
    Destroy(&pair.hook.Owner());
    pair.world.Frame();
    pair.crate.Owner().SetActive(true);
    pair.world.Frame();
    EXPECT_FALSE(joint);
}

TEST(Joint, SeeksItsTargetWithoutOvershooting) {
    for (const float spring : {20.0f, 2000.0f}) {
        Pair pair;
        pair.crate.SetUseGravity(false);
        // Critical damping is 2 x sqrt(spring x inertia), and a crate's inertia is 0.12: for
        // spring 20 that makes 3.10, and the drive gets 3.41.
        pair.joint.SetAngularDrive({spring, 2.2f * std::sqrt(spring * 0.12f)});  // a little more than critical
        const Quat target = Euler(0, 60, 20);
        pair.joint.SetTargetRotation(target);
        // The crate settles at the inverse of the target rotation, so the angle still to go is
        // measured to that.
        float angle = Angle(pair.crate.Owner().Rotation(), Inverse(target));
        for (int i = 0; i < 100; ++i) {
            pair.world.Frame();
            const float now = Angle(pair.crate.Owner().Rotation(), Inverse(target));
            // An overshoot would show as an angle that grows again after it had come near 0. Up to
            // 0.2 degrees a frame is let pass.
            EXPECT_LE(now, angle + 0.2f) << "spring " << spring << " step " << i;
            angle = now;
        }
        EXPECT_LT(angle, 1);
    }
}

TEST(Joint, ALoadBendsItByLoadOverSpring) {
    Pair pair;
    pair.joint.SetAngularDrive({500, 50});
    // With the anchor at the crate's centre the weight has no lever, so this run only lets the
    // joint settle.
    pair.world.Run(3);
    // Weight 2 x 25 at 1 unit from the anchor; the crate's own anchor is at its centre: hang it on the hook's.
    pair.joint.SetAnchorAt({0, 5, 0});
    pair.world.Run(3);
    const float bend = Angle(pair.crate.Owner().UpAxis(), Up);
    // A torque of 50 x 1 over a spring of 500 is 0.1 rad, or 5.73 degrees. The bend itself
    // shortens the lever a little, to about 5.70 degrees, which the tolerance covers.
    EXPECT_NEAR(bend, 50.0f / 500 * RadToDeg, 0.3f);
}

TEST(Joint, BreaksAndTells) {
    Pair pair;
    pair.joint.SetBreakForce(60);  // it weighs 50
    BreakListener& listener = pair.crate.Owner().AddComponent<BreakListener>();
    const Ref<Joint> joint = pair.joint;
    pair.world.Run(0.5f);
    ASSERT_TRUE(joint);
    EXPECT_NEAR(joint->CarriedForce(), 50, 1);
    EXPECT_EQ(listener.force, 0);
    // The load of 50 is now above the limit, so the joint breaks and the listener on the same
    // object is told the force it carried.
    joint->SetBreakForce(40);
    pair.world.Run(0.5f);
    EXPECT_FALSE(joint);
    EXPECT_NEAR(listener.force, 50, 1);
    // Half a second of free fall would give -12.5; the bound only asks that nothing holds the
    // crate any longer.
    EXPECT_LT(pair.crate.Velocity().y, -5);
}

TEST(Joint, MadeWhilePlaying) {
    struct Case {
        const char* rule;
        void (*make)(Joint&);
        Vec3 rest;  // where the crate's centre ends, joined at (1, 5, 0)
        float tolerance;
    };
    // Each run lasts 3 s under a weight of 50. Falling freely ends at 5 - 25 x 9 / 2 = -107.5. The
    // rail's spring gives way by 50 / 100 = 0.5 and the three springs by 50 / 500 = 0.1, while the
    // leash stops at its limit of 0.5. The connected anchor counts from the hook at (0, 5, 0), so
    // (2, 1, 0) brings the crate to (2, 6, 0).
    const Case cases[] = {
        {"locked: stays", [](Joint&) {}, {1, 5, 0}, 0.01f},
        {"free: falls", [](Joint& j) { j.SetLinearMotion(JointMotion::Free); }, {1, -107, 0}, 3},
        {"a rail",
         [](Joint& j) {
             j.SetLinearMotion(JointMotion::Locked, JointMotion::Free, JointMotion::Locked);
             j.SetYDrive({100, 20});
         },
         {1, 4.5f, 0},
         0.02f},
        {"a leash",
         [](Joint& j) {
             j.SetLinearMotion(JointMotion::Limited);
             j.SetLinearLimit(0.5f);
         },
         {1, 4.5f, 0},
         0.02f},
        {"springs",
         [](Joint& j) {
             j.SetLinearMotion(JointMotion::Free);
             j.SetXDrive({500, 20});
             j.SetYDrive({500, 20});
             j.SetZDrive({500, 20});
         },
         {1, 4.9f, 0},
         0.01f},
        {"an anchor that moves",
         [](Joint& j) {
             j.SetConnectedAnchor({2, 1, 0});
         },
         {2, 6, 0},
         0.01f},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Pair pair;
        // Turning is locked for every case, so that the rotation check at the end holds whatever
        // the linear rule is.
        pair.joint.SetAngularMotion(JointMotion::Locked, JointMotion::Locked, JointMotion::Locked);
        c.make(pair.joint);
        pair.world.Run(3);
        EXPECT_LT(Distance(pair.crate.Owner().Position(), c.rest), c.tolerance);
        EXPECT_LT(Angle(pair.crate.Owner().Rotation(), Quat(1, 0, 0, 0)), 1);
    }
}

// A lid under a ledge can neither lie as it is joined nor get away. Pressing ever harder for that, it would fling
// people about in the end.
TEST(Joint, WhatIsWedgedDoesNotPressHarderAndHarder) {
    Headless world(WithPhysics());
    AddBox({0, -0.5f, 0}, {20, 1, 8});
    // The ledge fills the heights from 0.47 to 0.77 and the lid those from 0.48 to 0.68, so the
    // lid starts inside it.
    AddBox({-0.8f, 0.62f, 0}, {2.3f, 0.3f, 1.8f});
    RigidBody& chest = AddBox({0, 0.23f, 0}, {0.9f, 0.46f, 0.6f}, 0).Owner().AddComponent<RigidBody>();
    chest.SetMass(6);
    chest.SetConstraints(Freeze::PositionZ | Freeze::RotationX | Freeze::RotationY);
    RigidBody& lid = AddBox({0, 0.58f, 0}, {0.9f, 0.2f, 0.56f}, 0).Owner().AddComponent<RigidBody>();
    lid.SetMass(0.4f);
    Joint& hinge = lid.Owner().AddComponent<Joint>();
    // This is the chest's upper edge: its top is at 0.46 and its side at z = 0.3.
    hinge.SetAnchorAt({0, 0.46f, 0.3f});
    hinge.SetConnectedBody(&chest);
    hinge.SetAngularMotion(JointMotion::Free, JointMotion::Locked, JointMotion::Locked);
    hinge.SetAngularDrive({40, 3});
    float strongest = 0;
    for (int i = 0; i < 400; ++i) {
        world.Frame();
        strongest = std::max(strongest, hinge.CarriedForce());
    }
    // Chest and lid together weigh 6.4 x 25 = 160. The bound leaves room for a firm push, but not
    // for a force that keeps adding up over 400 frames.
    EXPECT_LT(strongest, 500);
}

// Whoever is put into a wall or a floor is pushed out of it on one side, not torn apart.
TEST(Joint, LimbsFollowTheirBodyThroughWalls) {
    for (const float thickness : {0.1f, 0.5f, 1.0f})
        for (const bool isFloor : {false, true}) {
            SCOPED_TRACE(std::to_string(thickness) + (isFloor ? " floor" : " wall"));
            Headless world(WithPhysics());
            AddBox({0, -0.5f, 0}, {20, 1, 8});
            // The slab begins at middle and grows along across. A wall of 0.5 fills x from 0.1 to
            // 0.6; the floor begins at height 1, between the torso at 0.82 and the head at 1.47.
            const Vec3 across = isFloor ? Up : Right, middle = isFloor ? Vec3(0, 1, 0) : Vec3(0.1f, 4.5f, 0);
            AddBox(middle + across * (thickness / 2), isFloor ? Vec3(20, thickness, 8) : Vec3(thickness, 9, 8));
            const Template figure(MakeFigure());
            SceneObject& one = figure.Copy();
            world.Run(2);
            const auto side = [&](const RigidBody& body) {
                // The border is the slab's middle plane, x = 0.35 for a wall of 0.5, so a body
                // still stuck in the slab counts for the nearer side.
                return Dot(body.WorldCentreOfMass() - middle, across) > thickness / 2;
            };
            const std::vector<RigidBody*> bodies = one.GetComponentsInChildren<RigidBody>();
            for (const RigidBody* const body : bodies) EXPECT_EQ(side(*body), side(*bodies.front())) << body->Name();
            // Bodies on the same side could still hang apart, so both anchors of every joint must
            // meet as well.
            for (const Joint* const joint : one.GetComponentsInChildren<Joint>())
                EXPECT_LT(Distance(joint->WorldAnchor(), joint->WorldConnectedAnchor()), 0.01f) << joint->Name();
        }
}

TEST(Joint, FightersAreScaledAfterCopying) {
    Headless world(WithPhysics());
    AddBox({0, -0.5f, 0}, {100, 1, 10});
    const Template figure(MakeFigure());
    SceneObject& big = figure.Copy();
    // The scale changes before the first frame. Joints that kept anchors of the old size would
    // drag the head away from 1.47 x 1.5 = 2.205.
    big.SetLocalScale(One * 1.5f);
    // Without balance and gravity, a wrong joint is what would show as movement.
    big.FindBelow("Torso")->GetComponent<Balance>()->isOn = false;
    for (RigidBody* const body : big.GetComponentsInChildren<RigidBody>()) body->SetUseGravity(false);
    const SceneObject& head = *big.FindChild("Head");
    const Vec3 place = head.Position();
    EXPECT_NEAR(place.y, 1.47f * 1.5f, 1e-4f);
    world.Run(0.5f);
    EXPECT_LT(Distance(head.Position(), place), 0.01f) << "nothing pulls its parts together";
    EXPECT_NEAR(head.GetComponent<Collider>()->GetBounds().extents.y, 0.3f, 1e-4f);
}

// As a hero swells in the middle of a fight: every part by itself, and the anchors with it.
TEST(Joint, FightersGrowWhilePlaying) {
    Headless world(WithPhysics());
    const Template figure(MakeFigure());
    SceneObject& one = figure.Copy();
    one.FindBelow("Torso")->GetComponent<Balance>()->isOn = false;
    const std::vector<RigidBody*> bodies = one.GetComponentsInChildren<RigidBody>();
    for (RigidBody* const body : bodies) body->SetUseGravity(false);
    world.Run(0.1f);
    float size = 1;
    for (const float next : {1.2f, 1.5f, 0.8f}) {
        for (RigidBody* const body : bodies) body->Owner().SetLocalScale(One * next);
        for (Joint* const joint : one.GetComponentsInChildren<Joint>()) {
            // Scales are set outright, but an anchor still holds the last size and is multiplied
            // by the ratio: from 1.2 to 1.5 that is 1.25.
            joint->SetConnectedAnchor(joint->ConnectedAnchor() * (next / size));
            joint->SetAnchor(joint->Anchor() * (next / size));
        }
        size = next;
        world.Run(1);
        const float length = Distance(one.FindChild("Head")->Position(), one.FindBelow("Torso")->Position());
        // Head and torso are 0.65 apart at size 1, so 0.78, 0.975 and 0.52 are expected in turn.
        EXPECT_NEAR(length, (1.47f - 0.82f) * size, 0.02f) << size;
        for (const Joint* const joint : one.GetComponentsInChildren<Joint>())
            EXPECT_LT(Distance(joint->WorldAnchor(), joint->WorldConnectedAnchor()), 0.01f) << joint->Name();
    }
}

}  // namespace
