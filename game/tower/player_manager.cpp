#include "game/tower/player_manager.h"

#include "game/character/character_movement.h"
#include "game/character/player_input.h"
#include "game/character/unit.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/passive_manager.h"
#include "game/save/data_manager.h"

namespace game {

void PlayerManager::OnStart() {
    for (Unit* const unit : Scenes::FindAll<Unit>())
        if (unit->Faction() == FactionType::Hero) RegisterPlayerUnit(*unit);
    if (DataManager::instance && DataManager::instance->currentScence == CurrentScence::GamePlay) SetUpPlayers();
}

void PlayerManager::RegisterPlayerUnit(Unit& unit) {
    if (std::find(players.begin(), players.end(), &unit) == players.end()) players.emplace_back(unit);
}

void PlayerManager::RemovePlayer(const Unit& unit) {
    std::erase_if(players, [&](const Ref<Unit>& player) { return !player || player == &unit; });
}

void PlayerManager::SetUpPlayers() {
    totalPlayers = std::max(1, static_cast<int>(players.size()));
    if (!MoveManager::HasInstance()) return;
    for (const Ref<Unit>& unit : players) {
        const int player = unit->PlayerInput() ? unit->PlayerInput()->_playerNumber : 0;
        const Ref<MoveListObject> list = MoveManager::Instance()->GetMoveListAndAssignHero(*unit, player);
        if (list->MovesCount() > 0)  // else he keeps what he brought along
            unit->Movement()->AssignMoveList(list);
        if (PassiveManager::HasInstance()) PassiveManager::Instance()->AddPassiveDictionary(player);
        if (!MoveUIManager::HasInstance()) continue;
        MoveUIManager::Instance()->AddMoveUIDictionary(player);
        MoveUIManager::Instance()->AddMovesLists(MoveManager::Instance()->moveLists, player);
    }
}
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
