/*
 * Runs one fighter, hero or enemy, through movement states, of which one is current at a time, as
 * a copy made from a prefab. OnFrame counts timers and stuns, fills in an idle state when none
 * plays and turns presses into jumps, attacks and the use of things. OnPhysicsStep advances the
 * current state, then holds the jump speed and the torso. PlayMovementState and ExitState make the
 * changes of state, and both allow for the current state being replaced while they are still
 * leaving the old one.
 */
#include "game/character/character_movement.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/character_physics.h"
#include "game/character/contact/guarantee_climbing_ladder.h"
#include "game/character/contact/hand_grabber.h"
#include "game/character/contact/stick_body_part_to_wall.h"
#include "game/character/player_input.h"
#include "game/character/posture/hold_upright.h"
#include "game/character/posture/lock_torso_height.h"
#include "game/character/posture/maintain_height.h"
#include "game/character/resize_physics_character.h"
#include "game/character/skipped_enemy.h"
#include "game/character/unit_manager.h"
#include "game/combat/collision_damager.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/health.h"
#include "game/combat/special/rolling_ball.h"
#include "game/combat/time_manager.h"
#include "game/combat/weapons/character_weapon_visibility.h"
#include "game/foundation/device_platform.h"
#include "game/moves/character_movement_state.h"
#include "game/moves/clips/send_animation_messages.h"
#include "game/moves/getting_about/move_in_z_movement_state.h"
#include "game/moves/player_movement_trigger.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_list_object.h"
#include "game/progression/passive_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/upgrade_manager.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/props/i_collectible.h"
#include "game/tower/props/office_chair.h"
#include "game/ui/speech/talking_head.h"

