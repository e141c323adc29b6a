// Whom the special moves reach, in the order in which they came to the tower.
#pragma once

#include "engine/physics/collider.h"
#include "game/character/body_forces.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"

namespace game::UnitsAround {

inline UnitManager::Units InDirection(const Unit& from, int direction) {
    UnitManager::Units found = UnitManager::Instance()->GetAllEnemiesOnFloor(&from, /*includeDead*/ false);
    std::erase_if(found, [&](const Unit* unit) { return SideOf(unit->Position().x - from.Position().x) != direction; });
    return found;
}

// Of any side, the dead as well.
inline UnitManager::Units AllOthersOnFloor(const Unit& from) {
    UnitManager::Units found;
    for (const Ref<Unit>& unit : UnitManager::Instance()->allUnits)
        if (unit && unit != &from && unit->Floor() == from.Floor()) found.push_back(unit.Get());
    return found;
}

// Of another side, each once, the dead as well.
inline std::vector<Ref<Health>> HostileIn(const Found<Collider*>& colliders, const Unit& from) {
    std::vector<Ref<Health>> found;
    for (const Collider* const collider : colliders) {
        Health* const health = collider->GetComponentInParents<Health>();
        if (health && health->Unit() && health->Unit()->Faction() != from.Faction() &&
            health->Unit()->Floor() == from.Floor() && std::find(found.begin(), found.end(), health) == found.end())
            found.emplace_back(health);
    }
    return found;
}

}  // namespace game::UnitsAround
