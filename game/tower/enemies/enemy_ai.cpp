// Who stands in line or makes room: enemy_ai_crowd.cpp. Who flees was made to, by `Point` in
// game/moves/clips/send_animation_messages_crowd.cpp.
#include "game/tower/enemies/enemy_ai.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/progression/run_events.h"
#include "game/save/data_manager.h"
#include "game/ui/speech/delayed_talking.h"

namespace game {

void EnemyAI::OnCreate() {
    // HasAnyHead asks for the unit, so it has to be known before the scale is chosen.
    _unit = GetComponent<game::Unit>();
    SetRandomScale();
}

bool EnemyAI::HasAnyHead() const {
    return _unit && _unit->Faction() == FactionType::Enemy && !_unit->IsBoss() && !scaleHead.empty();
}

void EnemyAI::SetRandomScale() {
    if (HasAnyHead()) ChooseHead(Random::Range(0, static_cast<int>(scaleHead.size())));
}

void EnemyAI::ChooseHead(int number) {
    if (!HasAnyHead()) return;
    // The number wraps around: with three sizes, 4 picks the one at index 1.
    const float scale = scaleHead[static_cast<size_t>(number) % scaleHead.size()];
    if (_unit->Movement() && _unit->Movement()->Head()) _unit->Movement()->Head()->Owner().SetLocalScale(One * scale);
}

void EnemyAI::OnStart() {
    LookForEnemy();
    // A random start spreads the searches of enemies who appear together over different frames.
    _thinkCounter = ThinkTime * Random::Unit();
    // Has to be found before the first state starts, because UpdatePath does nothing without it.
    seeker = GetComponent<PathSeeker>();
    if (_startOffWorkingAtComputer)
        TransitionToState(std::make_shared<EnemyWorkingState>());
    else
        TransitionToState(std::make_shared<EnemyIdleState>());
}

void EnemyAI::OnFrame() {
    // The pause runs on here even while his fighter does not call RunUpdate.
    if (_pauseTime > 0) _pauseTime -= Time::Delta();
    if (!_unit || !_unit->IsAlive()) return;
    if (UnitManager::HasInstance()) MakeRoom();
    // The counter passes 0 only once, so the sound plays once for each Panic, and not at all if he
    // dies before.
    if (_panicDelay > 0 && (_panicDelay -= Time::Delta()) <= 0) Play(_panicSound);
}

// One who is almost straight above or below does not count. Otherwise tiny shifts in x would make
// him turn to and fro.
static bool IsBeside(const Unit& unit, const Unit& target) {
    const Vec3 way = target.Position() - unit.Position();
    return std::fabs(way.x) > 0.4f && std::fabs(way.y) < 1.5f;
}

void EnemyAI::RunUpdate() {
    // A state that ends itself still finishes its step.
    if (const std::shared_ptr<EnemyAIState> state = _currentState) state->Update(*this);
    _thinkCounter += Time::Delta();
    if (_thinkCounter >= ThinkTime) {
        // Keeps what is left over, so that the searches hold their pace whatever the frame time.
        _thinkCounter -= ThinkTime;
        LookForEnemy();
    }
    // Comes after the search, so a lost target that was replaced at once does not throw him back
    // to idling.
    TransitionToIdleState();
    if (_unit && _targetUnit && _pauseTime <= 0 && _unit->Movement()->IsIdle() && IsBeside(*_unit, *_targetUnit))
        CheckFacingDirection();  // he may have run past him
}

// ---- what it is about

void EnemyAI::TransitionToState(std::shared_ptr<EnemyAIState> newState) {
    // The old state leaves while it is still the current one, and only then does the new one
    // start. The new state must not be null. A state may call this from its own Update or
    // GetInput, since RunUpdate and GetInput hold a copy that keeps it alive until it returns.
    if (_currentState) _currentState->Exit(*this);
    _currentState = std::move(newState);
    _currentState->Start(*this);
}
void EnemyAI::TransitionToAgressiveState() {
    if (_canUseLadders)
        TransitionToState(std::make_shared<EnemySearcherAIState>());
    else
        TransitionToState(std::make_shared<EnemyChargerAIState>());
}
void EnemyAI::TransitionToFleeingState(float time) {
    TransitionToState(std::make_shared<EnemyFleeingAIState>(time));
}
void EnemyAI::TransitionToIdleState() {
    // Without a target every state but idling and working ends here, fleeing included. A worker is
    // left at his work.
    const EnemyAIState* const state = _currentState.get();
    if (_targetUnit || dynamic_cast<const EnemyIdleState*>(state) || dynamic_cast<const EnemyWorkingState*>(state))
        return;
    TransitionToState(std::make_shared<EnemyIdleState>());
}
void EnemyAI::StopFleeingSound() {
    Owner().AddComponent<DelayedTalking>().Setup(0.25f + 0.1f * Random::Unit(), _stopFleeingSound, nullptr);
}

// ---- whom to fight

void EnemyAI::LookForEnemy() {
    const UnitManager* const units = UnitManager::Find();
    // A lock holds only while there is a target. Without one he searches like the others, and a
    // search that finds nobody clears the target.
    if ((_targetUnit && _lockOntoEnemy) || !_unit || !units) return;
    _targetUnit = _canOnlySeeOnSameFloor ? units->FindNearestEnemyUnit(*_unit, 0, _unit->Floor())
                                         : units->FindNearestEnemyUnit(*_unit, 28);
}
void EnemyAI::AssignNewEnemyTarget(Ref<game::Unit> newTarget, float duration) {
    _targetUnit = std::move(newTarget);
    // The next search comes after the given time: a duration of 2 sets the counter to -1.6, which
    // needs 2 seconds to climb to 0.4.
    _thinkCounter = ThinkTime - duration;
}
void EnemyAI::ClearEnemyTarget() {
    _targetUnit = nullptr;
    // Just short of ThinkTime, so the next RunUpdate normally searches anew.
    _thinkCounter = 0.398f;
}
void EnemyAI::ForgetEnemy() {
    _targetUnit = nullptr;
    // Stays set, so later searches, too, look only on his own floor.
    _canOnlySeeOnSameFloor = true;
    TransitionToIdleState();
}
void EnemyAI::PauseInput(float duration) {
    // Holds back the search for as long as the buttons of his state, so he does not change his
    // target during the pause.
    _thinkCounter = ThinkTime - duration;
    _pauseTime = duration;
}
float EnemyAI::GetTargetDistance() const {
    // Stands for out of reach. Units of other factions get it even with a target, so
    // GetOverriddenAttackState does not give them close attacks.
    if (!_unit || _unit->Faction() != FactionType::Enemy || !_targetUnit) return 100000;
    return Distance(_targetUnit->Position(), _unit->Position());
}
bool EnemyAI::IsTargetInAttackRange() const {
    if (!_targetUnit) return false;
    const Vec3 way = _targetUnit->Position() - _unit->Position();
    // The limit on height matters for long ranges. With a range of 5, a target 3 across and 2 up
    // is only about 3.6 away, but 2 exceeds the default 1.66, so he is not in range.
    return Length(way) < _enemyAttackRange && std::fabs(way.y) < _attackSightRangedY + 1;
}
void EnemyAI::CheckFacingDirection() {
    if (_targetUnit && _unit->Movement())
        _unit->Movement()->ForceFacingDirection(SideOf(_targetUnit->Position().x - _unit->Position().x));
}

// ---- the way to him

void EnemyAI::StartUpdatingPath() {
    // Ends an earlier routine, as two of them would ask for paths side by side.
    StopUpdatingPath();
    _pathUpdates = StartRoutine(KeepUpdatingPath());
}
Routine EnemyAI::KeepUpdatingPath() {
    for (;;) {
        UpdatePath();
        co_await Seconds(0.5f);
    }
}
void EnemyAI::UpdatePath() {
    // A search that is still under way is left to finish, and the next round tries again.
    if (!seeker || !seeker->IsDone()) return;
    if (!_targetUnit) LookForEnemy();
    if (!_targetUnit) return;
    seeker->StartPath(_unit->Position(), _targetUnit->Position(),
                      [self = Ref<EnemyAI>(this)](std::shared_ptr<const Path> found) {
                          if (self) self->OnPathComplete(std::move(found));
                      });
}
void EnemyAI::OnPathComplete(std::shared_ptr<const Path> p) {
    // After a failed search he keeps the path that he had.
    if (!p || p->error) return;
    // Point 0 is where he stood when he asked, so he heads for the next one if there is one.
    currentWayPoint = p->points.size() > 1 ? 1 : 0;
    path = std::move(p);
}

// ---- buttons and attacks

// A thing on the floor that he gets over with a jump, also out of the middle of it: neither a wall nor one of his own.
bool EnemyAI::IsHeldUpByThing(float side) const {
    const LayerMask solid = LayerMasks::Default | LayerMasks::Ground;
    const Vec3 ahead = Right * side, middle = _unit->Position() - ahead * 0.4f;  // it may touch him
    constexpr float reach = 1.4f,
                    breadth = 0.2f;  // what stands beside the plane of the fight holds up his arms and legs
    // Something at the height of 1.2 is a wall that no hop gets him over. The cast starts 0.4
    // behind him, so its reach of 1.4 ends 1 ahead of him.
    if (Physics::SphereCast(middle + Up * 1.2f, breadth, ahead, reach, solid)) return false;
    const LayerMask around = solid | LayerMasks::OneWayPlatform;  // the top of a table, too
    return Physics::SphereCast(middle - Up * 0.4f, breadth, ahead, reach, solid) ||
           !Physics::OverlapSphere(_unit->Position() - Up * 0.5f, 0.3f, around).empty();
}

// The buttons are references to the flags that GetInput has cleared, so an early return leaves
// them unpressed. He counts as held up when he has pressed a direction on the ground for half a
// second without getting more than 0.4 away from where the count began.
void EnemyAI::Walk(float direction, const EnemyButtons& buttons) {
    const float x = _unit->Position().x;
    _timeInLine -= Time::Delta();
    if (_timeInLine <= 0 && StandsInLine(direction)) _timeInLine = 0.25f;  // he does not fidget
    if (_timeInLine > 0) return;
    buttons.left = direction < -0.1f && x > _minPositionX;
    buttons.right = direction > 0.1f && x < _maxPositionX;
    // Either letting go or getting on starts the count afresh. That is why one direction is surely
    // pressed by the time the patience runs out below.
    if ((!buttons.left && !buttons.right) || std::fabs(x - _heldUpAt) > 0.4f) {
        _heldUpAt = x;
        _heldUpTime = 0;
    }
    _hopTime -= Time::Delta();
    // Keeps the button down in the air as well, so it has to come before the return for one who
    // does not touch the ground.
    buttons.jump = _hopTime > 0;
    if (!_unit->Movement()->IsTouchingGround()) return;
    _heldUpTime += Time::Delta();
    constexpr float patience = 0.5f;
    if (_heldUpTime < patience) return;
    // Cleared whether or not he hops, so the costly look at his surroundings comes at most every
    // half second.
    _heldUpTime = 0;
    buttons.jump = IsHeldUpByThing(buttons.left ? -1.0f : 1.0f);
    if (buttons.jump) _hopTime = 0.1f;  // a mere tap hardly lifts him
}

void EnemyAI::GetInput(bool& up, bool& down, bool& left, bool& right, bool& primary, bool& melee, bool& jump,
                       bool& facingUp, bool& facingDown) {
    up = down = left = right = primary = melee = jump = facingUp = facingDown = false;
    if (_tryStopWorking) {
        _tryStopWorking = _unit && _unit->IsBusyWorking();
        // Pressed in each frame until the unit is no longer busy. Only then does he lose his
        // chair, and the request ends.
        primary = melee = _tryStopWorking;
        if (!_tryStopWorking && _unit) _unit->Movement()->SetSittingOnChair(nullptr);  // who has one may be anywhere
    }
    // Goes before both the pause and the state, neither of which can stop him.
    if (_justHoldLeft) {
        left = true;
        return;
    }
    if (!_currentState || _pauseTime > 0) return;
    const std::shared_ptr<EnemyAIState> state = _currentState;
    state->GetInput(*this, {up, down, left, right, primary, melee, jump, facingUp, facingDown});
}

static Ref<CharacterMovementState> Next(const EnemyAI::Attacks& attacks, size_t& count) {
    // The count grows without end and the remainder picks the attack, so they take turns. An empty
    // list gives null and leaves the count alone.
    return attacks.empty() ? nullptr : attacks[count++ % attacks.size()];
}

// He runs into this one's arms.
bool EnemyAI::IsTargetCharging() const {
    const CharacterMovement* const target = _targetUnit ? _targetUnit->Movement() : nullptr;
    return target && target->FacingDirection() == SideOf(_unit->Position().x - _targetUnit->Position().x) &&
           std::fabs(target->Torso()->Velocity().x) > 2.5f;
}

// Tries close, defensive and ranged attacks in this order. An empty close list gives null at close
// distance and does not fall through to the others. The flag changes only when there is an attack
// to give, because AttackDelay reads it: by default 5 after a ranged one, else 1.
Ref<CharacterMovementState> EnemyAI::GetOverriddenAttackState() {
    if (GetTargetDistance() <= _enemyCloseAttackRange) {
        if (!_overrideCloseAttackStates.empty()) _lastAttackWasRanged = false;
        return Next(_overrideCloseAttackStates, _attackCloseCount);
    }
    if (!_overrideDefenseAttackStates.empty() && IsTargetCharging()) {
        _lastAttackWasRanged = false;
        return Next(_overrideDefenseAttackStates, _attackDefenseCount);
    }
    if (!_overrideRangedAttackStates.empty()) _lastAttackWasRanged = true;
    return Next(_overrideRangedAttackStates, _attackRangedCount);
}

void EnemyAI::ChangeOverridenAttacks(Attacks closeRangeAttacks, Attacks longRangeAttacks) {
    _overrideCloseAttackStates = std::move(closeRangeAttacks);
    _overrideRangedAttackStates = std::move(longRangeAttacks);
    // The new ranged attacks start with their first. The close count runs on, and the remainder
    // keeps it within the new list.
    _attackRangedCount = 0;
}

// ---- what happens to its fighter

void EnemyAI::Play(const Ref<EffectSoundBank>& sound) const {
    if (_unit) EffectSoundBankExtenstions::Play(sound, _unit->Position());
}
void EnemyAI::Panic() {
    // Between 0.1 and 0.6 seconds, so a group does not cry out with one voice. OnFrame counts it
    // down.
    _panicDelay = 0.1f + 0.5f * Random::Unit();
}
void EnemyAI::Hurt() {
    Play(_hurtSound);
}
void EnemyAI::DeathSound() {
    Play(_deathSound);
}
void EnemyAI::DeathScream() {
    Play(_deathScream);
}
// Counts on each call, so it must be called once for each death. A boss goes into the boss counts
// instead of the enemy counts, but he raises both events. Without a profile there is the sound and
// nothing else.
void EnemyAI::Die() {
    DeathSound();
    DataManager* const profile = DataManager::Find();
    if (!profile || !_unit) return;
    const bool isBoss = _unit->IsBoss();
    if (isBoss)
        profile->SetBossKilled(profile->BossKilled() + 1);
    else
        profile->SetEnemiesKilled(profile->EnemiesKilled() + 1);
    profile->CountMission(isBoss ? Mission::BossesBeaten : Mission::EnemiesBeaten);
    RunEvents::EnemyBeaten.Raise();
    if (isBoss) RunEvents::BossBeaten.Raise();
}

}  // namespace game
