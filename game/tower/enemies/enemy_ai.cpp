#include "game/tower/enemies/enemy_ai.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/body_forces.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/save/data_manager.h"

namespace game {

void EnemyAI::OnCreate() {
    _unit = GetComponent<Unit>();
    _movement = GetComponent<CharacterMovement>();
    _nextBlow = Time::Now();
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
    ConsiderSlipping();
    if (now >= _planUntil) ChoosePlan();
}

// How far the two are apart once he has stopped running.
float EnemyAI::DistanceSoon() const {
    const float way = _target->Position().x - _unit->Position().x;
    const float closing = _movement->Torso()->Velocity().x * static_cast<float>(SideOf(way));
    return std::fabs(way) - 0.1f * closing;
}

// Cannot do anything just now.
static bool IsDown(const Unit& unit) {
    const CharacterMovement* const fighter = unit.Movement();
    return fighter && (fighter->IsStunned() || fighter->Torso()->Owner().UpAxis().y < 0.6f);
}

// In the middle of a blow that is not for this one.
bool EnemyAI::IsTargetOpen() const {
    const CharacterMovement* const hero = _target->Movement();
    if (!hero || !hero->GetDamageData()) return false;
    const bool looksAway = hero->FacingDirection() != SideOf(_unit->Position().x - _target->Position().x);
    return looksAway || hero->CurrentMovementStateTimer() > 0.25f;
}

// On each side of him they stand in a line: only the first is in reach, and they strike one after another.
EnemyAI::Others EnemyAI::LookAtOthers() const {
    Others found;
    const float way = _target->Position().x - _unit->Position().x;
    for (const Ref<Unit>& other : UnitManager::Instance()->allUnits) {
        if (!other || other == _unit || !other->AI() || other->AI()->_target != _target || !other->IsAlive()) continue;
        found.lastBlow = std::max(found.lastBlow, other->AI()->_lastBlow);
        const float otherWay = _target->Position().x - other->Position().x;
        if (SideOf(otherWay) != SideOf(way)) {
            ++found.there;
            continue;
        }
        ++found.here;
        if (IsDown(*other)) continue;  // the next one takes his place
        // Of two in one place, the one who came first goes first.
        const float nearer = std::fabs(way) - std::fabs(otherWay);
        if (std::fabs(nearer) < 0.1f ? other->Id() > _unit->Id() : nearer < 0) continue;
        ++found.before;
        found.gap = std::min(found.gap, std::fabs(nearer));
    }
    return found;
}

void EnemyAI::Follow(Plan plan, float seconds) {
    _plan = plan;
    _planUntil = Time::Now() + seconds;
}

// In turn, though sooner while he has his hands full. Nobody is kicked while he lies there.
bool EnemyAI::MayStrike(const Others& others) const {
    const double now = Time::Now();
    return now >= _nextBlow && now - others.lastBlow > (IsTargetOpen() ? 0.5f : 1) * turnGap && !IsDown(*_target);
}

void EnemyAI::Strike(const Ref<CharacterMovementState>& attack) {
    const double now = Time::Now();
    _chosenAttack = attack;
    _lastBlow = now;
    _nextBlow = now + attackDelay + attackSpread * Random::Unit();
    _missedAt = now + 0.9;
    _targetHealth = _target->Health() ? _target->Health()->CurrentHealth() : 0;
    Follow(Plan::Strike, 0.12f);
}

// What only some can: throw themselves at him from afar, or get behind his back.
bool EnemyAI::TryFromAfar(const Others& others, float distance) {
    const double now = Time::Now();
    if (now < _nextFeat || !MayStrike(others)) return false;
    const bool charges = chargeAttack && distance > chargeDistance && distance < chargeDistance + 3;
    const bool slips = slipPast && distance < 1.5f && others.here >= others.there && _target->Movement() &&
                       _target->Movement()->FacingDirection() == SideOf(_unit->Position().x - _target->Position().x);
    if (!charges && !slips) return false;
    _nextFeat = now + slipDelay * (0.75 + 0.5 * Random::Unit());
    Strike(charges ? chargeAttack : slipPast);
    return true;
}

void EnemyAI::ChoosePlan() {
    if (!_target || !_target->IsAlive()) return Follow(Plan::Wait, 0.15f);
    const double now = Time::Now();
    if (std::exchange(_wasHurt, false)) {
        _nextBlow = std::max(_nextBlow, now + 0.5);
        return Follow(Plan::BackOff, 0.3f);
    }
    if (retreat > 0 && _lastBlow > 0 && now - _lastBlow > 0.3 && now - _lastBlow < 0.3 + retreat)
        return Follow(Plan::BackOff, 0.15f);

    const Others others = LookAtOthers();
    const float distance = DistanceSoon();
    if (TryFromAfar(others, distance)) return;

    const bool steps = others.before == 0 && MayStrike(others);
    _place = attackDistance + placeInLine * static_cast<float>(others.before);
    // Who waits for a mistake waits for it just out of reach, though not for ever.
    if (punishes && !IsTargetOpen() && now < _nextBlow + 4) _place = std::max(_place, attackDistance + 0.9f);
    if (IsDown(*_target)) _place = std::max(_place, attackDistance + 0.4f);

    // Who stands at his place stays there while the hero only shifts his weight.
    const float slack = steps || _plan == Plan::Approach ? 0 : 0.45f;
    if (steps && distance <= attackDistance)
        Strike(nullptr);
    else if (distance > _place + slack)
        Follow(others.gap > 0.6f ? Plan::Approach : Plan::Wait, 0.15f);  // nobody runs inside another one
    else
        Follow(distance < _place - 0.45f ? Plan::BackOff : Plan::Wait, 0.15f);
}

void EnemyAI::GetInput(bool& up, bool& down, bool& left, bool& right, bool& primary, bool& melee, bool& jump,
                       bool& facingUp, bool& facingDown) {
    const bool walked = left || right;
    up = down = left = right = primary = melee = jump = facingUp = facingDown = false;
    if (Time::Now() < _pausedUntil || !_unit || !_unit->IsAlive()) return;
    if (!_target) {
        jump = up = HasWon() && std::fmod(Time::Now() + 0.37 * static_cast<double>(_unit->Id()), 1.1) < 0.1;
        return;
    }
    const bool isRight = _target->Position().x >= _unit->Position().x;
    switch (_plan) {
        case Plan::Wait:
            CheckFacingDirection();
            break;
        case Plan::Approach:
            if (DistanceSoon() > _place + (walked ? 0 : 0.35f))
                (isRight ? right : left) = true;  // and not into his arms
            break;
        case Plan::BackOff:
            if (_movement->IsNearWall(isRight ? -Right : Right, 0, 0.4f)) return CheckFacingDirection();
            (isRight ? left : right) = true;
            break;
        case Plan::Strike:
            CheckFacingDirection();
            primary = true;
            break;
    }
}

// The hero lies there, and they jump for joy.
bool EnemyAI::HasWon() const {
    const Unit* const hero = UnitManager::FindHero();
    return hero && !hero->IsAlive() && _unit->IsHostileTo(*hero);
}

Ref<CharacterMovementState> EnemyAI::GetOverriddenAttackState() {
    if (_chosenAttack) return std::exchange(_chosenAttack, nullptr);
    return overriddenAttacks.empty() ? nullptr : overriddenAttacks[_nextAttack++ % overriddenAttacks.size()];
}

// Who swings at the air with all his might may follow his fist to the floor.
void EnemyAI::ConsiderSlipping() {
    if (_missedAt < 0 || Time::Now() < _missedAt) return;
    _missedAt = -1;
    const bool hasHit = !_target || !_target->Health() || _target->Health()->CurrentHealth() < _targetHealth;
    if (!hasHit && clumsiness > 0 && Random::Unit() < clumsiness) _movement->ClumsyMissedEnemyAttack(/*now*/ true);
}

// ---- what happens to its fighter

void EnemyAI::Panic() {
    PauseInput(0.1f + 0.5f * Random::Unit());
}
void EnemyAI::Hurt() {
    _wasHurt = true;
    _missedAt = -1;
    if (_movement) EffectSoundBankExtenstions::Play(_hurtSound, _movement->Position());
}
void EnemyAI::DeathSound() {
    if (_movement) EffectSoundBankExtenstions::Play(_deathSound, _movement->Position());
}
void EnemyAI::Die() {
    DeathSound();
    if (UnitManager::HasInstance()) {
        const std::vector<Ref<Unit>> units = UnitManager::Instance()->allUnits;  // a fright may end in another death
        for (const Ref<Unit>& other : units)
            if (other && other != _unit && other->AI() && other->IsAlive()) other->AI()->SeeFall(*this);
    }
    DataManager* const profile = DataManager::instance.Get();
    if (!profile || !_unit) return;
    if (_unit->IsBoss())
        profile->SetBossKilled(profile->BossKilled() + 1);
    else
        profile->SetEnemiesKilled(profile->EnemiesKilled() + 1);
}

// A colleague is down: that gives whoever stood beside him something to think about. Without the boss they lose their
// heads for a moment.
void EnemyAI::SeeFall(const EnemyAI& fallen) {
    if (!_unit || _unit->IsBoss() || !fallen._unit) return;
    if (fallen._unit->IsBoss()) return _movement->StartPanicking(/*forced*/ false, 1.2f);
    if (Distance(fallen._unit->Position(), _unit->Position()) > 4) return;
    const double now = Time::Now();
    _nextBlow = std::max(_nextBlow, now + 0.3 + 0.5 * Random::Unit());
    if (_plan != Plan::Strike) Follow(Plan::BackOff, 0.35f);
}

}  // namespace game
