// The receiver of animation events: sits beside the animator on the hidden model and turns frames of a clip into pushes
// of the real body, hit windows, sounds and calls to the running move. Clips call its operations by name, so all of
// them stay, those that do nothing too.
//
//   send_animation_messages.cpp           pushes and spins of limbs and of the whole body, constraints, supports
//   send_animation_messages_control.cpp   hit windows, the running state, defence, sounds and things that appear
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/moves/animation_message_data.h"

namespace game {

class CharacterMovement;

class SendAnimationMessages : public Component {
    DESIGNED(SendAnimationMessages, _walkForcesM)
    OPERATIONS(SendAnimationMessages, KickLeftLegForward, KickRightLegForward, KickLeftLegForwardAndUp,
               KickRightLegForwardAndUp, PullLeftLegForward, PowerKickLeftLegForward, KickLeftLegUp, KickRightLegUp,
               FrontFootForward, StepLeftLegSlow, StepRightLegSlow, StepLeftLeg, StepRightLeg, PushLeftLeg,
               PushRightLeg, LeftFootStep, RightFootStep, LiftUp, LiftUpShort, JumpForward, JumpForwardWithYForce,
               JumpUp, AddForce123, SpinBackwards, SpinCorkscrew, LiftUpAndSpin, LiftUpAndSpinStampKick,
               SpinSpineForward, SpinHeadForward, ForceForward, PushHeadForward, PushSpineForward, PunchLeftHand,
               PunchRightHand, PushLeftHandUp, PushRightHandUp, HaymakerLeftHand, PushHandsDown, PushHandsForward,
               LockRotation, LockRotationYZ, LockPositionZ, LockRotationZ, LockTorsoHeight, LockTorsoHeight1,
               DisableLegCorrection, EnableLegCorrection, DisableMaintainingDirection, DisableMaintainingDirection1,
               DisableMaintainingHeights, DisableMaintainingHeights1, EnableFacingDirection, WeakenSpineForces,
               WeakenSpineForces1, MultiplyCharacterPhysicsForces, SetFeetToLowFriction, SlowXVelocityForTime,
               SlowAngularSpeedForTime, EnableLeftFist, EnableLeftFoot, EnableRightFist, EnableRightFoot,
               EnableHeadDamager, ExitState, PerformAction, CancelStun, TryGetUp, ReleaseControlOnMovementState,
               StartDodging, SetInvulnerabilityTime, SetStunInvulnerabilityTime, SetRockHardTime, Shock, UseAmmo,
               PlaySwishSound, PlaySound, SpawnObject, SpawnObjectAtHands)
    using Record = Ref<AnimationMessageData>;

public:
    // ---- legs
    void KickLeftLegForward();
    void KickRightLegForward();
    void KickLeftLegForwardAndUp();
    void KickRightLegForwardAndUp();
    void PullLeftLegForward();
    void PowerKickLeftLegForward();
    void KickLeftLegUp();
    void KickRightLegUp();
    void FrontFootForward();
    void StepLeftLegSlow();
    void StepRightLegSlow();
    void StepLeftLeg(float time);
    void StepRightLeg(float time);
    void PushLeftLeg(Record data);
    void PushRightLeg(Record data);
    void LeftFootStep() {}
    void RightFootStep() {}

    // ---- the whole body
    void LiftUp(Record data);
    void LiftUpShort();
    void JumpForward(Record data);
    void JumpForwardWithYForce(float y);
    void JumpUp(float speed);
    void AddForce123(Record data);
    void SpinBackwards(Record data);
    void SpinCorkscrew(float torque);
    void LiftUpAndSpin(Record data);
    void LiftUpAndSpinStampKick(Record data);
    void SpinSpineForward();
    void SpinHeadForward();
    void ForceForward(float force);
    void PushHeadForward(Record data);
    void PushSpineForward(float force);

    // ---- arms
    void PunchLeftHand(Record data);
    void PunchRightHand(Record data);
    void PushLeftHandUp(Record data);
    void PushRightHandUp(Record data);
    void HaymakerLeftHand();
    void PushHandsDown();
    void PushHandsForward();

    // ---- constraints of the torso: each replaces the whole set
    void LockRotation(float);
    void LockRotationYZ(float);
    void LockPositionZ(float);
    void LockRotationZ();  // in spite of its name it leaves all turns free
    void LockTorsoHeight(Record data);
    void LockTorsoHeight1(Record) {}

    // ---- supports and damping, until the next state begins
    void DisableLegCorrection();
    void EnableLegCorrection();
    void DisableMaintainingDirection();
    void DisableMaintainingDirection1() {}
    void DisableMaintainingHeights();
    void DisableMaintainingHeights1() {}
    void EnableFacingDirection(float m);
    void WeakenSpineForces();
    void WeakenSpineForces1();
    void MultiplyCharacterPhysicsForces(Ref<AnimationMessageForcesData> data);
    void SetFeetToLowFriction(float time);
    void SlowXVelocityForTime(float time);
    void SlowAngularSpeedForTime(Record data);

    // ---- hit windows of 0.3 s
    void EnableLeftFist();
    void EnableLeftFoot();
    void EnableRightFist();
    void EnableRightFoot();
    void EnableHeadDamager();

    // ---- the running state, defence, sounds, things that appear
    void ExitState();
    void PerformAction(Record data);
    void CancelStun();
    void TryGetUp();
    void ReleaseControlOnMovementState();
    void StartDodging(float time);
    void SetInvulnerabilityTime(float time);
    void SetStunInvulnerabilityTime(float time);
    void SetRockHardTime(float time);
    void Shock();
    void UseAmmo();
    void PlaySwishSound();
    void PlaySound(Ref<EffectSoundBank> bank);
    void SpawnObject(Ref<Template> object);
    void SpawnObjectAtHands(Ref<Template> object);

    void OnCreate() override;

private:
    float Facing() const;
    Vec3 Fwd() const { return Right * Facing(); }
    Vec3 Mirrored(Vec3 v) const { return {v.x * Facing(), v.y, v.z}; }
    Vec3 KickDirection() const;
    std::string StateName() const;

    static void Push(const Ref<RigidBody>& body, Vec3 force, Vec3 localPoint, float time);  // they add up
    static void Turn(const Ref<RigidBody>& body, SnapAxis axis, float torque, float time);
    void Kick(const Ref<RigidBody>& leg, Vec3 force, float time) { Push(leg, force * _walkForcesM, Up * 0.3f, time); }
    void KickUp(const Ref<RigidBody>& leg);
    void Step(const Ref<RigidBody>& leg, float time, float torque, float torqueTime);
    void PushLeg(const Ref<RigidBody>& leg, const Record& data);
    void Punch(const Ref<RigidBody>& arm, const AnimationMessageData& data, float up);
    // The whole body at once, then the torso for a while.
    void Fling(const AnimationMessageData& data, Vec3 localPoint);
    void SpawnAt(const Ref<Template>& object, Vec3 position);

    Ref<CharacterMovement> _movement;
    float _walkForcesM = 1;  // of steps and kicks
};

}  // namespace game
