// The receiver of animation events: sits beside the animator on the hidden model and turns frames of a clip into pushes
// of the real body, hit windows, sounds and calls to the running move. Clips call its operations by name, so all of
// them stay, those that do nothing too.
//
//   send_animation_messages.cpp           pushes and spins of limbs and of the whole body, constraints, supports
//   send_animation_messages_control.cpp   hit windows, the running state, defence, weapons, speech, things that appear
//   send_animation_messages_area.cpp      special moves that reach everybody near: claps, pushes, clouds, levitation
//   send_animation_messages_crowd.cpp     office politics: moves that turn the others' heads
#pragma once

#include "engine/core/routine.h"
#include "engine/physics/rigid_body.h"
#include "game/moves/clips/animation_message_data.h"
#include "game/moves/clips/animation_message_speach_data.h"

namespace game {

class CharacterMovement;
class Health;
class Unit;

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
               PlaySwishSound, PlaySound, SpawnObject, SpawnObjectAtHands, GrabWithBothHands, ShakeOffGrabbedEnemies,
               ShowWeapon, FireWeapon, StartWeaponTargetting, StopWeaponTargetting, Talk, Shout, SayWords, CreateSleepZ,
               SetupEarthquakeSlam, SetupLeftFootStamp, RollForward, GetSwoll, SnortCocaine, SnortCocainRoutine,
               ForcePush, ForceSuction, CauseThunderClap, MakeFart, LevitateEverything, Barf, ForwardShockwave,
               CauseGossip, CauseSleepiness, CauseMobJustice, CauseFloorWideHeadaches, FireEmployee, Point,
               SpawnEnemies, CreateClothesLine)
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
    void GrabWithBothHands(float time);
    void ShakeOffGrabbedEnemies(bool forced = false);  // else only grabs that can be broken

    // ---- weapons
    void ShowWeapon(WeaponType type);
    void FireWeapon();
    void StartWeaponTargetting();
    void StopWeaponTargetting();

    // ---- speech, and what a move does to his own body
    void Talk(float time);
    void Shout(Record data);
    void SayWords(Ref<AnimationMessageSpeachData> words);
    void CreateSleepZ();
    void SetupEarthquakeSlam();
    void SetupLeftFootStamp(Record data);
    void RollForward(Record data);
    void GetSwoll(Record data);
    void SnortCocaine();
    Routine SnortCocainRoutine();

    // ---- everybody near
    void ForcePush(Record data);
    void ForceSuction(Record data);
    void CauseThunderClap(float force);
    void MakeFart(Record data);
    void LevitateEverything(Record data);
    void Barf(Record data);
    void ForwardShockwave(Record data);

    // ---- office politics
    void CauseGossip(Record data);
    void CauseSleepiness(Record data);
    void CauseMobJustice(Record data);
    void CauseFloorWideHeadaches();
    void FireEmployee(Record data);
    void Point(Record data);
    void SpawnEnemies(Record data);
    void CreateClothesLine(Record data);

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

    bool IsHero() const;
    LayerMask VictimLayer() const;
    std::vector<Ref<Health>> HostileHealthsIn(Vec3 centre, Vec3 halfExtents) const;
    std::vector<Ref<Unit>> HostileUnitsIn(Vec3 centre, Vec3 halfExtents) const;
    // A hit without damage, whose push comes from a point.
    void PushVictim(Health& victim, const Ref<RigidBody>& hitBody, Vec3 point, Vec3 velocity, float explosion,
                    bool isOwned = true) const;
    void CountForCombo(int player) const;

    void PushAhead(float range, Vec3 velocity, float explosionForce);
    void MakeFartCloud(const AnimationMessageData& data, bool isStanding) const;
    Routine EggMayoFartRoutine(Record data);
    void Lift(Unit& unit, const AnimationMessageData& data) const;
    std::vector<Ref<RigidBody>> LiftLooseThings(const AnimationMessageData& data) const;
    Routine LevitateRoutine(std::vector<Ref<Unit>> targets, std::vector<Ref<RigidBody>> things, Record data);
    Routine BarfRoutine(Record data);
    Routine ShockwaveDamageHealths(std::vector<Ref<Health>> healths, Vec3 force, bool isFullRange,
                                   Ref<DamageData> preset, Record data);

    void Confuse(Unit& unit, const AnimationMessageData& data) const;
    void PutToSleep(Unit& unit, const Ref<CharacterMovementState>& sleep, float time) const;
    void CallInNeutrals(bool isBossPresent);
    Unit* ChooseMobVictim(const std::vector<Unit*>& enemies) const;
    void FireOne(Unit& target, const AnimationMessageData& data) const;
    Routine FireEmployeesRoutine(std::vector<Ref<Unit>> others, int count, float delay, Record data);
    Routine RunClothesLine(Ref<SceneObject> line, float time);

    Ref<CharacterMovement> _movement;
    float _walkForcesM = 1;            // of steps and kicks
    int _highestMobJusticeFloor = -1;  // on which he called for more people
};

}  // namespace game
