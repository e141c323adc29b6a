// How those who fight the same one keep apart.
#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "game/character/character_movement.h"
#include "game/character/forces/body_forces.h"
#include "game/character/unit_manager.h"
#include "game/tower/enemies/enemy_ai.h"

namespace game {

// From his middle to his edge: the belly and an arm.
static float Breadth(const Unit& unit) {
    const RigidBody& belly = *unit.Movement()->Spine1();
    const auto* const shape = belly.GetComponent<CapsuleCollider>();
    constexpr float arm = 0.165f;
    return (arm + (shape ? shape->Radius() : 0)) * belly.Owner().LossyScale().x;
}

static bool IsSameHeightAndDepth(Vec3 off) {
    return std::fabs(off.y) < 1 && std::fabs(off.z) < 0.5f;
}

// +1 or -1 in the middle of somebody else, less towards his edge, 0 beside him.
static float Overlap(const Unit& unit, const Unit& other, float side) {
    const Vec3 off = unit.Position() - other.Position();
    if (std::fabs(off.x) > 2 || !IsSameHeightAndDepth(off)) return 0;
    const float room = Breadth(unit) + Breadth(other);
    if (std::fabs(off.x) >= room) return 0;
    return (off.x == 0 ? side : static_cast<float>(SideOf(off.x))) * (1 - std::fabs(off.x) / room);
}

static bool IsColleague(const Unit& unit, const Ref<Unit>& other) {
    return other && other.Get() != &unit && other->Faction() == unit.Faction() && other->IsAlive() && other->Movement();
}

// Enemies pass through one another, or they would never all get out of an elevator. But who stands within another one
// makes room, also while he strikes or reels, so that both can be seen; not by treading on whom they fight.
void EnemyAI::MakeRoom() const {
    const game::Unit& unit = *_unit;
    const game::Unit* const target = _targetUnit.Get();
    CharacterMovement& body = *unit.Movement();
    if (body.IsClimbingLadder() || body.IsBusyWorking() || body.Torso()->Owner().UpAxis().y < 0.7f) return;
    float push = 0, side = -1;  // of two in the very same place the earlier one goes left
    for (const Ref<game::Unit>& other : UnitManager::Instance()->allUnits) {
        if (other.Get() == &unit) side = 1;
        if (IsColleague(unit, other)) push += Overlap(unit, *other, side);
    }
    const Vec3 way = target ? target->Position() - unit.Position() : Zero;
    const bool treadsOnHim = push * way.x > 0 && std::fabs(way.x) < 0.6f && std::fabs(way.y) < 1;
    if (treadsOnHim) push = 0;
    if (target && target->IsAlive()) push += 2 * Overlap(unit, *target, side);
    const float speed = body.Torso()->Velocity().x;
    const bool isTroddenOn = target && Overlap(unit, *target, side) != 0;
    const float fastest = body.IsIdle() && !isTroddenOn ? 0.8f : 1.6f;  // standing he would skate
    const bool isOnHisWay = push * speed > 0 && std::fabs(speed) > fastest;
    const bool runsThrough = push * speed < 0 && body.IsRunning();  // held back he would be in there for longer
    if (push == 0 || isOnHisWay || runsThrough || !body.IsTouchingGround()) return;
    constexpr float acceleration = 120;
    body.AddVelocityToAllBodies(Right * (acceleration * Clamp(push, -1.0f, 1.0f) * Time::Delta()));
}

// Who comes up behind another who is nearer to him stops there, not within him, until the one in front has moved on.
// Who can reach nobody from there keeps a little more away. On the way to another storey nobody waits: the one in front
// may never climb the ladder.
bool EnemyAI::StandsInLine(float side) const {
    if (!_targetUnit) return false;
    const Vec3 way = _targetUnit->Position() - _unit->Position();
    const float distance = std::fabs(way.x);
    if (distance > 3 || std::fabs(way.y) > 2.5f) return false;
    const float room = distance < 1.5f * _enemyAttackRange ? 0.9f : 1.3f;
    const auto& units = UnitManager::Instance()->allUnits;
    return std::any_of(units.begin(), units.end(), [&](const Ref<game::Unit>& other) {
        if (!IsColleague(*_unit, other) || !other->AI() || other->AI()->_targetUnit != _targetUnit) return false;
        const Vec3 off = other->Position() - _unit->Position();
        const float ahead = side * off.x, left = side * (_targetUnit->Position().x - other->Position().x);
        return ahead > 0 && left > 0 && IsSameHeightAndDepth(off) && ahead < room * (Breadth(*_unit) + Breadth(*other));
    });
}

}  // namespace game
