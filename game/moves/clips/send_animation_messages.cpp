/*
 * Turns the events of a clip into forces, torques, constraints and support settings on the
 * character's physical body. Limb moves are built from Push and Turn, which start a timed effect
 * and skip a missing body; Kick, Step, Punch and Fling combine them. Sideways directions are
 * written for one facing and flipped through Fwd or Mirrored. OnCreate has to find the character
 * first, because the operations use it unchecked. Constraints and supports outlast the call that
 * sets them, so the order of events within a clip matters.
 */
#include "game/moves/clips/send_animation_messages.h"

#include "engine/core/log.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/add_force_for_time.h"
#include "game/character/forces/add_torque_for_time.h"
#include "game/character/forces/slow_for_time.h"
#include "game/character/posture/lock_torso_height.h"
#include "game/foundation/extensions/text_of.h"
#include "game/moves/character_movement_state.h"

namespace game {

void SendAnimationMessages::OnCreate() {
    _movement = GetComponentInParents<CharacterMovement>();
}

// The factor for x in Fwd and Mirrored: at -1 a force of (5, 2, 0) becomes (-5, 2, 0), while
// height and depth stay.
float SendAnimationMessages::Facing() const {
    return static_cast<float>(_movement->FacingDirection());
}

// Empty while no state runs, so a log line can be built at any time.
std::string SendAnimationMessages::StateName() const {
    return _movement->CurrentMovementState() ? _movement->CurrentMovementState()->Name() : "";
}

// The point is in the body's own space, so it turns with the limb. The value is passed as a force,
// unlike in PushOnce, which passes a change of speed.
void SendAnimationMessages::Push(const Ref<RigidBody>& body, Vec3 force, Vec3 localPoint, float time) {
    if (body) AddForceForTime::AddForce(body->Owner(), force, localPoint, time, /*useVelocityChange*/ false);
}

void SendAnimationMessages::Turn(const Ref<RigidBody>& body, SnapAxis axis, float torque, float time) {
    if (body) AddTorqueForTime::AddTorque(body->Owner(), axis, torque, time, /*delay*/ 0);
}

// ---- legs

Vec3 SendAnimationMessages::KickDirection() const {
    if (!_movement->IsWalkingOnXZPlane()) return Fwd();
    // A figure that walks on the XZ plane can head anywhere, so left and right are not enough.
    // Height is dropped before normalizing, so a leaning torso neither tilts nor weakens the kick:
    // (0.6, 0.8, 0) gives (1, 0, 0).
    const Vec3 ahead = _movement->Torso()->Owner().ForwardAxis();
    return Normalized(Vec3(ahead.x, 0, ahead.z));
}

void SendAnimationMessages::KickLeftLegForward() {
    Kick(_movement->LeftLeg(), KickDirection() * 45.0f, 0.14f);
}
void SendAnimationMessages::KickRightLegForward() {
    Kick(_movement->RightLeg(), KickDirection() * 45.0f, 0.14f);
}
// The sum is not normalized: 40 forwards and 40 up make about 57 along the diagonal, before
// _walkForcesM.
void SendAnimationMessages::KickLeftLegForwardAndUp() {
    Kick(_movement->LeftLeg(), (KickDirection() + Up) * 40.0f, 0.16f);
}
void SendAnimationMessages::KickRightLegForwardAndUp() {
    Kick(_movement->RightLeg(), (KickDirection() + Up) * 40.0f, 0.16f);
}

void SendAnimationMessages::PullLeftLegForward() {
    _movement->AddVelocityToAllBodies(Fwd() * 6.0f);
    Push(_movement->Torso(), Up * 25.0f, Zero, 0.44f);
    // The two forces act at opposite ends of the leg, 45 forwards above and 13 backwards below.
    // Together they drive it forwards with 32 and also swing it round. They bypass Kick, so
    // _walkForcesM does not scale them.
    Push(_movement->LeftLeg(), Fwd() * 45.0f, Up * 0.5f, 0.44f);
    Push(_movement->LeftLeg(), Fwd() * -13.0f, Up * -0.5f, 0.44f);
}

void SendAnimationMessages::PowerKickLeftLegForward() {
    _movement->AddVelocityToAllBodies((Fwd() + Up) * 4.0f);
    Push(_movement->LeftLeg(), Fwd() * 15.0f, Up * 0.5f, 0.44f);
}

// Only the lift is scaled by _walkForcesM: at a factor of 2 it is 60, while the turn stays at -17.
// The lift acts below the leg's origin, where Kick pushes above it.
void SendAnimationMessages::KickUp(const Ref<RigidBody>& leg) {
    Turn(leg, SnapAxis::X, -17, 0.14f);
    Push(leg, Up * (30 * _walkForcesM), Up * -0.3f, 0.14f);
}
void SendAnimationMessages::KickLeftLegUp() {
    KickUp(_movement->LeftLeg());
}
void SendAnimationMessages::KickRightLegUp() {
    KickUp(_movement->RightLeg());
}
// A positive facing takes the left leg, anything else the right one.
void SendAnimationMessages::FrontFootForward() {
    Facing() > 0 ? KickLeftLegUp() : KickRightLegUp();
}

// Pushes the upper part of the leg forwards, lifts the lower part and turns the leg, all begun
// together. The turn has its own time so that it can end first: StepLeftLeg(0.5) pushes for 0.5 s
// but turns for only 0.33 s. The direction is Fwd, not KickDirection, even when walking on the XZ
// plane.
void SendAnimationMessages::Step(const Ref<RigidBody>& leg, float time, float torque, float torqueTime) {
    Kick(leg, Fwd() * 45.0f, time);
    Turn(leg, SnapAxis::X, torque, torqueTime);
    Push(leg, Up * (30 * _walkForcesM), Up * -0.3f, time);
}
void SendAnimationMessages::StepLeftLegSlow() {
    Step(_movement->LeftLeg(), 0.3f, -12, 0.2f);
}
void SendAnimationMessages::StepRightLegSlow() {
    Step(_movement->RightLeg(), 0.3f, -12, 0.2f);
}
void SendAnimationMessages::StepLeftLeg(float time) {
    Step(_movement->LeftLeg(), time, -17, time * 0.66f);
}
void SendAnimationMessages::StepRightLeg(float time) {
    Step(_movement->RightLeg(), time, -17, time * 0.66f);
}

void SendAnimationMessages::PushLeg(const Ref<RigidBody>& leg, const Record& data) {
    if (!data || !leg) return;
    // The record's speed serves as the torque about X; 0 leaves the turn out.
    if (data->speed != 0) Turn(leg, SnapAxis::X, data->speed, data->time);
    Push(leg, Mirrored(data->force) * _walkForcesM, Up * -0.3f, data->time);
    // Takes effect at once and away from the leg's origin, so it can turn the leg too. Unlike the
    // timed push it is not scaled by _walkForcesM.
    leg->AddForceAtLocal(Mirrored(data->instantForce), (Up + Forward) * 0.6f, ForceMode::VelocityChange);
}
void SendAnimationMessages::PushLeftLeg(Record data) {
    PushLeg(_movement->LeftLeg(), data);
}
void SendAnimationMessages::PushRightLeg(Record data) {
    PushLeg(_movement->RightLeg(), data);
}

// ---- the whole body

void SendAnimationMessages::Fling(const AnimationMessageData& data, Vec3 localPoint) {
    _movement->AddVelocityToAllBodies(Mirrored(data.instantForce));
    Push(_movement->Torso(), Mirrored(data.force), localPoint, data.time);
}

// The record chooses the point of the push through its offset; AddForce123 always pushes at Up
// instead.
void SendAnimationMessages::LiftUp(Record data) {
    if (data)
        Fling(*data, data->offset);
    else
        Log::Error("No message data " + StateName());
}

void SendAnimationMessages::LiftUpShort() {
    _movement->AddVelocityToAllBodies(Up * 7.0f);
    Push(_movement->Torso(), Up * 75.0f, Up, 0.34f);
}

void SendAnimationMessages::JumpForward(Record data) {
    if (!data) return Log::Error("No data for move " + StateName());
    // Releases any turn of the torso frozen earlier. The push that follows acts above the origin
    // and could not tilt a torso whose rotation is locked.
    LockPositionZ(0);
    AddForce123(data);
}

// The y is a ratio to the forward part: 1.5 gives 4 forwards and 6 up.
void SendAnimationMessages::JumpForwardWithYForce(float y) {
    _movement->AddVelocityToAllBodies((Fwd() + Up * y) * 4.0f);
}
void SendAnimationMessages::JumpUp(float speed) {
    _movement->AddVelocityToAllBodies(Up * speed);
}

void SendAnimationMessages::AddForce123(Record data) {
    if (!data) return;
    Log::Debug("data.instantForce " + TextOf(data->instantForce));
    Fling(*data, Up);
}

// A missing record is logged, but the spin still takes place with a torque of -10 for 0.2 s. The
// constraints are replaced first, since a frozen rotation about X would block it.
void SendAnimationMessages::SpinBackwards(Record data) {
    LockPositionZ(0);
    if (!data) Log::Error("Spin backwards " + StateName());
    Turn(_movement->Torso(), SnapAxis::X, data ? data->speed : -10, data ? data->time : 0.2f);
}

// Half of the torque is given at once as an impulse to start the spin, then the full value works
// for 0.3 s. The constraints are left alone, so a clip that called LockRotationYZ has to free Y
// before this.
void SendAnimationMessages::SpinCorkscrew(float torque) {
    _movement->Torso()->AddLocalTorque({0, torque * 0.5f, 0}, ForceMode::Impulse);
    Turn(_movement->Torso(), SnapAxis::Y, torque, 0.3f);
}

void SendAnimationMessages::LiftUpAndSpin(Record data) {
    if (!data) return Log::Error("Missing messagedata " + StateName());
    LockPositionZ(0);
    // Runs after the constraints are freed and before the turn about Y, for which the record's
    // speed is the torque. Its time applies to both the push and the turn.
    LiftUpAndSpinStampKick(data);
    Turn(_movement->Torso(), SnapAxis::Y, data->speed, data->time);
}

void SendAnimationMessages::LiftUpAndSpinStampKick(Record data) {
    if (!data) return Log::Error("Missing messagedata " + StateName());
    Fling(*data, Up);
    if (!data->specialEffect) return;  // head one way, hips the other
    Push(_movement->Head(), Mirrored(data->force), Up, data->time);
    // Fling has already pushed the torso the other way at Up. With a force of (20, 5, 0) and a
    // facing of 1, the torso gets 20 above and -20 below: the forward parts cancel and leave a
    // turn, while the lift adds up to 10.
    Push(_movement->Torso(), {-data->force.x * Facing(), data->force.y, data->force.z}, -Up, data->time);
}

void SendAnimationMessages::SpinSpineForward() {
    Turn(_movement->Torso(), SnapAxis::X, 167, 0.14f);
}
void SendAnimationMessages::SpinHeadForward() {
    Turn(_movement->Torso(), SnapAxis::X, 67, 0.14f);  // the torso, in spite of its name
}

// A body that is being pushed already is not pushed further by these.
static void PushOnce(const Ref<RigidBody>& body, Vec3 speedChange, float time) {
    if (body) AddForceForTime::AddForce(body->Owner(), speedChange, time, /*useVelocityChange*/ true);
}

void SendAnimationMessages::ForceForward(float force) {
    PushOnce(_movement->Torso(), Fwd() * (3 * force), 0.15f);
}

// The three parts get different speeds so that the back bends instead of moving as one: a force of
// 2 gives 6, 10 and 16. A second call within 0.15 s adds nothing to parts still being pushed.
void SendAnimationMessages::PushSpineForward(float force) {
    ForceForward(force);
    PushOnce(_movement->Spine1(), Fwd() * (5 * force), 0.15f);
    PushOnce(_movement->Spine2(), Fwd() * (8 * force), 0.15f);
}

void SendAnimationMessages::PushHeadForward(Record data) {
    if (!data) {
        Log::Info("Push head forward  .... no data" + StateName());
        PushOnce(_movement->Head(), Fwd() * 100.0f, 0.15f);
    } else if (data->time > 0) {
        // A shorter push is a stronger one: an x of 10 over 0.2 s is passed as 50, over 0.5 s as
        // 20. The branch on the time keeps zero out of this division.
        PushOnce(_movement->Head(), Mirrored(data->force) / data->time, data->time);
    } else {
        Log::Warning("A push of the head without a time is left out: " + data->Name());
    }
}

// ---- arms

void SendAnimationMessages::Punch(const Ref<RigidBody>& arm, const AnimationMessageData& data, float up) {
    // The arm gets its new speed at once, then a force for 0.2 s, while force.y lifts the torso
    // for 0.12 s. These times are fixed: the record's own time is not read, nor is the z of its
    // force.
    if (arm) arm->SetVelocity(arm->Velocity() + Mirrored(data.instantForce));
    Push(arm, Fwd() * data.force.x + Up * up, Up * 0.3f, 0.2f);
    Push(_movement->Torso(), Up * data.force.y, Up * 0.3f, 0.12f);
}

// Here force.y counts twice, once for the hand and once for the torso.
void SendAnimationMessages::PunchLeftHand(Record data) {
    if (data) Punch(_movement->LeftHand(), *data, data->force.y);
}
void SendAnimationMessages::PunchRightHand(Record data) {
    if (data) Punch(_movement->RightHand(), *data, 1);  // the right one hardly rises
}

void SendAnimationMessages::PushRightHandUp(Record) {
    Push(_movement->RightHand(), Up * 150.0f, Up * 0.3f, 0.2f);
}
void SendAnimationMessages::PushLeftHandUp(Record data) {
    PushRightHandUp(data);  // clips are tuned to it being the right one here as well
    AddForce123(data);
}

void SendAnimationMessages::HaymakerLeftHand() {
    _movement->AddVelocityToAllBodies(Up * 3.0f + Fwd() * 2.0f);
    Push(_movement->LeftHand(), Fwd() * 50.0f, Up * 0.3f, 0.2f);
}
void SendAnimationMessages::PushHandsDown() {
    for (const Ref<RigidBody>& arm : {_movement->LeftHand(), _movement->RightHand()})
        Push(arm, Up * -100.0f + Fwd() * 40.0f, Up * 0.3f, 0.2f);
}
void SendAnimationMessages::PushHandsForward() {
    for (const Ref<RigidBody>& arm : {_movement->LeftHand(), _movement->RightHand()})
        Push(arm, Fwd() * 90.0f, Up * 0.3f, 0.15f);
}

// ---- constraints

void SendAnimationMessages::LockRotation(float) {
    // Leaves the turn about Y free, which SpinCorkscrew needs; LockRotationYZ leaves the one about
    // X, which SpinSpineForward needs.
    _movement->SetTorsoConstraints(Freeze::PositionZ | Freeze::RotationX | Freeze::RotationZ);
}
void SendAnimationMessages::LockRotationYZ(float) {
    _movement->SetTorsoConstraints(Freeze::PositionZ | Freeze::RotationY | Freeze::RotationZ);
}
void SendAnimationMessages::LockPositionZ(float) {
    _movement->SetTorsoConstraints(Freeze::PositionZ);
}
void SendAnimationMessages::LockRotationZ() {
    LockPositionZ(0);
}

void SendAnimationMessages::LockTorsoHeight(Record data) {
    if (!data) return Log::Error("No message data " + StateName());
    // A figure without this component is passed over silently; only a missing record is logged.
    if (_movement->LockTorsoHeight()) _movement->LockTorsoHeight()->LockForTime(*data);
}

// ---- supports and damping

void SendAnimationMessages::DisableLegCorrection() {
    _movement->CharacterPhysics()->SetLegCorrection(false);
}
void SendAnimationMessages::EnableLegCorrection() {
    _movement->CharacterPhysics()->SetLegCorrection(true);
}
void SendAnimationMessages::DisableMaintainingHeights() {
    _movement->CharacterPhysics()->SetMaintainHeightComponents(false);
}
// Drops leg correction, heights, facing and uprightness together, so that nothing steers the body
// against a throw or spin. EnableLegCorrection and EnableFacingDirection can bring back their own
// part later in the same clip.
void SendAnimationMessages::DisableMaintainingDirection() {
    DisableLegCorrection();
    DisableMaintainingHeights();
    _movement->CharacterPhysics()->SetFacingForceM(0);
    _movement->CharacterPhysics()->SetHoldUprightForce(0);
}
void SendAnimationMessages::EnableFacingDirection(float m) {
    _movement->CharacterPhysics()->SetFacingForceM(m);
}

void SendAnimationMessages::WeakenSpineForces() {
    WeakenSpineForces1();
    // Multiplies what is there, so calls pile up: two of them leave 0.09 of the strength. The
    // arms' factor in MultiplyCharacterPhysicsForces works the same way.
    _movement->CharacterPhysics()->spineStrengthM *= 0.3f;
}
// Leaves the strength as it is and only logs; the reduction is made in WeakenSpineForces.
void SendAnimationMessages::WeakenSpineForces1() {
    Log::Debug("Weaken spine forces");
}

void SendAnimationMessages::MultiplyCharacterPhysicsForces(Ref<AnimationMessageForcesData> data) {
    if (data) _movement->CharacterPhysics()->armsStrengthM *= data->armsForcesM;
}
void SendAnimationMessages::SetFeetToLowFriction(float time) {
    _movement->CharacterPhysics()->SetFeetToLowFriction(time);
}

void SendAnimationMessages::SlowXVelocityForTime(float time) {
    SlowXForTime::Slow(_movement->Torso()->Owner(), time, 15);
    SlowXForTime::Slow(_movement->Spine1()->Owner(), time, 12);
    SlowXForTime::Slow(_movement->Spine2()->Owner(), time, 9);
}
// The multiplier scales all three values and keeps their ratio: 0.5 gives 30, 16 and 11, and the
// record's default of 1 leaves 60, 32 and 22.
void SendAnimationMessages::SlowAngularSpeedForTime(Record data) {
    if (!data) return;
    SlowAngularVelocityForTime::Slow(_movement->Torso()->Owner(), data->time, data->multiplier * 60);
    SlowAngularVelocityForTime::Slow(_movement->Spine1()->Owner(), data->time, data->multiplier * 32);
    SlowAngularVelocityForTime::Slow(_movement->Spine2()->Owner(), data->time, data->multiplier * 22);
}

}  // namespace game
