#include "game/character/layer_masks.h"

#include "game/character/unit_manager.h"

namespace game {

// Whoever is not a hero keeps the elevator shut. So when no enemy is left, the hero can strike those who helped him.
static bool IsLastOfHisEnemiesGone(const Unit& hero) {
    const UnitManager* const units = UnitManager::Find();
    return units && units->CountAliveOnFloor(hero.Floor(), FactionType::Enemy) == 0;
}

LayerMask LayerMasks::FoesOf(const Unit& striker) {
    switch (striker.Faction()) {
        case FactionType::Hero:
            return IsLastOfHisEnemiesGone(striker) ? Enemy | Neutral : Enemy;
        case FactionType::Neutral:
            return Enemy;
        default:
            return Player | Neutral;
    }
}

}  // namespace game
