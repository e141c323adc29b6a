// The controller of one fighter: the hero, an enemy, a boss, an office worker. It owns the one movement state that
// plays and is the only way to play, queue or end one. Between moves it chooses by itself: stand, run, jump, fall,
// land.
//
//   character_movement.cpp         creation, the frame and the physics step, playing states, stun, queries
//   character_movement_choice.cpp  what it does by itself, and its feeling for ground, walls and ladders
//   character_movement_moves.cpp   what a press starts: jumps, attacks, chairs; the combo; things to collect
//   character_movement_hurt.cpp    how it takes hits
//   character_movement_death.cpp   dying, corpses, revival, and staying on the fighting plane
#pragma once

#include <array>

#include "engine/core/routine.h"
#include "engine/physics/collider.h"
#include "engine/physics/joint.h"
#include "engine/physics/rigid_body.h"
#include "game/character/place/snap_axis.h"
#include "game/names.h"

namespace game {

class AnimationMessageData;
class BodyPartSound;
class CharacterColors;
class CharacterInput;
class CharacterMovementState;
class CharacterPhysics;
class CharacterWeaponVisibility;
class CollisionDamager;
class DamageData;
class EffectSoundBank;
class EnemyAI;
class FloorHolder;
class GuaranteeClimbingLadder;
class HandGrabber;
class Health;
class HoldUpright;
class ICollectible;
class ImpactFloorSounds;
class LockTorsoHeight;
class MaintainHeight;
class MoveListObject;
class OfficeArchitype;
class OfficeChair;
class PlayerInput;
class ResizePhysicsCharacter;
class RollingBall;
class SendAnimationMessages;
class SkippedEnemy;
class TalkingHead;
class StickBodyPartToWall;
class Unit;
struct Damage;

class CharacterMovement : public Component {
    DESIGNED(CharacterMovement, _rigidbody, _head, _leftShoulder, _rightShoulder, _leftArm, _rightArm, _leftThigh,
             _rightThigh, _leftLeg, _rightLeg, _spine1, _spine2, _leftFootEnd, _rightFootEnd, _leftFistEnd,
             _rightFistEnd, _headSound, _ballsSound, _headFragile, _leftFistDamager, _rightFistDamager,
             _leftFootDamager, _rightFootDamager, _headDamager, _leftHandGrabber, _rightHandGrabber, _jumpSound,
             _movementSpeed, _movementInjuredSpeed, _jumpSpeed, _extraHeight, _groinSize, _stunOnDamageTaken,
             _facingDirection, _stunTimeM, _headIsVulnerable, _moveOnXZPlane, _resistMultipleStaggerings,
             _resistMultipleStunnings, _cannotBeStunnedWhileAttacking, _lessClumsy, _lessClumsyDelay,
             _releaseZConstraintsOnDeath, idleState, idleInjuredState, idleStateAware, idleStateStunned,
             idleStateInvulnerable, duckingState, runState, runInjuredState, runNinjaState, runInXZDepthState,
             turnAroundState, jumpDownState, jumpDownForwardState, airSwimmingState, landState, rollForwardState,
             climbLadderState, jumpUpState, climbLedgeState, attackState, sitOnChairState, slipForwardsState,
             slipBackwardsState, tumblingState, tumblePanic, standingPanic, groinPainState, headHurtState,
             staggeredState, staggeredHeadHurt, slapSpin, slapParade, stunnedState, strangledState, electrocuteState,
             onFireState, headacheState, fallOverState, fallOverHeadacheState, confusedState, confusedStateUpwards,
             revulsedState, vomitState, getUpState, exitStunStates, exitStunStatesLowHealth, breakOutOfStunState,
             deathState, deathFartState, deathStateFear)

    using State = Ref<CharacterMovementState>;
    using Body = Ref<RigidBody>;

    // ---- the body, as the template is built
    Body _rigidbody;                                                 // the torso
    Body _head, _leftShoulder, _rightShoulder, _leftArm, _rightArm;  // an arm is the forearm with its fist
    Body _leftThigh, _rightThigh, _leftLeg, _rightLeg, _spine1, _spine2;
    Ref<SceneObject> _leftFootEnd, _rightFootEnd, _leftFistEnd, _rightFistEnd;
    Ref<BodyPartSound> _headSound, _ballsSound;
    Ref<ImpactFloorSounds> _headFragile;  // hurts when it strikes the floor after a trip
    Ref<CollisionDamager> _leftFistDamager, _rightFistDamager, _leftFootDamager, _rightFootDamager, _headDamager;
    Ref<HandGrabber> _leftHandGrabber, _rightHandGrabber;
    Ref<EffectSoundBank> _jumpSound;

