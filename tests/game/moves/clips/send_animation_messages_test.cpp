// What the events of clips do to the body.
#include "game/moves/clips/send_animation_messages.h"

#include <gtest/gtest.h>

#include "game/character/forces/add_force_for_time.h"
#include "game/character/forces/add_torque_for_time.h"
#include "tests/game/app/duel.h"

using namespace engine;
using game::SendAnimationMessages;

namespace {

// The hero's receiver, called by name as clips do.
class Receiver {
public:
    // The receiver is looked for among inactive children too, and must exist, as the result is
    // dereferenced.
    explicit Receiver(tests::Duel& duel)
        : _receiver(*duel.Hero().GetComponentInChildren<SendAnimationMessages>(/*includeInactive*/ true)) {
        // The expected values below come from these numbers: a row with push {10, 20, 0} and speed
        // {2, 1, 0} passes the record on unchanged, and the 7 returns as the turn of
        // LiftUpAndSpin.
        record.force = {10, 20, 0};
        record.instantForce = {2, 1, 0};
        record.speed = 7;
        record.time = 0.5f;
    }
    // With the number or the record, whichever it takes.
    void Call(const char* name, float number = 0) {
        // The method is found by its name at run time, so a misspelt name gives null here and not
        // an error when compiling. PartIn yields the pointer that the operation expects for this
        // type.
        const Type& type = _receiver.GetType();
        const Operation& operation = *type.FindOperation(name);
        const bool takesRecord = operation.takes == Operation::Takes::Object;
        operation.call(type.PartIn(_receiver), takesRecord ? Argument(Ref<Object>(record)) : Argument(number));
    }
    // An empty argument stands for a clip's event whose record was never set.
    void CallWithoutRecord(const char* name) {
        const Type& type = _receiver.GetType();
        type.FindOperation(name)->call(type.PartIn(_receiver), {});
    }

private:
    SendAnimationMessages& _receiver;

public:
    // Made before the constructor's body runs, which then fills it. It is public so that a test
    // can change it.
    game::AnimationMessageData& record = Assets::New<game::AnimationMessageData>("record");
};

// Adds up the pushes still attached to the body, so one left from an earlier message would be
// counted as well.
Vec3 PushOn(const RigidBody& body) {
    Vec3 sum = Zero;
    for (const auto* const push : body.Owner().GetComponents<game::AddForceForTime>()) sum += push->force;
    return sum;
}
float TurnOf(const RigidBody& body) {
    float sum = 0;
    for (const auto* const turn : body.Owner().GetComponents<game::AddTorqueForTime>()) sum += turn->torque;
    return sum;
}

}  // namespace

TEST(ClipMessages, PushTheRightLimbForwards) {
    using Body = const Ref<RigidBody>& (game::CharacterMovement::*)() const;
    using Fighter = game::CharacterMovement;
    // The number is used only by messages that take one; the others get the record. Turn and speed
    // may be left out and then must be zero.
    struct Case {
        const char* name;
        float number;
        Body body;
        Vec3 push;  // of one who looks right
        float turn = 0;
        Vec3 speed = Zero;  // gained at once
    };
    tests::Duel duel;
    Receiver receiver(duel);
    // A message may touch several limbs, so one name can have several rows: PunchLeftHand pushes
    // the hand by {10, 20, 0} but the torso only upwards, by {0, 20, 0}.
    const Case cases[] = {
        {"PunchRightHand", 0, &Fighter::RightHand, {10, 1, 0}, 0, {2, 1, 0}},
        {"PunchLeftHand", 0, &Fighter::LeftHand, {10, 20, 0}, 0, {2, 1, 0}},
        {"PunchLeftHand", 0, &Fighter::Torso, {0, 20, 0}},
        {"PushLeftHandUp", 0, &Fighter::RightHand, {0, 150, 0}, 0, {2, 1, 0}},
        {"HaymakerLeftHand", 0, &Fighter::LeftHand, {50, 0, 0}, 0, {2, 3, 0}},
        {"PushHandsDown", 0, &Fighter::LeftHand, {40, -100, 0}},
        {"KickRightLegForward", 0, &Fighter::RightLeg, {45, 0, 0}},
        {"KickLeftLegForwardAndUp", 0, &Fighter::LeftLeg, {40, 40, 0}},
        {"StepLeftLeg", 0.2f, &Fighter::LeftLeg, {45, 30, 0}, -17},
        {"PullLeftLegForward", 0, &Fighter::LeftLeg, {32, 0, 0}, 0, {6, 0, 0}},
        {"LiftUp", 0, &Fighter::Torso, {10, 20, 0}, 0, {2, 1, 0}},
        {"LiftUpAndSpin", 0, &Fighter::Torso, {10, 20, 0}, 7, {2, 1, 0}},
        {"JumpForwardWithYForce", 2.0f, &Fighter::Head, Zero, 0, {4, 8, 0}},
        {"ForceForward", 2.0f, &Fighter::Torso, {6, 0, 0}},
        {"PushSpineForward", 1.0f, &Fighter::Spine2, {8, 0, 0}},
        {"PushHeadForward", 0, &Fighter::Head, {20, 40, 0}},
    };
    for (const Case& c : cases)
        for (const int facing : {1, -1}) {
            SCOPED_TRACE(std::string(c.name) + (facing > 0 ? " to the right" : " to the left"));
            // Longer than the record's 0.5 s. Without it PushOn would add the pushes of the case
            // before.
            duel.Run(0.6f);  // until the last ones are over
            Fighter& hero = *duel.Hero().Movement();
            hero.ForceFacingDirection(facing);
            const RigidBody& body = *(hero.*c.body)();
            // The speed gained at once is a difference, as the limb may already be moving.
            const Vec3 before = body.Velocity();
            receiver.Call(c.name, c.number);
            // Only x changes sign with the facing. The turn is compared without it: StepLeftLeg
            // gives -17 both ways.
            const Vec3 mirror(facing, 1, 1);
            EXPECT_LT(Distance(PushOn(body), c.push * mirror), 0.001f);
            EXPECT_FLOAT_EQ(TurnOf(body), c.turn);
            EXPECT_LT(Distance(body.Velocity() - before, c.speed * mirror), 0.001f);
        }
}

