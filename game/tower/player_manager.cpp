#include "game/tower/player_manager.h"

#include "game/character/unit.h"

namespace game {

void PlayerManager::OnStart() {
    for (Unit* const unit : Scenes::FindAll<Unit>())
        if (unit->Faction() == FactionType::Hero) RegisterPlayerUnit(*unit);
}

void PlayerManager::RegisterPlayerUnit(Unit& unit) {
    if (std::find(players.begin(), players.end(), &unit) == players.end()) players.emplace_back(unit);
}

void PlayerManager::RemovePlayer(const Unit& unit) {
    std::erase_if(players, [&](const Ref<Unit>& player) { return !player || player == &unit; });
}

void PlayerManager::SetUpPlayers() {}
void PlayerManager::SetUpPlayersNew() {}
void PlayerManager::SetUpUI() {}
void PlayerManager::AddSecondPlayer() {}
void PlayerManager::SecondPlayerGameModeSelect() {}
void PlayerManager::LoadPlayerNumber() {}
Routine PlayerManager::SpawnPlayer(Ref<FloorHolder>) {
    co_return;
}
void PlayerManager::SetUpRevivedPlayer(Unit&) {}

}  // namespace game
