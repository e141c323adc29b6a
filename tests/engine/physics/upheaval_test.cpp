/*
 * Figures with a troublemaker on every body are dropped between two walls, and whatever touches
 * may destroy, disable, reparent, rescale or join things from inside the physics callbacks.
 * Contact and trigger callbacks all lead to one method that picks an act by chance, while a
 * breaking joint destroys its object directly. After each frame the test checks that every body is
 * still at a finite place with a finite velocity, and after each seed that no errors were
 * reported.
 */
#include <gtest/gtest.h>

#include "tests/engine/physics/figure.h"

using namespace engine;
using namespace tests;

namespace {

// Does to both sides of a contact what fights do in the middle of one, by chance.
struct Mischief : Component {
    // Shared by all instances, so that the test can tell at the end that enough really happened.
    static inline int done = 0;

    void OnContactBegin(const Contact& contact) override { Do(contact); }
    void OnContactEnd(const Contact& contact) override { Do(contact); }
    void OnTriggerEnter(const Contact& contact) override { Do(contact); }
    void OnJointBreak(float) override { Destroy(&Owner()); }

    void Do(const Contact& contact) {
        SceneObject& own = contact.collider->Owner();
        // Only a draw of 0 goes on; acting on every contact would leave little of the fight.
        if (Random::Range(0, 10) > 0) return;
        ++done;
        switch (Random::Range(0, 16)) {
            case 0:
                return Destroy(contact.otherBody);
            case 1:
                return Destroy(&own);
            case 2:
                // Floor and walls have no body, so this check spares them; without it the arena
                // itself would soon be gone.
                if (contact.otherBody) Destroy(&contact.otherObject->Root());
                return;
            case 3:
                return contact.collider->SetEnabled(false);
            case 4:
                if (contact.otherBody) contact.other->SetEnabled(false);
                return;
            case 5:
                return own.SetLayer(Random::Range(0, 32));
            case 6:
                return own.Root().SetLocalScale(One * Random::Range(0.5f, 1.5f));
            case 7:
                if (Joint* const joint = GetComponent<Joint>()) joint->SetBreakForce(0);
                return;
            case 8:
                for (RigidBody* const body : own.Root().GetComponentsInChildren<RigidBody>())
                    body->SetKinematic(!body->IsKinematic());
                return;
            case 9:
                return own.Root().SetActive(false);
            case 10:
                // A body is not joined to itself, and nothing is added to an object that is
                // already being destroyed.
                if (contact.otherBody && contact.otherBody != GetComponent<RigidBody>() && !own.IsDying())
                    own.AddComponent<Joint>().SetConnectedBody(contact.otherBody);
                return;
            case 11:
                if (contact.other) Physics::IgnoreCollision(*contact.collider, *contact.other, true);
                return;
            case 12:
                own.SetPosition(Random::InsideUnitBall() * 3.0f + Up * 4.0f);
                // A query in the middle of a callback, right after the move, has to cope with a
                // world that is changing.
                EXPECT_FALSE(std::isnan(Physics::Raycast(own.Position(), -Up, 10, LayerMask::All()).distance));
                return;
            case 13:
                // If the other object hung below this one, making it the parent would close a
                // circle.
                if (contact.otherBody && !contact.otherObject->IsBelow(own)) own.SetParent(contact.otherObject);
                return;
            case 14:
                return contact.collider->SetTrigger(!contact.collider->IsTrigger());
            default:
                if (RigidBody* const body = GetComponent<RigidBody>()) body->SetEnabled(!body->IsEnabled());
        }
    }
};

// A fault here seldom shows itself; the sanitizers hear it.
TEST(Upheaval, CallbacksMayDoAnything) {
    Mischief::done = 0;
    for (int seed = 1; seed <= 12; ++seed) {
        SCOPED_TRACE(seed);
        // The arena is given as a scene, so that loading it again later restores floor and walls.
        // The walls' inner faces are at -2.5 and 2.5, which keeps the crowd together.
        Headless world(WithPhysics(), {{"Fight", [] {
                                            AddBox({0, -0.5f, 0}, {20, 1, 8});
                                            for (const float side : {-1.0f, 1.0f}) AddBox({side * 3, 4, 0}, {1, 8, 8});
                                        }}});
        // Each seed is a different fight, but the same one in every run.
        Random::Seed(seed);
        const Template figure(MakeFigure());
        for (int step = 0; step < 300; ++step) {
            // Up to 30 figures fall in during one seed, at steps 0, 10, 20 and so on, so there is
            // always somebody new to touch.
            if (step % 10 == 0) {
                SceneObject& one = figure.Copy({.position = Vec3(Random::Range(-1.5f, 1.5f), 1, 0)});
                for (const RigidBody* const body : one.GetComponentsInChildren<RigidBody>())
                    body->Owner().AddComponent<Mischief>();
            }
            // A figure was added just before in this same step, and the load must clear it away
            // with all contacts that are still open.
            if (step == 150) Scenes::Load(0);  // while everybody touches somebody
            world.Frame();
            // Squared lengths are never negative, so the sum is finite only if every part is:
            // neither infinity nor NAN can cancel out.
            for (const RigidBody* const body : Scenes::FindAll<RigidBody>())
                ASSERT_TRUE(std::isfinite(LengthSquared(body->WorldCentreOfMass()) + LengthSquared(body->Velocity())));
        }
        EXPECT_EQ(world.TakeErrors(), std::vector<std::string>());
    }
    // Without this the test would also pass if hardly any callback had come.
    EXPECT_GT(Mischief::done, 1000);
}

}  // namespace
