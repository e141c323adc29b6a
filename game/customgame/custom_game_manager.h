// Plays a game that a player made. It exists only while one is played, so Find() mostly finds none.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/save/custom_game_data.h"

namespace game {

class CustomGameManager : public SingletonBehaviour<CustomGameManager> {
    DESIGNED(CustomGameManager)
public:
    CustomGameData loadedGame;

    const CustomGameData& LoadedGame() const { return loadedGame; }
    bool IsCurrentFloorComplete() const { return true; }
    bool HasFinishedGivingPromotions() const { return true; }
    void OnNextFloorEntered() {}  // after each ride, and after the first arrival
};

}  // namespace game