TEST(ClipMessages, AddUpUnlessTheyOnlyLean) {
    tests::Duel duel;
    Receiver receiver(duel);
    const game::CharacterMovement& hero = *duel.Hero().Movement();
    // No time passes between the rounds, so the pushes of both are there together.
    // PushHandsForward adds up, 90 + 90 = 180, while ForceForward with 1 stays at 3 and does not
    // become 6.
    for (int i = 0; i < 2; ++i) {
        receiver.Call("PushHandsForward");
        receiver.Call("ForceForward", 1.0f);
    }
    EXPECT_FLOAT_EQ(PushOn(*hero.LeftHand()).x, 180);
    EXPECT_FLOAT_EQ(PushOn(*hero.Torso()).x, 3);
}

TEST(ClipMessages, HoldAndReleaseTheTorso) {
    struct Case {
        const char* name;
        int constraints;
    };
    tests::Duel duel;
    Receiver receiver(duel);
    // All run on the same torso, so the order matters: each message replaces the constraints and
    // does not add to them. LockRotationYZ after LockRotation gives 104, where 88 and 104 combined
    // would be 120.
    for (const Case& c : {Case{"JumpForward", 8},
                          {"LockRotation", 88},
                          {"LockRotationYZ", 104},
                          {"LockPositionZ", 8},
                          {"LockRotationYZ", 104},
                          {"LockRotationZ", 8},
                          {"LockRotation", 88},
                          {"SpinBackwards", 8}}) {
        receiver.Call(c.name);
        EXPECT_EQ(duel.Hero().Movement()->Torso()->Constraints(), c.constraints) << c.name;
    }
}

TEST(ClipMessages, ArmALimbForAMoment) {
    tests::Duel duel;
    Receiver receiver(duel);
    const game::CharacterMovement& hero = *duel.Hero().Movement();
    for (const char* const name :
         {"EnableLeftFist", "EnableRightFist", "EnableLeftFoot", "EnableRightFoot", "EnableHeadDamager"}) {
        SCOPED_TRACE(name);
        receiver.Call(name);
        // The second call comes 0.2 s after the first. At 0.4 s the limb is still armed, and 0.35
        // s after the second call it no longer is. One call therefore lasts less than 0.35 s, and
        // only a restart explains the 0.4.
        duel.Run(0.2f);
        receiver.Call(name);
        duel.Run(0.2f);
        EXPECT_TRUE(hero.IsAnyDamagerActive()) << "the second one counts anew";
        duel.Run(0.15f);
        EXPECT_FALSE(hero.IsAnyDamagerActive());
    }
}

TEST(ClipMessages, WithoutTheirRecordSaySoAndDoNothing) {
    tests::Duel duel;
    Receiver receiver(duel);
    const game::CharacterMovement& hero = *duel.Hero().Movement();
    for (const char* const name :
         {"LiftUp", "JumpForward", "LiftUpAndSpin", "LiftUpAndSpinStampKick", "LockTorsoHeight"}) {
        // Cleared each time, so that exactly one complaint is counted for each name.
        duel.problems.clear();
        receiver.CallWithoutRecord(name);
        EXPECT_EQ(duel.problems.size(), 1u) << name;
        // The torso must get no push at all, not one made from zeros and a default.
        EXPECT_EQ(PushOn(*hero.Torso()), Zero) << name;
    }
    // For these nothing is compared: the test passes if the calls return.
    for (const char* const name : {"PunchLeftHand", "PushLeftLeg", "AddForce123", "SlowAngularSpeedForTime"})
        receiver.CallWithoutRecord(name);
}