    // ---- how it moves and what it can take
    float _movementSpeed = 10;
    float _movementInjuredSpeed = 4;  // at half health or less
    float _jumpSpeed = 20;
    float _extraHeight = 0;  // tall fighters look farther down for the ground
    float _groinSize = 0.36f;
    float _stunOnDamageTaken = 0.3f;
    int _facingDirection = 1;  // +1 right, -1 left
    float _stunTimeM = 1;
    bool _headIsVulnerable = true;
    bool _moveOnXZPlane = false;  // walks into the depth instead of along the fighting line
    bool _resistMultipleStaggerings = false;
    bool _resistMultipleStunnings = false;
    bool _cannotBeStunnedWhileAttacking = false;
    bool _lessClumsy = false;
    float _lessClumsyDelay = 4;
    bool _releaseZConstraintsOnDeath = true;

    // ---- what it plays; all but idleState may be left out
    State idleState, idleInjuredState, idleStateAware, idleStateStunned, idleStateInvulnerable, duckingState;
    State runState, runInjuredState, runNinjaState, runInXZDepthState, turnAroundState, jumpDownState,
        jumpDownForwardState, airSwimmingState, landState, rollForwardState, climbLadderState, jumpUpState,
        climbLedgeState;
    State attackState, sitOnChairState, slipForwardsState, slipBackwardsState;
    State tumblingState, tumblePanic, standingPanic, groinPainState, headHurtState, staggeredState, staggeredHeadHurt,
        slapSpin, slapParade, stunnedState, strangledState, electrocuteState, onFireState, headacheState, fallOverState,
        fallOverHeadacheState, confusedState, confusedStateUpwards, revulsedState, vomitState, getUpState;
    std::vector<State> exitStunStates, exitStunStatesLowHealth;
    State breakOutOfStunState;
    State deathState, deathFartState, deathStateFear;

public:
    // ---- found at creation; a fighter may have none
    Ref<RollingBall> rollingBall;
    Ref<TalkingHead> talkingHead;

    // ---- playing states: each play is a fresh copy of the asset
    bool PlayMovementState(const State& movementState, bool forceInterrupt, int comboIndex = -1);
    bool PlayForcedMovementState(const State& movementState, bool forceInterrupt);  // nothing when immune
    void QueueMovementState(const State& movementState);
    void ExitState();
    void PlayIdleState();
    void PlayMovementStateIdle();
    void ReleaseControlOnMovementState();
    void PerformAction(const AnimationMessageData* data);
    bool IsDodging() const;
    bool CannotBeInterruptedByDamage() const;
    bool CanBeInterruptedByDamage() const { return !CannotBeInterruptedByDamage(); }
    Ref<DamageData> GetDamageData() const;

    // ---- who it is
    int Floor() const { return _floor; }
    int MaxFloor() const { return _maxFloor; }
    const Ref<game::Health>& Health() const { return _health; }
    const Ref<game::Unit>& Unit() const { return _unit; }
    const Ref<EnemyAI>& AI() const { return _ai; }
    const Ref<CharacterInput>& Input() const { return _input; }
    const Ref<game::PlayerInput>& PlayerInput() const { return _playerInput; }
    const Ref<game::CharacterPhysics>& CharacterPhysics() const { return _physics; }
    const Ref<MoveListObject>& MoveList() const { return _moveList; }
    const Ref<CharacterWeaponVisibility>& WeaponVisibility() const { return _weaponVisibility; }
    const Ref<game::LockTorsoHeight>& LockTorsoHeight() const { return _lockTorsoHeight; }
    const Ref<game::CharacterColors>& CharacterColors() const { return _characterColors; }
    const Ref<game::SkippedEnemy>& SkippedEnemy() const { return _skippedEnemy; }
    int PlayerNumber() const { return _playerNumber; }

