/*
 * Deals its damage in one sweep at the start, to units of other factions within range, and then
 * only waits for its life to run out before destroying its object. Setup has to come before
 * OnStart, which reads the faction and the unit it stores.
 */
#include "game/combat/special/damage_slash.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/character/unit.h"
#include "game/combat/damage.h"
#include "game/combat/health.h"

namespace game {

void DamageSlash::Setup(Unit& unit) {
    _unit = unit;
    _faction = unit.Faction();
}

void DamageSlash::OnStart() {
    const Vec3 here = Owner().Position();
    std::vector<Health*> hurt;
    for (Collider* const collider : Physics::OverlapSphere(
             here, _range, LayerMasks::Player | LayerMasks::Enemy | LayerMasks::CollideWithOneWayPlatform)) {
        Health* const health = collider->GetComponentInParents<Health>();
        // A fighter is found once for each collider in the sphere; the list lets him be hurt only
        // once.
        if (!health || !health->Unit() || health->Unit()->Faction() == _faction ||
            std::find(hurt.begin(), hurt.end(), health) != hurt.end())
            continue;
        hurt.push_back(health);
        // The object's x scale gives the knock its side and strength: a slash mirrored to -1 with
        // a force of 5 pushes by -5 along Right.
        Damage damage(_unit, _damage, DamageType::Melee, nullptr, here, Right * (Owner().LocalScale().x * _knockForce),
                      nullptr, _explosionForce, nullptr);
        health->TakeDamage(damage);
        if (_unit && _unit->Movement()) _unit->Movement()->HasDealtDamageTo(health);
    }
}

void DamageSlash::OnFrame() {
    _life -= Time::Delta();
    if (_life <= 0) Destroy(&Owner());
}

}  // namespace game
