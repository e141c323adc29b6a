#include "game/tower/enemies/enemy_ai.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/body_forces.h"
#include "game/character/character_movement.h"
#include "game/save/data_manager.h"
#include "game/tower/unit_manager.h"

namespace game {

void EnemyAI::OnCreate() {
    _unit = GetComponent<Unit>();
    _movement = GetComponent<CharacterMovement>();
}

// ---- whom to fight

void EnemyAI::LookForEnemy() {
    if (Time::Now() < _lockedUntil || !_unit || !UnitManager::HasInstance()) return;
    const UnitManager& units = *UnitManager::Instance();
    Unit* const left = units.FindNearestEnemyUnit(*_unit, -1, sightDistance, 3);
    Unit* const right = units.FindNearestEnemyUnit(*_unit, 1, sightDistance, 3);
    const auto away = [&](const Unit* unit) { return unit ? Distance(unit->Position(), _unit->Position()) : Infinity; };
    _target = away(left) < away(right) ? left : right;
}

void EnemyAI::AssignNewEnemyTarget(Ref<Unit> newTarget, float duration) {
    _target = std::move(newTarget);
    _lockedUntil = Time::Now() + duration;
}
void EnemyAI::ClearEnemyTarget() {
    _target = nullptr;
    _lockedUntil = 0;
    _nextLook = Time::Now() + 0.1;
}
void EnemyAI::ForgetEnemy() {
    ClearEnemyTarget();
    _plan = Plan::Wait;
}
void EnemyAI::PauseInput(float duration) {
    _pausedUntil = Time::Now() + duration;
    _nextLook = _pausedUntil;
}

float EnemyAI::GetTargetDistance() const {
    if (!_unit || _unit->Faction() != FactionType::Enemy || !_target) return 100000;
    return Distance(_target->Position(), _unit->Position());
}

void EnemyAI::CheckFacingDirection() {
    if (_target && _movement) _movement->ForceFacingDirection(SideOf(_target->Position().x - _unit->Position().x));
}

// ---- what to do about him

void EnemyAI::RunUpdate() {
    const double now = Time::Now();
    if (now >= _nextLook || (_target && !_target->IsAlive())) {
        LookForEnemy();
        _nextLook = now + 0.4;
    }
    if (now >= _planUntil) ChoosePlan();
}

// How far the two are apart once he has stopped running.
float EnemyAI::DistanceSoon() const {
    const float way = _target->Position().x - _unit->Position().x;
    const float closing = _movement->Torso()->Velocity().x * static_cast<float>(SideOf(way));
    return std::fabs(way) - 0.1f * closing;
}

// On each side of him they stand in a line: only the first is in reach, and they strike one after another.
EnemyAI::Others EnemyAI::LookAtOthers() const {
    Others found;
    const float way = _target->Position().x - _unit->Position().x;
    for (const Ref<Unit>& other : UnitManager::Instance()->allUnits) {
        if (!other || other == _unit || !other->AI() || other->AI()->_target != _target || !other->IsAlive()) continue;
        found.lastBlow = std::max(found.lastBlow, other->AI()->_lastBlow);
        const float otherWay = _target->Position().x - other->Position().x;
        if (SideOf(otherWay) != SideOf(way)) continue;
        // Of two in one place, the one who came first goes first.
        const float nearer = std::fabs(way) - std::fabs(otherWay);
        if (std::fabs(nearer) < 0.1f ? other->Id() < _unit->Id() : nearer > 0) ++found.before;
    }
    return found;
}

void EnemyAI::ChoosePlan() {
    const double now = Time::Now();
    _planUntil = now + 0.15;
    if (!_target || !_target->IsAlive()) {
        _plan = Plan::Wait;
        return;
    }
    const Others others = LookAtOthers();
    const float distance = DistanceSoon();
    _place = attackDistance + placeInLine * static_cast<float>(others.before);
    if (std::exchange(_wasHurt, false)) {
        _plan = Plan::BackOff;
        _planUntil = now + 0.3;
        _nextBlow = std::max(_nextBlow, now + 0.5);
    } else if (distance > _place) {
        _plan = Plan::Approach;
    } else if (distance <= attackDistance && now >= _nextBlow && now - others.lastBlow > 0.4) {
        _plan = Plan::Strike;
        _planUntil = now + 0.12;
        _lastBlow = now;
        _nextBlow = now + attackDelay + attackSpread * Random::Unit();
    } else {
        _plan = distance < _place - 0.3f ? Plan::BackOff : Plan::Wait;
    }
}

void EnemyAI::GetInput(bool& up, bool& down, bool& left, bool& right, bool& primary, bool& melee, bool& jump,
                       bool& facingUp, bool& facingDown) {
    up = down = left = right = primary = melee = jump = facingUp = facingDown = false;
    if (Time::Now() < _pausedUntil || !_target || !_unit || !_unit->IsAlive()) return;
    const bool isRight = _target->Position().x >= _unit->Position().x;
    switch (_plan) {
        case Plan::Wait:
            CheckFacingDirection();
            break;
        case Plan::Approach:
            if (DistanceSoon() > _place) (isRight ? right : left) = true;  // and not into his arms
            break;
        case Plan::BackOff:
            (isRight ? left : right) = true;
            break;
        case Plan::Strike:
            CheckFacingDirection();
            primary = true;
            break;
    }
}

Ref<CharacterMovementState> EnemyAI::GetOverriddenAttackState() {
    return overriddenAttacks.empty() ? nullptr : overriddenAttacks[_nextAttack++ % overriddenAttacks.size()];
}

// ---- what happens to its fighter

void EnemyAI::Panic() {
    PauseInput(0.1f + 0.5f * Random::Unit());
}
void EnemyAI::Hurt() {
    _wasHurt = true;
    if (_movement) EffectSoundBankExtenstions::Play(_hurtSound, _movement->Position());
}
void EnemyAI::DeathSound() {
    if (_movement) EffectSoundBankExtenstions::Play(_deathSound, _movement->Position());
}
void EnemyAI::Die() {
    DeathSound();
    DataManager* const profile = DataManager::instance.Get();
    if (!profile || !_unit) return;
    if (_unit->IsBoss())
        profile->SetBossKilled(profile->BossKilled() + 1);
    else
        profile->SetEnemiesKilled(profile->EnemiesKilled() + 1);
}

}  // namespace game
