// Keeps the state of the run while scenes come and go. Nothing of that is ever stored; but what the run earns for the
// profile is saved with every wave, so that a dead battery costs one wave, not the evening.
#pragma once

#include <array>

#include "game/foundation/singleton_behaviour.h"
#include "game/save/data_manager.h"

namespace game {

struct GameStatePlayerData {
    int comboCount = 0;  // where in the move list the last level ended
};

struct GameState {
    std::array<GameStatePlayerData, 2> playerList;
    GameStatePlayerData& Player(int number) { return playerList[number == 1 ? 1 : 0]; }
};

class GameProgressManager : public SingletonBehaviour<GameProgressManager> {
    DESIGNED(GameProgressManager, currentScence)
public:
    CurrentScence currentScence = CurrentScence::GamePlay;  // the kind of scene that it stands in
    inline static PerProgram<GameState> gameState;

    void OnCreate() override;
    void OnFrame() override;

private:
    int _savedWave = 0;
};

}  // namespace game
