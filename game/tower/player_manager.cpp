#include "game/tower/player_manager.h"

#include "game/character/unit.h"

namespace game {

void PlayerManager::OnStart() {
    for (Unit* const unit : Scenes::FindAll<Unit>())
        if (unit->Faction() == FactionType::Hero) players.emplace_back(unit);
}

void PlayerManager::RemovePlayer(const Unit& unit) {
    std::erase_if(players, [&](const Ref<Unit>& player) { return !player || player == &unit; });
}

}  // namespace game
