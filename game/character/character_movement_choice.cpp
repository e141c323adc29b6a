// What a fighter does by itself, and its feeling for ground, walls and ladders.
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"
#include "game/character/posture/hold_upright.h"
#include "game/character/posture/maintain_height.h"
#include "game/character/unit.h"
#include "game/combat/health.h"
#include "game/moves/character_movement_state.h"
#include "game/progression/passive_manager.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/props/ladder.h"

namespace game {

// ---- the choice; it never replaces a state that does not allow it

void CharacterMovement::CalculateState() {
    // A dead fighter gets his death state only once nothing else plays. The supports that hold him
    // up are then switched off and the torso loses its constraints, so the body can fall. While a
    // state still plays, nothing is chosen for him.
    if (!IsAlive()) {
        if (_currentMovementState) return;
        PlayMovementState(deathState, false);
        if (_maintainHeight) _maintainHeight->SetEnabled(false);
        if (_holdUpright) _holdUpright->SetEnabled(false);
        SetTorsoConstraints(Freeze::None);
        _physics->SetFacingForceM(0);
        return;
    }
    // The feet are still close to the ground: the choice would stand the fighter up and have him jump a second time.
    if (_currentMovementState && Time::Now() - _lastJumpTime < 0.1) return;
    // Ladders come before the tests for air and ground, since a climb may begin from either. One
    // who walks into the depth uses up and down for walking, so he is left out.
    if (!_moveOnXZPlane && TryClimbLadder()) return;
    // Who wants up sees no platforms, so that he rises through them. But he may still hold the key when he stands on
    // one.
    const bool isFalling = IsJumping() && _currentMovementStateTimer < 0.1f;
    // While up is held, GroundMask leaves platforms out and IsInAir would report air under a
    // fighter who stands on one. This cast asks for that layer alone, with the same reach as
    // IsInAir(0.7). The small vertical speed keeps out whoever is merely passing through.
    const bool standsOnPlatform = _input->HoldingUp() && !isFalling && !IsJumpingUp() &&
                                  std::fabs(_rigidbody->Velocity().y) < 1.5f &&
                                  Physics::SphereCast(_rigidbody->WorldCentreOfMass() + Up * 0.2f, 0.2f, -Up,
                                                      _extraHeight + 0.9f, LayerMasks::OneWayPlatform);
    // A fast riser counts as in the air sooner than others. With ground found at 1.1, one rising
    // at 6 is in the air, while one rising at 2 is not yet.
    if (!standsOnPlatform && ((HasUpwardVelocity(5) && IsInAir(1.0f)) || IsInAir(1.2f))) {
        ChooseInAir();
        _timeInAir += Time::Delta();
        return;
    }
    // Whose stiff legs carry him stands a little higher, and would never walk again.
    const bool standsStiffly = IsIdle() && IsTouchingGround();
    // The 1.2 test above has already failed here, so a fall faster than 10 means the ground is
    // close, and the landing is chosen before the impact takes the speed away. One who plays
    // nothing must get some state, whatever his height.
    const bool isGrounded =
        standsOnPlatform || !IsInAir(0.7f) || standsStiffly || _rigidbody->Velocity().y < -10 || !_currentMovementState;
    if (!isGrounded) return;  // between these heights everything stays as it is

    const bool isMoving = _input->HoldingLeft() || _input->HoldingRight() ||
                          (_moveOnXZPlane && (_input->HoldingUp() || _input->HoldingDown()));
    // A null choice leaves the present state alone.
    if (const State chosen = isMoving ? ChooseRun() : ChooseStand()) PlayMovementState(chosen, false);
    // Cleared only after the choice, because ChooseRun and ChooseStand read it to judge the fall.
    // The return between the heights above keeps it, so a long fall still counts when it reaches
    // the ground.
    _timeInAir = 0;
}

// Up searches above the torso, down searches below. A fast rise blocks the upward search, so that
// a jump carries past the rungs instead of ending on them at once.
bool CharacterMovement::TryClimbLadder() {
    // Who has just left a ladder and plays nothing yet does not grab it again.
    if (_input->HoldingUp() && _currentMovementState && !HasUpwardVelocity(0.6f * RunSpeed())) {
        // The point lies along the torso's own up axis, so it follows his lean; only its depth is
        // fixed.
        Vec3 above = _rigidbody->Owner().ToWorld(Up);
        above.z = 0.6f;
        if (TryClimbLadderAt(above, 0.2f)) return true;
    }
    // On solid floor down does not reach for a ladder. Holding it also takes platforms out of
    // GroundMask, so one who stands on a platform over a ladder passes this test and can climb
    // down through it.
    if (_input->HoldingDown() && IsInAir(1.5f)) {
        Vec3 below = _rigidbody->WorldCentreOfMass() - Up * 1.4f;
        below.z = 0.6f;
        if (IsOverLadder(-0.4f) && TryClimbLadderAt(below, 0.3f)) return true;
    }
    return false;
}

bool CharacterMovement::TryClimbLadderAt(Vec3 point, float radius) {
    const Found<Collider*> rungs = Physics::OverlapSphere(point, radius, LayerMasks::Ladder, Triggers::Include);
    Ladder* const ladder = rungs.empty() ? nullptr : rungs[0]->GetComponentInParents<Ladder>();
    if (!ladder || !climbLadderState || IsClimbingLadder()) return false;
    // The ladder goes to the copy that now plays, never to the shared asset, and only if the play
    // succeeded. The result is true even when it was refused, which ends the choice for this call.
    if (PlayMovementState(climbLadderState, false)) _currentMovementState->SetLadder(*this, *ladder);
    return true;
}

void CharacterMovement::ChooseInAir() {
    const Vec3 v = _rigidbody->Velocity();
    const float pace = 0.3f * _movementSpeed;
    // Forward needs both the key and real speed the same way: at a movement speed of 10, more than
    // 3.
    const bool isForward = (_input->HoldingRight() && v.x > pace) || (_input->HoldingLeft() && v.x < -pace);
    if (IsHero() && !_rigidbody->UseGravity())
        PlayMovementState(airSwimmingState, false);
    else if (v.y > 0.5f)
        PlayMovementState(jumpUpState, false);
    else if (jumpDownState)
        PlayMovementState(jumpDownForwardState && isForward ? jumpDownForwardState : jumpDownState, false);
}

CharacterMovement::State CharacterMovement::ChooseRun() const {
    // The roll needs the speed of the fall as well as its length, so it works only while the body
    // has not yet been stopped by the ground.
    if (_timeInAir > 0.3f && _rigidbody->Velocity().y < -20 && rollForwardState) return rollForwardState;
    if (Plays(rollForwardState)) return nullptr;  // and rolls on
    const int torsoSide = SideOf(_rigidbody->Owner().ForwardAxis().x);
    // The facing can change before the body has followed; until the torso points the same way, the
    // turn goes before any run.
    if (turnAroundState && _facingDirection != torsoSide) return turnAroundState;
    // The order decides: at half health or less this run goes before the stunned, depth and ninja
    // choices.
    if (runInjuredState && NormalizedHealth() <= 0.5f) return runInjuredState;
    if (IsStunned()) return idleStateStunned;
    if (_moveOnXZPlane) return runInXZDepthState;
    const PassiveManager* const passives = PassiveManager::Find();
    if (IsHero() && runNinjaState && passives && passives->HasNinjaRun(_playerNumber)) return runNinjaState;
    return runState;
}

CharacterMovement::State CharacterMovement::ChooseStand() {
    // Because the caller then clears the air time, one fall arms this only once. Landing with a
    // direction held goes through ChooseRun and does not arm it.
    if (_timeInAir > 0.5f) _landImpactTime = 0.33f;
    if (_landImpactTime > 0) {
        const PassiveManager* const passives = PassiveManager::Find();
        // The less clumsy slip too, but not again until their delay has passed since the last
        // time.
        const bool isClumsy = !IsHero() && passives && passives->EnemiesAreClumsy() &&
                              (!_lessClumsy || Time::Now() - _lastClumsyTime > _lessClumsyDelay);
        if (!isClumsy) return landState;
        _lastClumsyTime = Time::Now();
        ClumsyMissedEnemyAttack(/*forcePlayNow*/ true);
        // The slip has already been forced in; a state returned here would compete with it.
        return nullptr;
    }
    if (Plays(turnAroundState)) return turnAroundState;
    return IsStunned() ? idleStateStunned : ChooseIdle();
}

CharacterMovement::State CharacterMovement::ChooseIdle() const {
    if (_input->HoldingDown() && duckingState) return duckingState;
    if (IgnoresDamageWhenIdle()) return idleStateInvulnerable;
    // The limit is lower than for the injured run: at 45 of 100 health he runs injured but still
    // stands normally.
    if (idleInjuredState && NormalizedHealth() < 0.41f) return idleInjuredState;
    return IsAwareOfTarget() ? idleStateAware : idleState;
}

void CharacterMovement::ClumsyMissedEnemyAttack(bool forcePlayNow) {
    const float lean = _head->Owner().Position().x - _rigidbody->Owner().Position().x;
    // The head's offset from the torso tells the lean. Facing left with the head 0.3 to the left
    // gives -1 on both sides, a slip forwards. Without a forward slip the backward one serves, and
    // without either nothing happens.
    const bool leansForward = SideOf(lean) == _facingDirection;
    const State& slip = leansForward && slipForwardsState ? slipForwardsState : slipBackwardsState;
    if (!slip) return;
    if (forcePlayNow)
        PlayMovementState(slip, /*forceInterrupt*/ true);
    else
        _nextQueuedState = slip;
    HeadBecomeFragile();
}

// Only heroes may stand on others. Whoever else came down on somebody finds no ground there, and would hang in the air
// over his head for good. So would a hero beside an edge, until a key is pressed.
void CharacterMovement::SlipOffOthers(float seconds) {
    const Vec3 centre = _rigidbody->WorldCentreOfMass(), v = _rigidbody->Velocity();
    // Gravity pulls, yet he hardly moves and his own ground mask finds nothing below: something
    // outside that mask carries him.
    const bool isHeld =
        _rigidbody->UseGravity() && std::fabs(v.y) < 1 && HeightAboveFloor() > 1 + _extraHeight && IsInAir(0.8f);
    const bool hangs = isHeld && (!IsHero() || IsJumping());
    // Any step in which he does not hang starts the count again.
    _timeOnOthers = hangs ? _timeOnOthers + seconds : 0;
    if (_timeOnOthers < (IsHero() ? 0.2f : 0.1f)) return;  // he also stops in the air at the top of a jump
    if (IsHero()) {
        // He is pushed only when exactly one side is open, and towards it. The push scales with
        // the step: 20 per second gives 0.4 in a step of 0.02.
        const bool isFreeLeft = IsInAir(1.2f, -0.5f), isFreeRight = IsInAir(1.2f, 0.5f);
        if (isFreeLeft != isFreeRight) AddVelocityToAllBodies({(isFreeRight ? 20 : -20) * seconds, 0, 0});
        return;
    }
    for (Collider* const collider :
         Physics::OverlapSphere(centre - Up * 0.6f, 0.6f, LayerMasks::Player | LayerMasks::Enemy)) {
        const CharacterMovement* const other = collider->GetComponentInParents<CharacterMovement>();
        // The sphere can also find his own body parts.
        if (!other || other == this) continue;
        const float off = centre.x - other->_rigidbody->WorldCentreOfMass().x;
        // Well off centre he is pushed away from the other. Near the centre his own motion
        // decides, so he is not turned back: 0.1 to the left but moving right at 2, he goes right.
        const float way = std::fabs(off) > 0.3f || std::fabs(v.x) < 0.5f ? off : v.x;
        AddVelocityToAllBodies({60 * seconds * static_cast<float>(SideOf(way)), 0, 0});
        // One push per step; several colliders of the same body would otherwise multiply it.
        return;
    }
}

// ---- ground, walls, ladders

LayerMask CharacterMovement::GroundMask() const {
    // IsInAir and GetHeightOffGround both use this mask, so their answers change with the keys
    // held.
    LayerMask mask = LayerMasks::Ground | LayerMasks::Default;
    if (IsHero()) mask = mask | LayerMasks::Enemy;  // a hero may stand on enemies
    // Who holds one of these wants to drop or rise through.
    if (!_input->HoldingDown() && !_input->HoldingJump() && !_input->HoldingUp())
        mask = mask | LayerMasks::OneWayPlatform;
    return mask;
}

bool CharacterMovement::IsInAir(float torsoHeightFromGround, float xOffset) const {
    // The start is raised by 0.2 and the cast lengthened by as much, so the height still counts
    // from the centre of mass. With the sphere's radius, a height of 0.7 finds ground down to 0.9
    // below it.
    const Vec3 from = _rigidbody->WorldCentreOfMass() + Vec3(xOffset, 0.2f, 0);
    return !Physics::SphereCast(from, 0.2f, -Up, _extraHeight + torsoHeightFromGround + 0.2f, GroundMask());
}

bool CharacterMovement::IsTouchingGround() const {
    const Vec3 from = _rigidbody->WorldCentreOfMass();
    const float distance = _extraHeight + 0.7f;
    // Unlike GroundMask this ignores the keys and never counts enemies as ground.
    const LayerMask ground = LayerMasks::Ground | LayerMasks::OneWayPlatform | LayerMasks::Default;
    // The thin cast finds ground right below, even where the wide sphere would already touch it at
    // the start. The wide one finds edges beside him and reaches lower.
    return Physics::SphereCast(from, 0.01f, -Up, distance, ground) ||
           Physics::SphereCast(from, 0.5f, -Up, distance, ground);
}

float CharacterMovement::GetHeightOffGround(float xOffset) const {
    const Vec3 centre = _rigidbody->WorldCentreOfMass();
    // The cast runs at depth 0, whatever the fighter's own depth.
    const RayHit hit = Physics::SphereCast({centre.x + xOffset, centre.y + 0.2f, 0}, 0.6f, -Up, 100, GroundMask());
    // With nothing below, the large number lets callers compare it as a great height.
    return hit ? hit.distance : 10000;
}

bool CharacterMovement::IsNearWall(Vec3 direction, float verticalOffset, float distance) const {
    // From a little behind him: the sphere is wider than his hips, and a cast does not see what it touches at its
    // start.
    const Vec3 way = Normalized(direction);
    const Vec3 from = _rigidbody->WorldCentreOfMass() + Up * verticalOffset - way * 0.2f;
    return static_cast<bool>(Physics::SphereCast(from, 0.2f, way, distance + 0.2f, LayerMasks::Ground));
}

bool CharacterMovement::IsOverLadder(float yOffset) {
    const Found<Collider*> found = Physics::OverlapSphere(_rigidbody->WorldCentreOfMass() + Up * yOffset, 0.2f,
                                                          LayerMasks::Ladder, Triggers::Include);
    // When none is found, the ladder remembered earlier stays.
    if (!found.empty()) _currentLadderCollider = found[0];
    return !found.empty();
}

static bool IsLadderAt(Vec3 point) {
    return !Physics::OverlapSphere(point, 0.2f, LayerMasks::Ladder, Triggers::Include).empty();
}
bool CharacterMovement::NoLadderBelow() const {
    return !IsLadderAt(_rigidbody->WorldCentreOfMass() - Up * 1.2f);
}
bool CharacterMovement::NoLadderAbove() const {
    return !IsLadderAt(_rigidbody->WorldCentreOfMass() + Up * 1.3f);
}

bool CharacterMovement::HasHandNearGround() const {
    const auto isNear = [](const Ref<SceneObject>& fist) {
        // A fighter without this fist simply has no hand near. Platforms do not count.
        return fist && Physics::SphereCast(fist->Position(), 0.14f, -Up, 0.2f, LayerMasks::Ground);
    };
    return isNear(_leftFistEnd) || isNear(_rightFistEnd);
}

bool CharacterMovement::AreHandsTouchingGround() const {
    const auto touches = [](const Ref<SceneObject>& fist) {
        // An overlap also sees ground the fist already touches, which a cast would miss at its
        // start.
        return fist && !Physics::OverlapSphere(fist->Position(), 0.3f, LayerMasks::Ground).empty();
    };
    return touches(_leftFistEnd) || touches(_rightFistEnd);
}

bool CharacterMovement::HasUpwardVelocity(float amount) const {
    return _rigidbody->Velocity().y >= amount;
}

// ---- which kind of state plays

bool CharacterMovement::IsRunning() const {
    return Plays(runState) || Plays(runInjuredState) || Plays(runNinjaState) || Plays(runInXZDepthState);
}
bool CharacterMovement::IsJumping() const {
    // Falling counts as jumping here, also after walking off an edge; IsJumpingUp tells the rise
    // apart.
    return Plays(jumpUpState) || Plays(jumpDownState) || Plays(jumpDownForwardState);
}
bool CharacterMovement::IsJumpingUp() const {
    return Plays(jumpUpState);
}
bool CharacterMovement::IsIdle() const {
    // Ducking and standing stunned count as idle too, which matters to the stiff-legs test in
    // CalculateState.
    return Plays(idleState) || Plays(idleStateAware) || Plays(duckingState) || Plays(idleStateStunned) ||
           Plays(idleInjuredState) || Plays(idleStateInvulnerable);
}
bool CharacterMovement::IsClimbingLadder() const {
    return Plays(climbLadderState);
}
bool CharacterMovement::IsAirSwimming() const {
    return Plays(airSwimmingState);
}
bool CharacterMovement::IsBusyWorking() const {
    return _currentMovementState && _currentMovementStateTimer > 0.4f && _currentMovementState->IsWorking();
}

}  // namespace game