namespace game {

// ---- creation

void CharacterMovement::OnCreate() {
    for (RigidBody* const body : GetComponentsInChildren<RigidBody>(/*includeInactive*/ true))
        _allRigidbodies.emplace_back(body);
    _input = GetComponent<CharacterInput>();
    _health = GetComponent<game::Health>();
    _unit = GetComponent<game::Unit>();
    _ai = GetComponent<EnemyAI>();
    _holdUpright = GetComponentInChildren<HoldUpright>();
    _maintainHeight = GetComponentInChildren<MaintainHeight>();
    _physics = GetComponent<game::CharacterPhysics>();
    _weaponVisibility = GetComponent<CharacterWeaponVisibility>();
    if (_weaponVisibility) _weaponVisibility->HideAllWeapons();
    _lockTorsoHeight = GetComponentInChildren<game::LockTorsoHeight>();
    _characterColors = GetComponent<game::CharacterColors>();
    _playerInput = GetComponent<game::PlayerInput>();
    sendAnim = GetComponentInChildren<SendAnimationMessages>();
    _guaranteeClimbingLadder = GetComponent<GuaranteeClimbingLadder>();
    _resizeCharacter = GetComponent<ResizePhysicsCharacter>();
    rollingBall = GetComponentInChildren<RollingBall>(/*includeInactive*/ true);
    talkingHead = GetComponentInChildren<TalkingHead>(/*includeInactive*/ true);

    // A part that is not set leaves its list untouched. The search goes down through the scene, so
    // a list also holds the colliders of objects below that part.
    const auto collect = [](Colliders& list, const Body& part) {
        if (!part) return;
        const std::vector<Collider*> found = part->GetComponentsInChildren<Collider>(/*includeInactive*/ true);
        list.assign(found.begin(), found.end());
    };
    collect(c_leftArm, _leftArm);
    collect(c_rightArm, _rightArm);
    collect(c_leftShoulder, _leftShoulder);
    collect(c_rightShoulder, _rightShoulder);
    collect(c_rightThigh, _rightThigh);
    collect(c_leftThigh, _leftThigh);
    collect(c_rightLeg, _rightLeg);
    collect(c_leftLeg, _leftLeg);
    collect(c_head1, _head);
    collect(c_spine1, _spine1);
    collect(c_spine2, _spine2);
    collect(c_rigidbody, _rigidbody);
}

void CharacterMovement::OnStart() {
    DisableDamagers();
    if (IsHero()) {
        // The number has to be known first, because the player's data in the run is looked up by
        // it.
        if (_playerInput) _playerNumber = _playerInput->_playerNumber;
        GameState* const run = GameProgressManager::CurrentGameState();
        // Without a run, or without data for this player, the move list index stays as it was.
        if (const GameStatePlayerData* const data = run ? run->Player(_playerNumber) : nullptr)
            _moveListIndex = data->comboCount;
    }
    if (_input) _input->SetToPlayingInXYPlane(!_moveOnXZPlane);
    CalculateFloor();
    // Who comes out of an elevator is on his way to the fighting plane already, and is held there when he has arrived.
    const bool isComing = _currentMovementState && Type::Cast<MoveInZMovementState>(_currentMovementState.Get());
    if (!isComing) ConstrainTorso();
    _alivePlaneZ = _physics->BodyPosition().z;
}

void CharacterMovement::OnDestroy() {
    Destroy(_currentMovementState);
}

// ---- every frame

void CharacterMovement::OnFrame() {
    const float seconds = Time::Delta();
    const int oldFloor = _floor;
    CalculateFloor();
    _maxFloor = std::max(_maxFloor, _floor);
    // Only a higher floor forgets the missed attacks; dropping to a lower one keeps them.
    if (_floor > oldFloor) _missedAttacks = 0;
    if (IsHero()) TrackHeroFloor();

    if (_landImpactTime > 0) _landImpactTime -= seconds;
    RunStunTimer(seconds);
    if (_stunInvulnerabilityTime > 0) _stunInvulnerabilityTime -= seconds;

    if (_currentMovementState) _currentMovementState->PreUpdate(*this, *_input, *_physics);
    // Asked again because PreUpdate may have ended the state. With none playing there is nothing
    // to interrupt, so no force is needed.
    if (!_currentMovementState) PlayMovementState(IsStunned() ? idleStateStunned : ChooseIdle(), false);
    if (!IsAlive() && !_fadingCorpse) RunCorpse();
    KeepOnFightingPlane();
    SlipOffOthers(seconds);
    // Timers, floor and the current state go on for the dead and the stunned; choosing states and
    // reading presses do not.
    if (!IsAlive() || IsStunned()) return;

    ChooseOrCountIdleTime(seconds);
    ReadPresses();
    // PlayMovementState sets the timer to 0 and physics steps advance it, so the mark outlives the
    // start of a state by 0.05 seconds even if that state never takes full control.
    if (_currentMovementStateTimer > 0.05f && !(_currentMovementState && _currentMovementState->takeFullControl))
        _stillPerformingMove = false;
}

// _totalStunTime is a balance that grows by 4 a second during a stun and sinks by 1 a second
// outside it, where it is also held to 4 at most. From 0, a stun of two seconds brings it to 8,
// and anything beyond lets the fighter break out, if he has a state for it.
void CharacterMovement::RunStunTimer(float seconds) {
    if (_stunTime <= 0) {
        _totalStunTime = Clamp(_totalStunTime - seconds, 0.0f, 4.0f);
        return;
    }
    // For the dead the time only runs out: they neither break out nor play an exit move.
    if (!IsAlive()) {
        _stunTime -= seconds;
        return;
    }
    _totalStunTime += 4 * seconds;
    if (breakOutOfStunState && _totalStunTime > 8) {
        PlayMovementState(breakOutOfStunState, /*forceInterrupt*/ true);
        if (_health) _health->SetInvulnerable(0.4f);
        // Not back to 0: a stun that follows at once needs one second instead of two to reach 8
        // again.
        _totalStunTime = 4;
        _stunTime = 0;
        return;
    }
    _stunTime -= seconds;
    if (_stunTime <= 0) LeaveStun();
}

void CharacterMovement::LeaveStun() {
    // One who still tumbles would be lifted onto his head by his own hips.
    if (_maintainHeight && (!_currentMovementState || _currentMovementState->maintainHeights))
        _maintainHeight->SetEnabled(true);
    if (_holdUpright) _holdUpright->SetEnabled(true);
    // At half health or less the second list is used, unless it is empty.
    const std::vector<State>& exits =
        NormalizedHealth() <= 0.5f && !exitStunStatesLowHealth.empty() ? exitStunStatesLowHealth : exitStunStates;
    if (!exits.empty()) {
        if (_ai) _ai->CheckFacingDirection();
        // Goes round the list: with three exits, counts 0, 1 and 2 play each once and count 3
        // begins again with the first. The count is shared by both lists.
        PlayMovementState(exits[static_cast<size_t>(exitStunCount) % exits.size()], /*forceInterrupt*/ true);
        ++exitStunCount;
    }
    // Comes after the exit move and replaces it, since a hero without gravity does not come down
    // to the floor.
    if (IsHero() && !_rigidbody->UseGravity()) {
        Log::Info("Is levitated ");
        PlayMovementState(airSwimmingState, /*forceInterrupt*/ true);
    }
}

void CharacterMovement::ChooseOrCountIdleTime(float seconds) {
    if (_currentMovementState && _currentMovementState->takeFullControl) {
        // A move in full control counts as fighting, so the idle time starts again from 0 after
        // it.
        _noAttackTime = 0;
        return;
    }
    CalculateState();
    _noAttackTime += seconds;
    if (_noAttackTime > 155.5f) _moveListIndex = 0;  // so long without a fight: from the top
}

// A blow that has begun ends, whatever else is pressed.
bool CharacterMovement::IsStriking() const {
    // All of it has to hold: a locked move without damage data is no blow, and a blow that already
    // allows interruption no longer blocks a jump.
    return _currentMovementState && _currentMovementState->damageData && _currentMovementState->takeFullControl &&
           !_currentMovementState->canInterrupt;
}

// Who plays with his fingers has one button: it uses what stands beside him while there is nobody to hit.
static bool UsesInsteadOfStriking(const CharacterMovement& hero, const std::vector<Ref<ICollectible>>& nearby) {
    const UnitManager* const units = UnitManager::Find();
    if (DevicePlatform::IsDesktopMode() || !hero.Input()->PressPrimary() || !units) return false;
    // A living enemy within 2.5 keeps the button for striking; a dead one does not.
    if (units->GetNearbyEnemy(hero.Unit().Get(), 2.5f, /*includeDead*/ false)) return false;
    // A known thing may be gone by now, or be of a kind that is not used through a move. Only a
    // trigger that is ready takes the press away from the attack.
    return std::any_of(nearby.begin(), nearby.end(), [](const Ref<ICollectible>& known) {
        const auto* const thing = known ? dynamic_cast<const PlayerMovementTrigger*>(known.Get()) : nullptr;
        return thing && thing->ReadyForCollection();
    });
}

void CharacterMovement::ReadPresses() {
    const TimeManager* const clock = TimeManager::Find();
    // Without a time manager the game counts as running.
    const bool isPaused = clock && clock->IsPaused();
    if (_input->PressJump() && !IsAirSwimming() && !isPaused && !IsBusyWorking() && !IsStriking()) TryJump();
    if (!isPaused && IsHero() && UsesInsteadOfStriking(*this, nearbyCollectibles))
        TryUseThing();
    else if (!isPaused)
        ReadAttack();
    // Enemies leave here, after their jump and attack presses were read. Collecting, using things
    // and stomping are for heroes.
    if (!IsHero()) {
        if (!IsStunned() && _ai && _ai->IsEnabled()) _ai->RunUpdate();
        return;
    }
    const PauseMenuContoller* const menu = PauseMenuContoller::Find();
    if (menu && !menu->isMenuOpen && !isPaused) TryCollectCollectibles();
    if (TryGetOutOfGround()) return;
    // He may just have walked into a promotion, or a present that asks: a thing that lends him a move would take the
    // cards from under a cursor.
    const bool isAsked = UpgradeManager::IsChoosing();
    // A chair has no sign, and can wait.
    if (_input->PressMelee() && !IsBusyWorking() && !isPaused && !isAsked && !TryUseThing()) TrySitOnChair();
    if (IsRunning() || IsJumping()) StompHeadsBelow();
}

// Fingers are early more often than late: what is pressed shortly before a move lets go begins when it does.
void CharacterMovement::ReadAttack() {
    const bool isBusy =
        _currentMovementState && _currentMovementState->takeFullControl && !_currentMovementState->canInterrupt;
    // The moment is stored rather than the press, which itself is true for a single frame.
    if (_input->PressPrimary()) _attackPressedTime = Time::Now();
    // A hero's press 0.1 seconds before his move lets go is still fresh when it does, and strikes;
    // one 0.3 seconds before is forgotten. Only heroes are held back by a busy move here.
    if ((isBusy && IsHero()) || Time::Now() - _attackPressedTime > 0.18) return;
    TryAttack(false);
}

// ---- every physics step

void CharacterMovement::OnPhysicsStep() {
    if (_currentMovementState) {
        // Added before the state runs, so its first step sees the length of one step and not 0.
        _currentMovementStateTimer += Time::Delta();
        _currentMovementState->RunState(*this, *_input, *_physics, _currentMovementStateTimer);
    }
    HoldJumpSpeed();
    // Tries again what ConstrainHeroTorso had to put off, as soon as the torso is within about 26
    // degrees of upright.
    if (_uprightWhenPossible && _rigidbody->Owner().UpAxis().y >= 0.9f) ConstrainHeroTorso();
}

// For 0.09 seconds after a jump, holding up or jump keeps gravity from slowing the rise, so a held
// button carries higher than a tap.
void CharacterMovement::HoldJumpSpeed() {
    if (Time::Now() - _lastJumpTime >= 0.09 || !(_input->HoldingUp() || _input->HoldingJump())) return;
    const Vec3 v = _rigidbody->Velocity();
    // Only ever raises the speed: a faster rise is kept, and so is the movement sideways.
    if (v.y < _jumpSpeed) _rigidbody->SetVelocity({v.x, _jumpSpeed, v.z});
}

void CharacterMovement::SetTorsoConstraints(int constraints) {
    // Any direct choice of constraints ends the wait for an upright torso. ConstrainHeroTorso
    // therefore sets the mark after this call; set before it, the mark would be lost.
    _uprightWhenPossible = false;
    if (_rigidbody) _rigidbody->SetConstraints(constraints);
}

// The plane of the fight is everybody's: in depth fighters would slip past each other.
void CharacterMovement::ConstrainTorso() {
    // Another fighter who moves on the XZ plane needs his depth, so his constraints are left
    // alone.
    if (IsHero())
        ConstrainHeroTorso();
    else if (!_moveOnXZPlane)
        SetTorsoConstraints(Freeze::PositionZ);
}

void CharacterMovement::ConstrainHeroTorso() {
    SceneObject& torso = _rigidbody->Owner();
    // Frozen now, the rotation would keep him lying or leaning. Until he is nearly upright only
    // his depth is held.
    if (torso.UpAxis().y < 0.9f) {
        SetTorsoConstraints(Freeze::PositionZ);
        _uprightWhenPossible = true;
        return;
    }
    // The freeze keeps whatever rotation it finds, so the last bit of tilt is taken out first. The
    // turn about the vertical axis stays.
    torso.SetLocalRotation(Euler(0, torso.LocalEulerAngles().y, 0));
    SetTorsoConstraints(Freeze::PositionZ | Freeze::RotationX | Freeze::RotationZ);
}

// ---- playing states

// A state may end or replace itself from inside its own calls. The copy that is left goes at the end of the step, so
// that its running code can finish.
bool CharacterMovement::PlayMovementState(const State& movementState, bool forceInterrupt, int comboIndex) {
    if (_currentMovementState) {
        // Force does not help here: the same state starts over only if it allows that itself.
        if (Plays(movementState) && !_currentMovementState->canInterruptWithSameState) return false;
        if (!_currentMovementState->canInterrupt && !forceInterrupt) return false;
        // Held separately, because ExitState may put another state into _currentMovementState, and
        // this one must still be told apart and destroyed.
        const State leaving = _currentMovementState;
        leaving->ExitState(*this, *_input, *_physics, _currentMovementStateTimer);
        if (_currentMovementState != leaving) {
            // Leaving had consequences: a shock that was let go may have killed the fighter. Death stays; anything else
            // that began meanwhile is left in order.
            if (!IsAlive()) return false;
            if (_currentMovementState)
                _currentMovementState->ExitState(*this, *_input, *_physics, _currentMovementStateTimer);
        }
        Destroy(leaving);
        if (_currentMovementState != leaving) Destroy(_currentMovementState);
        _currentMovementState = nullptr;
    }
    const State played = movementState ? movementState->CreateInstanceFromPrefab(*this) : nullptr;
    // By now the old state has been left and destroyed, so after a failure the fighter has none
    // until one is played again; OnFrame fills in an idle state.
    if (!played) {
        Log::Error(Name() + " tried to play a null movement state ");
        return false;
    }
    // Made current before it is entered, so that a state which ends or replaces itself in
    // EnterState acts on itself and not on nothing.
    _currentMovementState = played;
    played->EnterState(*this, *_input, *_physics);
    // A negative index leaves the state with its own.
    if (comboIndex >= 0) played->SetComboIndex(comboIndex);
    _currentMovementStateTimer = 0;
    return true;
}

bool CharacterMovement::PlayForcedMovementState(const State& movementState, bool forceInterrupt) {
    // True does not prove that the state plays: an immune fighter answers true and carries on with
    // what he was doing.
    return IsImmuneToControlEffects() || PlayMovementState(movementState, forceInterrupt);
}

void CharacterMovement::QueueMovementState(const State& movementState) {
    // Waits until ExitState takes it up. There is one place, so a later state replaces an earlier
    // one.
    if (!IsImmuneToControlEffects() && IsAlive()) _nextQueuedState = movementState;
}

void CharacterMovement::ExitState() {
    if (const State leaving = _currentMovementState) {
        leaving->ExitState(*this, *_input, *_physics, _currentMovementStateTimer);
        Destroy(leaving);
        if (_currentMovementState != leaving) return;  // something new began while it was left
        _currentMovementState = nullptr;
    }
    // Only when nothing is queued: a queued state goes before an automatic attack.
    if (!_nextQueuedState && IsHero() && IsAlive()) TryAutoAttack();
    // Emptied before the state is played, or one that ends at once would find itself queued again.
    if (const State next = std::exchange(_nextQueuedState, nullptr))
        PlayMovementState(next, /*forceInterrupt*/ true);
    else
        CalculateState();
}

void CharacterMovement::PlayMovementStateIdle() {
    // Leaving may already start a queued state, which PlayIdleState then tries to replace.
    if (_currentMovementState) ExitState();
    PlayIdleState();
}

void CharacterMovement::PlayIdleState() {
    const State chosen = ChooseIdle();
    // Ducking and the aware idle are tried without force. If the choice is refused, the plain idle
    // state is forced instead.
    const bool isForced = chosen != duckingState && chosen != idleStateAware;
    if (chosen != idleState && PlayMovementState(chosen, isForced)) return;
    if (IsHero()) Log::Debug(" play idle state ");
    PlayMovementState(idleState, /*forceInterrupt*/ true);
}

void CharacterMovement::ReleaseControlOnMovementState() {
    // The state plays on, but OnFrame chooses states again and a hero's attack presses no longer
    // wait for it.
    if (_currentMovementState) _currentMovementState->takeFullControl = false;
}

void CharacterMovement::PerformAction(const AnimationMessageData* data) {
    if (const State state = _currentMovementState) state->PerformAction(*this, *_physics, _moveListIndex, data);
}

bool CharacterMovement::IsDodging() const {
    return _currentMovementState && _currentMovementState->IsDodging();
}
bool CharacterMovement::CannotBeInterruptedByDamage() const {
    return _currentMovementState && _currentMovementState->CannotBeInterruptedByDamage();
}
Ref<DamageData> CharacterMovement::GetDamageData() const {
    return _currentMovementState ? _currentMovementState->damageData : nullptr;
}
int CharacterMovement::CurrentMovementStateComboIndex() const {
    // PlayMovementState ignores a negative index, so the answer for no state can be passed on to
    // it.
    return _currentMovementState ? _currentMovementState->ComboIndex() : -1;
}
bool CharacterMovement::Plays(const State& asset) const {
    // What plays is a copy, so it is recognised by the prefab it was made from.
    return asset && _currentMovementState && _currentMovementState->prefab == asset;
}

// ---- who it is

bool CharacterMovement::IsHero() const {
    return _unit && _unit->Faction() == FactionType::Hero;
}
bool CharacterMovement::IsEnemy() const {
    return _unit && _unit->Faction() == FactionType::Enemy;
}
bool CharacterMovement::IsAlive() const {
    // Without a health component a fighter counts as alive, and NormalizedHealth gives him full
    // health.
    return !_health || _health->IsAlive();
}
float CharacterMovement::NormalizedHealth() const {
    return _health ? _health->NormalizedHealth() : 1;
}
bool CharacterMovement::IsImmuneToControlEffects() const {
    return _health && _health->IsDamageImmune();
}
float CharacterMovement::DamageBonus() const {
    return _health ? _health->damageBonus : 0;
}
int CharacterMovement::GetExtraDamage() const {
    return _resizeCharacter ? _resizeCharacter->GetExtraDamage() : 0;
}
bool CharacterMovement::IsGuaranteeingLadderClimb() const {
    return _guaranteeClimbingLadder && _guaranteeClimbingLadder->IsTurnedOn();
}
float CharacterMovement::RunSpeed() const {
    // Exactly half health already means the injured speed, the same limit at which LeaveStun turns
    // to the low health exits.
    return NormalizedHealth() > 0.5f ? _movementSpeed : _movementInjuredSpeed;
}
Vec3 CharacterMovement::Position() const {
    return _rigidbody->Owner().Position() + Up * 0.1f;
}
Vec3 CharacterMovement::GetFollowPosition() const {
    return _rigidbody->Owner().Position() + Up * 0.3f;
}
Joint* CharacterMovement::c_head() const {
    return _head->GetComponent<Joint>();
}

bool CharacterMovement::IsAwareOfTarget() const {
    // A fighter without an aware idle state never counts as aware, whatever his brain has found.
    if (!idleStateAware || !_ai || !_ai->IsEnabled() || !_ai->TargetUnit()) return false;
    Log::Debug("Play idle aware");
    return true;
}

bool CharacterMovement::IgnoresDamageWhenIdle() const {
    const PassiveManager* const passives = PassiveManager::Find();
    // The passive alone is not enough: the hero also needs the idle state that goes with it.
    return IsHero() && idleStateInvulnerable && passives && passives->IgnoreDamageWhenIdle(_playerNumber);
}

void CharacterMovement::CalculateFacingDirection() {
    // Left wins when both are held; with neither, he keeps facing the way he did.
    if (_input->HoldingLeft())
        _facingDirection = -1;
    else if (_input->HoldingRight())
        _facingDirection = 1;
}

void CharacterMovement::ChangeExitStunMoves(const std::vector<State>& newMoves) {
    // Both lists become the same, so health no longer makes a difference to the exit.
    exitStunStates = exitStunStatesLowHealth = newMoves;
}

int CharacterMovement::FloorAt(float height) {
    // Rounds down, not towards 0: if a storey were 3 high, 7.5 would be floor 2 and -0.5 floor -1.
    return FloorToInt(height / FloorHolder::StoreyHeight);
}
float CharacterMovement::HeightAboveFloor() const {
    // Measured from the floor last calculated, so it can be negative or more than a storey until
    // that is brought up to date.
    return _rigidbody->WorldCentreOfMass().y - FloorHolder::StoreyHeight * static_cast<float>(_floor);
}

void CharacterMovement::CalculateFloor() {
    _floor = FloorAt(_rigidbody->WorldCentreOfMass().y);
}
void CharacterMovement::ForceCalculateFloor() {
    // Goes by the position of the object instead of the centre of mass. The next OnFrame goes by
    // the centre of mass again.
    _floor = FloorAt(_rigidbody->Owner().Position().y);
}

}  // namespace game