    const Body& Torso() const { return _rigidbody; }
    const Body& Head() const { return _head; }
    const Body& Spine1() const { return _spine1; }
    const Body& Spine2() const { return _spine2; }
    const Body& LeftHand() const { return _leftArm; }
    const Body& RightHand() const { return _rightArm; }
    const Body& LeftLeg() const { return _leftLeg; }
    const Body& RightLeg() const { return _rightLeg; }
    const Body& LeftThigh() const { return _leftThigh; }
    const Body& RightThigh() const { return _rightThigh; }
    const Body& LeftShoulder() const { return _leftShoulder; }
    const Body& RightShoulder() const { return _rightShoulder; }
    const Ref<SceneObject>& LeftHandEnd() const { return _leftFistEnd; }
    const Ref<SceneObject>& RightHandEnd() const { return _rightFistEnd; }
    const std::vector<Body>& AllBodies() const { return _allRigidbodies; }

    const State& CurrentMovementState() const { return _currentMovementState; }
    float CurrentMovementStateTimer() const { return _currentMovementStateTimer; }
    int CurrentMovementStateComboIndex() const;  // -1 without a state
    int MoveIndex() const { return _moveListIndex; }
    int CurrentlyPerformingMoveOrMoveIndex() const { return _moveListIndex - (_stillPerformingMove ? 1 : 0); }
    double DeathTime() const { return _deathTime; }
    float ExtraHeight() const { return _extraHeight; }
    int FacingDirection() const { return _facingDirection; }
    float RunSpeed() const;
    bool IsImmuneToControlEffects() const;
    bool IsStunned() const { return _stunTime > 0; }
    bool IsWalkingOnXZPlane() const { return _moveOnXZPlane; }
    const Ref<OfficeChair>& SittingOnChair() const { return _sittingOnChair; }
    void SetSittingOnChair(Ref<OfficeChair> chair) { _sittingOnChair = std::move(chair); }
    int StickingBodyPartCount() const { return static_cast<int>(_stickingBodyParts.size()); }
    bool IsGuaranteeingLadderClimb() const;
    float DamageBonus() const;
    int GetExtraDamage() const;  // of one who has grown
    Vec3 Position() const;
    Vec3 GetFollowPosition() const;
    Joint* c_head() const;  // that holds the head

    void ForceFacingDirection(int facing) { _facingDirection = facing; }
    void CalculateFacingDirection();
    void SetMoveListIndexTo(int index) { _moveListIndex = index; }
    void AssignMoveList(const Ref<MoveListObject>& moveList) { _moveList = moveList; }
    void SetXYWalking() { _moveOnXZPlane = true; }
    void SetExtraHeight(float height) { _extraHeight = height; }
    void SetStunInvulnerabilityTime(float time) { _stunInvulnerabilityTime = time; }
    void CancelStun() { _stunTime = 0; }
    void ChangeExitStunMoves(const std::vector<State>& newMoves);
    void CalculateFloor();
    void ForceCalculateFloor();  // right after a teleport

    // The whole set of Freeze bits of the torso, as clips set it.
    void SetTorsoConstraints(int constraints);
    void ConstrainTorso();  // as a living fighter's is
    // A hero's torso turns only about the vertical and stays in the fighting plane. One that lies keeps its turns until
    // it has come up: to snap it upright would tear its joints.
    void ConstrainHeroTorso();

    // ---- by itself, and its feeling for the world
    void CalculateState();
    bool IsInAir(float torsoHeightFromGround, float xOffset = 0) const;
    bool IsTouchingGround() const;
    float GetHeightOffGround(float xOffset = 0) const;
    bool IsNearWall(Vec3 direction, float verticalOffset, float distance) const;
    bool IsOverLadder(float yOffset);
    bool NoLadderBelow() const;
    bool NoLadderAbove() const;
    bool HasHandNearGround() const;
    bool AreHandsTouchingGround() const;
    bool HasUpwardVelocity(float amount) const;
    bool IsRunning() const;
    bool IsJumping() const;
    bool IsJumpingUp() const;
    bool IsIdle() const;
    bool IsClimbingLadder() const;
    bool IsAirSwimming() const;
    bool IsBusyWorking() const;
    void ClumsyMissedEnemyAttack(bool forcePlayNow);

