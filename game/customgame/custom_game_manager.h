// Plays a game that a player made. It exists only while one is played, so Find() mostly finds none. The files of such
// games need no instance.
#pragma once

#include <optional>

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

    // ---- a file for each game, named after it
    static bool SaveCustomGameData(const CustomGameData& game);
    static std::optional<CustomGameData> LoadCustomGameData(const std::string& name);  // none when it can't be read
    static bool DoesSaveExist(const std::string& name);
    static std::vector<std::string> GetSavedGames();
    static void DeleteCustomGame(const std::string& name);
    static std::vector<std::string> GetWarnings(const CustomGameData& game);  // why it cannot be played yet
};

}  // namespace game
