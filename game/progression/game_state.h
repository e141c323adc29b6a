// What a run carries from one scene to the next: in memory only, never saved.
#pragma once

#include "game/meta/archetypes/office_architype.h"
#include "game/save/data_manager.h"

namespace game {

struct GameStatePlayerData {
    std::vector<Ref<CharacterMovementState>> movesList;
    std::vector<int> movesAmmoList;  // of each move
    std::vector<Ref<PassiveCards>> passivesList;
    float heroHealth = 12, heroMaxHealth = 12;
    Ref<OfficeArchitype> architype;
    int comboCount = 0;  // where in his moves the hero is

    void AddMove(CharacterMovementState& move) {
        movesList.emplace_back(move);
        movesAmmoList.push_back(move.maxAmmo);
    }
    void Become(OfficeArchitype& worker);  // with his moves, passives and health
};

struct GameState {
    bool isCustomGame = false;
    std::vector<GameStatePlayerData> playerList = std::vector<GameStatePlayerData>(1);  // by player number
    int promotionLevel = 0, promotionDoorLevel = 0;
    int xpPoints = 0, maxXPPoints = DataManager::FirstMaxXpPoint;

    int NumPlayers() const { return static_cast<int>(playerList.size()); }
    GameStatePlayerData* Player(int number) {  // none for a player who doesn't take part
        return number >= 0 && number < NumPlayers() ? &playerList[static_cast<size_t>(number)] : nullptr;
    }
};

}  // namespace game
