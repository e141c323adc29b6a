/*
 * Checks what touching bodies do and what their components hear of it: which contacts begin and
 * end, with what speed and normal, who passes through whom, and how bullets, figures and plain
 * shapes behave. The tests put boxes and bodies into a headless world, run it for a while and read
 * places, speeds or a Listener's notes. Listener writes its four callbacks into one list in the
 * order they come, so a whole history is compared at once, and one contact too many fails as
 * surely as one too few.
 */
#include <gtest/gtest.h>

#include "tests/engine/physics/figure.h"

using namespace engine;
using namespace tests;

namespace {

// Notes what it is told, as "begin Box", and the last contact with it.
struct Listener : Component {
    std::vector<std::string> heard;
    // The velocity is that of the latest note, whatever its kind; normal and point stay from the
    // last contact that had points.
    Vec3 velocity = Zero, normal = Zero, point = Zero;

    void Note(const char* what, const Contact& contact) {
        // The other object is null once it has been destroyed, and is then noted as "?".
        heard.push_back(std::string(what) + " " + (contact.otherObject ? contact.otherObject->GetName() : "?"));
        velocity = contact.relativeVelocity;
        if (!contact.points.empty()) {
            normal = contact.points[0].normal;
            point = contact.points[0].point;
        }
    }
    void OnContactBegin(const Contact& contact) override { Note("begin", contact); }
    void OnContactEnd(const Contact& contact) override { Note("end", contact); }
    void OnTriggerEnter(const Contact& contact) override { Note("enter", contact); }
    void OnTriggerExit(const Contact& contact) override { Note("exit", contact); }
};
using Heard = std::vector<std::string>;

TEST(Contact, CarriesTheSpeedFromBeforeAndPointsAtTheReceiver) {
    Headless world(WithPhysics());
    AddBox({0, -0.5f, 0}, {10, 1, 10}).Owner().SetName("Floor");
    // Its underside is 0.15 above the floor, so at a speed of 10 it lands well within the tenth of
    // a second that runs.
    RigidBody& crate = AddCrate({0, 0.45f, 0});
    crate.Owner().SetName("Crate");
    Listener& above = crate.Owner().AddComponent<Listener>();
    above.SetEnabled(false);  // hears of contacts all the same
    // The floor is the first box made, and is taken from the front of the list.
    Listener& below = Scenes::FindAll<BoxCollider>().front()->Owner().AddComponent<Listener>();
    crate.SetVelocity({0, -10, 0});
    world.Run(0.1f);
    EXPECT_EQ(above.heard, Heard{"begin Floor"});
    EXPECT_EQ(below.heard, Heard{"begin Crate"});
    // The speed is the other's less one's own: 0 - (-10) = 10 for the crate, and -10 - 0 = -10 for
    // the floor.
    EXPECT_NEAR(above.velocity.y, 10, 0.5f);
    EXPECT_NEAR(below.velocity.y, -10, 0.5f);
    EXPECT_NEAR(above.normal.y, 1, 1e-4f);
    EXPECT_NEAR(below.normal.y, -1, 1e-4f);
    // The crate has stopped by now, so the 10 it was told is the speed from before the impact.
    EXPECT_LT(Length(crate.Velocity()), 0.3f);
}

TEST(Contact, EndsWhenAColliderIsSwitchedOff) {
    Headless world(WithPhysics());
    BoxCollider& floor = AddBox({0, -0.5f, 0}, {10, 1, 10});
    RigidBody& crate = AddCrate({0, 0.3f, 0});
    Listener& listener = crate.Owner().AddComponent<Listener>();
    world.Run(2);  // long enough to fall asleep
    EXPECT_EQ(listener.heard, Heard{"begin Box"});
    // The crate has to wake up for this, or it would hang in the air.
    floor.SetEnabled(false);
    world.Run(0.2f);
    EXPECT_EQ(listener.heard, (Heard{"begin Box", "end Box"}));
    EXPECT_LT(crate.Owner().Position().y, 0);
    // Gravity adds 25 a second, so 0.2 seconds give a speed of about 5 and a fall of about 0.5,
    // which takes the crate below 0.
    EXPECT_LT(crate.Velocity().y, -4);
}

TEST(Contact, ABulletHitsAThinWall) {
    Headless world(WithPhysics());
    for (const float x : {5.0f, 5.3f, 6.1f}) {  // wherever the wall falls between two steps
        BoxCollider& wall = AddBox({x, 0, 0}, {0.05f, 4, 4});
        SphereCollider& ball = Add<SphereCollider>("Bullet");
        ball.SetRadius(0.05f);
        RigidBody& bullet = ball.Owner().AddComponent<RigidBody>();
        bullet.SetUseGravity(false);
        Listener& listener = ball.Owner().AddComponent<Listener>();
        // At a step of 0.01 the ball moves 2 units at a time, forty times the wall's thickness, so
        // looking only at where each step ends would miss the wall.
        bullet.SetVelocity({200, 0, 0});
        world.Run(0.1f);
        ASSERT_FALSE(listener.heard.empty());
        EXPECT_EQ(listener.heard.front(), "begin Box");
        EXPECT_NEAR(listener.velocity.x, -200, 1);
        EXPECT_NEAR(listener.normal.x, -1, 1e-3f);
        // The near face of the wall, half its thickness before its centre.
        EXPECT_NEAR(listener.point.x, x - 0.025f, 0.02f);
        EXPECT_LT(ball.Owner().Position().x, x);
        // All rounds share one world, so the wall and the ball have to go before the next pair
        // comes.
        Destroy(&wall.Owner());
        Destroy(&ball.Owner());
        world.Frame();
    }
}

TEST(Contact, ABulletMovesWhatSleeps) {
    for (const float x : {5.0f, 5.7f, 6.4f}) {
        Headless world(WithPhysics());
        AddBox({0, -0.5f, 0}, {100, 1, 10});
        RigidBody& crate = AddCrate({x, 0.3f, 0});
        // Time for the crate to settle and fall asleep before it is hit.
        world.Run(1);
        SphereCollider& ball = Add<SphereCollider>("Bullet");
        ball.SetRadius(0.05f);
        ball.Owner().SetPosition({0, 0.3f, 0});
        RigidBody& bullet = ball.Owner().AddComponent<RigidBody>();
        bullet.SetUseGravity(false);
        bullet.SetMass(0.5f);
        bullet.SetVelocity({200, 0, 0});
        float fastest = 0;
        for (int i = 0; i < 10; ++i) {
            world.Frame();
            // The highest speed counts, since friction slows the crate again after the hit.
            fastest = std::max(fastest, crate.Velocity().x);
        }
        // The bullet brings 200 x 0.5 = 100, shared by 0.5 + 2 = 2.5 of mass, so both go on at 40.
        EXPECT_NEAR(fastest, 200 * 0.5f / 2.5f, 4) << "they go on together";
    }
}

TEST(Contact, TriggersTellAndStopNothing) {
    Headless world(WithPhysics());
    BoxCollider& zone = AddBox({0, 0, 0}, {2, 2, 2});
    zone.SetTrigger(true);
    Listener& listener = zone.Owner().AddComponent<Listener>();
    // Starts above the zone, which ends at 1, and falls right through it within the second.
    AddCrate({0, 1.5f, 0}).Owner().SetName("Crate");
    RigidBody& second = AddCrate({0.8f, 0, 0});
    second.Owner().SetName("Second");
    // Kinematic, so that it stays where it is, inside the zone from the start, and enters before
    // the crate does.
    second.SetKinematic(true);
    world.Run(1);
    EXPECT_EQ(listener.heard, (Heard{"enter Second", "enter Crate", "exit Crate"}));
    Destroy(&second.Owner());
    world.Run(0.02f);
    EXPECT_EQ(listener.heard.back(), "exit ?") << "who is gone has left";
}

TEST(Contact, AZoneMayBecomeABody) {
    Headless world(WithPhysics());
    AddBox({0, 0, 0}, {4, 1, 4});
    // Reaches down to 0.3 while the box below ends at 0.5, so the two overlap from the beginning.
    BoxCollider& zone = AddBox({0, 0.8f, 0}, One);
    zone.SetTrigger(true);
    Listener& listener = zone.Owner().AddComponent<Listener>();
    world.Run(0.1f);
    EXPECT_TRUE(listener.heard.empty()) << "two that stand still tell nothing";
    // One body is enough for the pair to count, even a kinematic one that never moves.
    zone.Owner().AddComponent<RigidBody>().SetKinematic(true);
    world.Run(0.1f);
    EXPECT_EQ(listener.heard, Heard{"enter Box"});
}

TEST(Contact, WhoCollidesWithWhom) {
    struct Case {
        const char* rule;
        // Plain function pointers, so the cases may not capture anything and get both objects
        // handed in.
        void (*prepare)(RigidBody& crate, BoxCollider& shelf);
        bool holds;
    };
    const Case cases[] = {
        {"anything holds at first", [](RigidBody&, BoxCollider&) {}, true},
        {"layers may pass each other",
         [](RigidBody&, BoxCollider& shelf) {
             shelf.Owner().SetLayer(15);
             // The crate is on layer 0, where AddCrate puts it.
             Physics::SetLayersCollide(15, 0, false);
         },
         false},
        {"so may two colliders",
         [](RigidBody& crate, BoxCollider& shelf) {
             Physics::IgnoreCollision(*crate.GetComponent<BoxCollider>(), shelf, true);
         },
         false},
        {"joined bodies do not collide",
         [](RigidBody& crate, BoxCollider& shelf) {
             RigidBody& body = shelf.Owner().AddComponent<RigidBody>();
             // A joint needs a body at its other end; kinematic keeps the shelf from falling
             // together with the crate.
             body.SetKinematic(true);
             Joint& joint = crate.Owner().AddComponent<Joint>();
             joint.SetConnectedBody(&body);
             // Otherwise the joint itself would hold the crate up, and the case would show nothing
             // about collisions.
             joint.SetLinearMotion(JointMotion::Free);
         },
         false},
        {"a trigger holds nothing", [](RigidBody&, BoxCollider& shelf) { shelf.SetTrigger(true); }, false},
        {"nor does an inactive object", [](RigidBody&, BoxCollider& shelf) { shelf.Owner().SetActive(false); }, false},
    };
    // A rule has to work before the first touch as well as on a contact that already exists.
    for (const bool inTime : {true, false})  // or when it already lies there
        for (const Case& c : cases) {
            SCOPED_TRACE(c.rule);
            Headless world(WithPhysics());
            BoxCollider& shelf = AddBox({0, -0.5f, 0}, {10, 1, 10});
            RigidBody& crate = AddCrate({0, 0.3f, 0});
            if (!inTime) world.Run(1);
            c.prepare(crate, shelf);
            world.Run(0.5f);
            // A crate that is held rests at 0.3; one that is not falls about 3 units in half a
            // second.
            EXPECT_EQ(crate.Owner().Position().y > 0.2f, c.holds);
        }
}

// What stands right behind him would have to be passed by going aside for a mile.
TEST(Contact, WhoIsHeldInDepthStaysBeforeWhatPushesFromBehind) {
    for (const float aside : {0.0f, 1e-5f, 1e-4f, 1e-3f}) {
        SCOPED_TRACE(aside);
        Headless world(WithPhysics());
        const auto addBall = [](Vec3 place) -> RigidBody& {
            SceneObject& ball = SceneObject::Create("Ball");
            ball.SetPosition(place);
            // From and to are the same, which makes the capsule a ball of radius 0.3.
            AddCapsule(ball, {0.3f, Zero, Zero});
            RigidBody& body = ball.AddComponent<RigidBody>();
            body.SetUseGravity(false);
            return body;
        };
        RigidBody& held = addBall({aside, 1, 0});
        held.SetConstraints(Freeze::PositionZ);
        // The centres are 0.5 apart and the radii add up to 0.6, so the balls overlap by 0.1 along
        // z, where one is frozen and the other kinematic. With 1e-3 aside, only about 0.002 of the
        // normal points along x, and undoing 0.1 by that share alone would take some 50 units.
        addBall({0, 1, 0.5f}).SetKinematic(true);
        world.Run(0.1f);
        EXPECT_LT(Distance(held.Owner().Position(), {0, 1, 0}), 0.1f);
    }
}

// Things and people are held in their depth, so neither can give way there.
TEST(Contact, WhoStandsInAThingComesOutAtItsSideInOnePiece) {
    for (const auto& [place, isKinematic] : {std::pair(-0.3f, false), {0.1f, false}, {0.1f, true}, {0.2f, false}}) {
        SCOPED_TRACE(std::to_string(place) + (isKinematic ? " kinematic" : ""));
        Headless world(WithPhysics());
        AddBox({0, -0.5f, 0}, {20, 1, 8});
        // Covers x from -0.45 to 0.45 and z from 0 to 0.6, so each of the places tried starts with
        // the torso inside its width.
        RigidBody& thing = AddBox({0, 0.6f, 0.3f}, {0.9f, 1.2f, 0.6f}, 0).Owner().AddComponent<RigidBody>();
        thing.SetMass(6);
        thing.SetConstraints(Freeze::PositionZ | Freeze::RotationX | Freeze::RotationY);
        thing.SetKinematic(isKinematic);
        const Template figure(MakeFigure());
        SceneObject& one = figure.Copy({.position = {place, 0, 0}});
        RigidBody& torso = *one.FindBelow("Torso")->GetComponent<RigidBody>();
        torso.SetConstraints(Freeze::PositionZ);
        float widestGap = 0;
        for (int i = 0; i < 150; ++i) {
            world.Frame();
            // Measured in every frame, since a joint torn open on the way out could be shut again
            // by the end.
            for (const Joint* const joint : one.GetComponentsInChildren<Joint>())
                widestGap = std::max(widestGap, Distance(joint->WorldAnchor(), joint->WorldConnectedAnchor()));
        }
        EXPECT_LT(widestGap, 0.15f);
        // Half the thing's width is 0.45, so the middle of the torso has to be out past its side.
        EXPECT_GT(std::fabs(torso.Owner().Position().x - thing.Owner().Position().x), 0.5f);
    }
}

TEST(Contact, ABalancedFootBeginsToTouchOnce) {
    Headless world(WithPhysics());
    AddBox({0, -0.5f, 0}, {100, 1, 10});
    const Template figure(MakeFigure());
    SceneObject& one = figure.Copy();
    // Sits on the leg's body, while the foot that touches the floor is a collider on a child
    // object.
    Listener& listener = one.FindChild("Left Leg")->AddComponent<Listener>();
    world.Run(3);
    // A foot that lifted for a moment would add an "end" and another "begin".
    EXPECT_EQ(listener.heard, Heard{"begin Box"});
}

TEST(Contact, EveryShapeComesToRest) {
    std::vector<Vec3> wheel;  // lying on its side
    for (int i = 0; i < 24; ++i) {
        // Whole division gives two points the same angle: 4 and 5 are both at 60 degrees, the
        // first at the bottom rim and the second at the top.
        const Vec3 rim = AngleAxis(static_cast<float>(i / 2) * 30, Up) * Vec3(0.5f, 0, 0);
        wheel.push_back(rim + Up * (i % 2 ? 0.2f : -0.2f));
    }
    struct Case {
        const char* rule;
        void (*make)(SceneObject&, const std::vector<Vec3>&);
        // From the middle to the top or bottom, so two heights added are the distance between
        // centres at rest.
        float height;
    };
    const Case cases[] = {
        {"box", [](SceneObject& o, const auto&) { o.AddComponent<BoxCollider>(); }, 0.5f},
        {"sphere", [](SceneObject& o, const auto&) { o.AddComponent<SphereCollider>(); }, 0.5f},
        {"capsule", [](SceneObject& o, const auto&) { o.AddComponent<CapsuleCollider>().SetAxis(0); }, 0.5f},
        {"hull", [](SceneObject& o, const auto& wheel) { o.AddComponent<MeshCollider>().SetPoints(wheel); }, 0.2f},
    };
    for (const Case& floor : cases)
        for (const Case& c : cases) {
            // Leaves the box and the hull as floors, each with all four shapes on top.
            if (floor.height == 0.5f && std::string(floor.rule) != "box") continue;  // nothing rests on a ball
            SCOPED_TRACE(std::string(c.rule) + " on " + floor.rule);
            Headless world(WithPhysics());
            SceneObject &below = SceneObject::Create("Below"), &thing = SceneObject::Create("Thing");
            floor.make(below, wheel);
            // Wider but no higher, so the height in the table still holds for the floor.
            below.SetLocalScale({10, 1, 10});
            c.make(thing, wheel);
            thing.SetPosition({0, floor.height + c.height + 0.3f, 0});
            const RigidBody& body = thing.AddComponent<RigidBody>();
            world.Run(3);
            EXPECT_NEAR(thing.Position().y, floor.height + c.height, 0.02f);
            EXPECT_LT(Length(body.Velocity()) + Length(body.AngularVelocity()), 0.02f);
            // Nor may it have crept or rolled aside.
            EXPECT_LT(Length(Vec3(thing.Position().x, 0, thing.Position().z)), 0.05f);
        }
}

TEST(Contact, FrictionBelongsToTheCollider) {
    Headless world(WithPhysics());
    AddBox({0, -0.5f, 0}, {100, 1, 10});
    FrictionMaterial ice;
    // The two frictions are multiplied: 0.02 x 0.6 x 25 takes 0.3 a second off the speed, so after
    // one second this crate is at about 4.85.
    ice.friction = 0.02f;
    RigidBody &rough = AddCrate({0, 0.3f, -2}), &smooth = AddCrate({0, 0.3f, 2});
    smooth.GetComponent<BoxCollider>()->SetMaterial(ice);
    for (RigidBody* const crate : {&rough, &smooth}) crate->SetVelocity({5, 0, 0});
    world.Run(1);
    // 0.6 x 0.6 x 25 units a second less in every second: stops after 5 x 5 / 2 / 9 units.
    EXPECT_NEAR(rough.Owner().Position().x, 1.39f, 0.1f);
    EXPECT_GT(smooth.Owner().Position().x, 4.7f);
}

}  // namespace
