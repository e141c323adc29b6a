/*
 * Checks forces, torques and brakes that act on a body for a limited time and then take themselves
 * off it. The numbers are chosen so that one push changes the speed by exactly 1, which lets a
 * velocity be read as a count of pushes. A fixture holds one weightless body in a world of its own
 * and advances it in whole steps. Durations and delays are given as multiples of that step.
 */
#include <gtest/gtest.h>

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/forces/add_force_for_time.h"
#include "game/character/forces/add_torque_for_time.h"
#include "game/character/forces/slow_for_time.h"
#include "tests/headless.h"

using namespace engine;

namespace {

// A body in empty space, and steps that numbers can hold exactly.
class Afloat {
public:
    // A power of two, so multiples of it and sums of them carry no rounding error; with a step of
    // 0.02 a push could fall on either side of the end.
    static constexpr float Step = 1 / 64.0f;

    Afloat() : _world(WithPhysics()) {
        Time::SetStep(Step);
        SceneObject& object = SceneObject::Create("limb");
        object.AddComponent<BoxCollider>();
        body = &object.AddComponent<RigidBody>();
        // Gravity would add to the velocity that the tests read as their count.
        body->SetUseGravity(false);
    }
    void Steps(int count) {
        for (int i = 0; i < count; ++i) _world.Frame(Step);
    }
    SceneObject& Limb() { return body->Owner(); }

    RigidBody* body;

private:
    static Program WithPhysics() {
        Program program;
        program.types = {ListPhysicsTypes, [](Types& types) {
                             types.Add<game::AddForceForTime>();
                             types.Add<game::AddTorqueForTime>();
                             types.Add<game::SlowXForTime>();
                         }};
        program.systems.push_back(MakePhysics);
        return program;
    }
    tests::Headless _world;
};

}  // namespace

TEST(TimedForces, PushInAnExactNumberOfSteps) {
    struct Case {
        const char* rule;
        float steps, delay;  // in steps
        int pushes;
    };
    const Case cases[] = {
        {"every step until its time is up", 20, 0, 20},
        {"the step in which it ends counts", 2.5f, 0, 3},
        {"one at least", 0, 0, 1},
        {"after its delay, all the same", 20, 6, 20},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Afloat space;
        // A velocity change of 64 per second over a step of 1/64 adds 1. The delay is set on the
        // component that is returned, before any step has run.
        game::AddForceForTime::AddForce(space.Limb(), {64, 0, 0}, c.steps * Afloat::Step, /*useVelocityChange*/ true)
            .delay = c.delay * Afloat::Step;
        // Torque divided by inertia gives the angular acceleration, so 64 times the inertia adds
        // about 1 to the spin in each step.
        game::AddTorqueForTime::AddTorque(space.Limb(), game::SnapAxis::Y, 64 * space.body->InertiaTensor().y,
                                          c.steps * Afloat::Step, c.delay * Afloat::Step);
        space.Steps(static_cast<int>(c.delay));
        EXPECT_EQ(space.body->Velocity().x, 0);
        // Room enough for the longest case, 20 pushes, after which both components must be gone.
        space.Steps(40);
        EXPECT_FLOAT_EQ(space.body->Velocity().x, static_cast<float>(c.pushes));
        EXPECT_NEAR(space.body->AngularVelocity().y, static_cast<float>(c.pushes), 1e-3f);
        EXPECT_FALSE(space.Limb().GetComponent<game::AddForceForTime>());
        EXPECT_FALSE(space.Limb().GetComponent<game::AddTorqueForTime>());
    }
}

TEST(TimedForces, APlainPushIsNotDoubledAndOneAtAPointIs) {
    Afloat space;
    const auto plain = [&] {
        return &game::AddForceForTime::AddForce(space.Limb(), {64, 0, 0}, 4 * Afloat::Step, /*useVelocityChange*/ true);
    };
    // The second call hands back the push that is already running, so four steps give 4 and not 8.
    EXPECT_EQ(plain(), plain());
    space.Steps(4);
    EXPECT_FLOAT_EQ(space.body->Velocity().x, 4);
    plain();  // the first is over: this one counts
    space.Steps(4);
    EXPECT_FLOAT_EQ(space.body->Velocity().x, 8);
    // With a point given, the two calls add up: 2 pushes of 1 over 4 steps make 8.
    for (int i = 0; i < 2; ++i)
        game::AddForceForTime::AddForce(space.Limb(), {0, 64, 0}, Zero, 4 * Afloat::Step, /*useVelocityChange*/ true);
    space.Steps(4);
    EXPECT_FLOAT_EQ(space.body->Velocity().y, 8);
}

TEST(TimedForces, ABrakeTakesItsShareOfEachStepAndNeverTurnsASpeedRound) {
    struct Case {
        const char* rule;
        float strength, left;
    };
    // A strength of 32 takes 32/64, or half, in a step: 64, 32, 16, 8. At 200 the share would be
    // 3.125, which has to stop at the whole speed instead of reversing it.
    const Case cases[] = {{"half in each of three steps", 32, 8}, {"all at the most", 200, 0}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Afloat space;
        space.body->SetVelocity({64, 64, 0});
        game::SlowXForTime::Slow(space.Limb(), 4 * Afloat::Step, c.strength);  // gone in the fourth
        space.Steps(10);
        EXPECT_FLOAT_EQ(space.body->Velocity().x, c.left);
        EXPECT_FLOAT_EQ(space.body->Velocity().y, 64);
    }
}