    // ---- what presses start
    void TryJump();
    bool TryJumpOffEnemies(bool isTouchingGround, bool& grappleOverEnemy);
    bool TryJumpOffOtherPlayer(bool isTouchingGround, bool& grappleOverHero);
    bool TryJumpOverObject(bool& grappleOverObject);
    void TryAttack(bool forcedInterrupt);
    void ForgetAttackPress() { _attackPressedTime = -1; }  // the running move has used it
    bool TryAutoAttack();
    bool CanPerformThisMove(const CharacterMovementState& statePrefab, int moveIndex) const;
    int GetCurrentMoveListIndex() const;
    void TryUseAmmo();
    void ConsiderEndingCombo(float moveDuration);
    void HasDealtDamageTo(const game::Health* health);
    void CameCloseToDealingDamageTo(const game::Health* health);
    void ProtectCombo();
    void EnableLeftFist();
    void EnableLeftFoot();
    void EnableRightFist();
    void EnableRightFoot();
    void EnableHeadDamager();
    void GrabWithBothHands(float time);
    void PlaySwishSound();
    void TryCollectCollectibles();
    void TryCollectCollectible();
    bool IsUsingThing() const;  // with the press of this frame

    // ---- being hit
    void Hurt(Damage& damage, bool mustStun);
    bool IsGroinHit(const Damage& damage, Vec3 groinDiff, float groinDistance) const;
    void Knock(Vec3 force, Vec3 fromPosition, float explosionForce, float spinForce);
    void PlaySlapParade(const Damage& damage);
    void SetStunTime(float time);
    void StartPanicking(bool forced, float time);
    void TumbleFromStanding();
    void TumbleOutOfAir();
    void CauseHeadache();
    void CausePainfulHeadache(game::Unit* sourceUnit);
    void CauseElectrocution();
    void ReleaseElectricity();
    void ReactToSmell(const CharacterMovement& otherCharacter);
    void BecomeConfused();
    void BecomeConfusedUpward();
    void TryDislodgeClimbingEnemies(Vec3 position, bool canKnockStandingEnemies);
    void TryGetUp();
    void AddTorque(float torque, SnapAxis axis, float duration);
    void StopMovement();
    void SlowMovement(float deltaTime);
    void AddVelocityToAllBodies(Vec3 velocity);
    void StopHorizontalMovement();
    void ApplyGravityToAllBodies(bool gravityOn);
    void ReleaseGrab(bool forced);  // else only what can be broken, and a dead one's
    void DisableDamagers();
    bool IsAnyDamagerActive() const;
    void HeadBecomeFragile();
    void ReleaseTorsoHeightLock();

    // ---- death and what comes after
    void Die(Damage& damage);
    void Revive();
    void ResetCorpseFearTime();
    void ParkCorpsePhysics();
    void UnparkCorpsePhysics();
    void KeepOnFightingPlane();
    bool SomeBodyPartsAreOnDifferentFloors() const;
    bool SomeBodyPartsAreInsideFloor() const;
    void FindBodyPartsInsideGroundOrOnOtherFloor(std::vector<Collider*>& colliders) const;
    void TriggerBeenSkipped(float healthGained, int xpPoints);
    void UndoSkippedEnemy();
    void MakeHeadBig();
    void SetupArchitype(const OfficeArchitype& architype);
    void AddStickyBodyPart(StickBodyPartToWall* sticky);
    void RemoveStickyBodyPart(StickBodyPartToWall* sticky);
    void GuanteeClimbingLadder();  // at the top of one

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnDestroy() override;

private:
    static constexpr float FightingPlaneZ = 0;

    bool IsHero() const;
    bool IsAlive() const;
    bool IsEnemy() const;
    float NormalizedHealth() const;
    bool IsAwareOfTarget() const;
    bool IgnoresDamageWhenIdle() const;
    LayerMask GroundMask() const;
    bool Plays(const State& asset) const;  // the current state is a copy of it
    static int FloorAt(float height);      // also below 0
    float HeightAboveFloor() const;        // of his centre
    int HeldSide() const;                  // -1 left, +1 right, 0 neither or both
    std::array<const Ref<CollisionDamager>*, 5> Damagers() const;

    // frame and step
    void RunStunTimer(float seconds);
    void LeaveStun();
    void ChooseOrCountIdleTime(float seconds);
    void ReadPresses();
    bool IsStriking() const;
    void ReadAttack();
    void SlipOffOthers(float seconds);
    void HoldJumpSpeed();

    // choice
    bool TryClimbLadder();
    bool TryClimbLadderAt(Vec3 point, float radius);
    void ChooseInAir();
    State ChooseRun() const;
    State ChooseStand();
    State ChooseIdle() const;

    // moves
    void PlayJump(bool grapple);
    void Stomp(CharacterMovement& victim, RigidBody* hit, Vec3 point);
    void PlayNextMove(bool forced);
    void SkipEmptyMoves();
    Routine EndComboUnlessHit(double moveStart);
    void TrySitOnChair();
    bool TryUseThing();  // false: there is none
    void StompHeadsBelow();
    void ForgetCollectiblesBut(const std::vector<ICollectible*>& found);
    void ConsiderCollecting(ICollectible& collectible);

    // hurt
    bool ReactToGroinHit(Damage& damage, bool wasStunned);
    void ReactWithStun(Damage& damage);
    bool ReactToHeadHit(const Damage& damage);
    void React(Damage& damage);
    void Stagger(Damage& damage);
    void Electrocute(const Damage& damage);
    void SetOnFire();
    void Push(const Damage& damage);
    void TellBrainHurt();
    Routine Spin(float torque, SnapAxis axis, float duration);

    // death
    void PlayLastReaction(Damage& damage);
    void RunCorpse();
    void TrackHeroFloor();
    bool TryGetOutOfGround();

    // ---- found at creation
    std::vector<Body> _allRigidbodies;
    Ref<CharacterInput> _input;
    Ref<game::Health> _health;
    Ref<game::Unit> _unit;
    Ref<EnemyAI> _ai;
    Ref<HoldUpright> _holdUpright;
    Ref<MaintainHeight> _maintainHeight;
    Ref<game::CharacterPhysics> _physics;
    Ref<CharacterWeaponVisibility> _weaponVisibility;
    Ref<game::LockTorsoHeight> _lockTorsoHeight;
    Ref<game::CharacterColors> _characterColors;
    Ref<game::PlayerInput> _playerInput;
    Ref<SendAnimationMessages> sendAnim;
    Ref<GuaranteeClimbingLadder> _guaranteeClimbingLadder;
    Ref<ResizePhysicsCharacter> _resizeCharacter;
    using Colliders = std::vector<Ref<Collider>>;
    Colliders c_leftArm, c_rightArm, c_leftShoulder, c_rightShoulder, c_rightThigh, c_leftThigh, c_rightLeg, c_leftLeg,
        c_head1, c_spine1, c_spine2, c_rigidbody;

    // ---- what goes on
    State _currentMovementState;  // a copy that belongs to this controller
    State _nextQueuedState;       // an asset
    float _currentMovementStateTimer = 0;
    bool _uprightWhenPossible = false;

    int _floor = -1000, _maxFloor = -1000;
    Ref<FloorHolder> _currentFloorHolder;
    int _playerNumber = 0;

    Ref<MoveListObject> _moveList;
    int _moveListIndex = 0;  // only grows; used modulo the list's length
    int _missedAttacks = 0;  // on this floor
    bool _stillPerformingMove = false;
    double _lastDamageDealtTime = 0, _lastNearlyDamageDealtTime = 0;
    float _noAttackTime = 0;
    double _lastJumpTime = -1;
    std::vector<Ref<ICollectible>> nearbyCollectibles;
    Ref<OfficeChair> _sittingOnChair;
    Ref<Collider> _currentLadderCollider;
    std::vector<Ref<StickBodyPartToWall>> _stickingBodyParts;

    float _stunTime = 0;
    float _stunInvulnerabilityTime = 0;
    float _totalStunTime = 0;  // pressure: too much in a short time, and the fighter breaks free
    int exitStunCount = 0;
    Ref<DamageData> _electricDamage;  // of the last shock, dealt when it lands
    double _lastStaggeredTime = 0, _lastClumsyTime = -2;
    float _timeInAir = 0;
    float _landImpactTime = -2;

    double _deathTime = 0;
    bool _fadingCorpse = false, _corpseLayerApplied = false;
    std::vector<Body> _parkedRigidbodies;
    double _lastCorpseFearTime = 0;
    float _alivePlaneZ = 0;
    float _offPlaneTime = 0, _lastOffPlaneSnapTime = 0;
    Ref<game::SkippedEnemy> _skippedEnemy;

    double _attackPressedTime = -1;  // of a press that still waits for its move
    uint64_t _thingUsedFrame = 0;
    float _timeOnOthers = 0;  // that an enemy has rested on somebody's head
};

}  // namespace game
