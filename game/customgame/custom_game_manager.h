// Plays a game that a player made. It exists only while one is played, so Find() mostly finds none: then rules of the
// tower give way to those of his game. What such a game would change of the profile is forgotten with it.
//
//   custom_game_manager.cpp  the way up through its floors
//   custom_game_files.cpp    a file for each game, named after it; these operations need no instance
//
// What a game may offer its players is a matter of data: people (`_enemyTypes`) and habits (`_passives`) stand in
// assets/screens/company_editor.json, rooms in assets/floors/company_floor_infos.json; of moves, all that workers know.
//
// The hero arrives in a lobby, the tower's floor 0. The game's own floors follow, each with an elevator.
#pragma once

#include <optional>

#include "engine/core/per_program.h"
#include "engine/core/routine.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"
#include "game/save/custom_game_data.h"

namespace game {

class BonusPresentSpawnPoint;
class CustomGameFloor;
class EnemyType;
class FloorHolder;
class PromotionDoor;

class CustomGameManager : public SingletonBehaviour<CustomGameManager> {
    DESIGNED(CustomGameManager, _rooftopEnvironmentContainer, _cloudContainer)
public:
    static constexpr int CallOrder = -200;  // the state of the run and the tower are made for its game

    inline static PerProgram<std::string> saveToLoad;  // the game to play when its scene opens
    CustomGameData loadedGame;

    const CustomGameData& LoadedGame() const { return loadedGame; }
    int FloorsDone() const { return _currentFloorIndex + 1; }  // on a ride up

    // ---- for the elevators, which lead on only when both are true
    bool IsCurrentFloorComplete() const;
    bool HasFinishedGivingPromotions() const { return !_givePromotionsRoutine.IsRunning(); }

    void OnNextFloorEntered();  // after each ride, and after the first arrival
    void OnFloorCompleted();    // its floor says so
    static EnemyType* GetEnemyTypeByName(const std::string& name);

    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

    // ---- files
    static constexpr int LongestMessage = 400;  // letters of a company's last words
    static std::string SaveFolder();            // made when there is none yet
    static bool SaveCustomGameData(const CustomGameData& game);
    static std::optional<CustomGameData> LoadCustomGameData(const std::string& name);  // none when it can't be read
    static bool DoesSaveExist(const std::string& name);
    static std::vector<std::string> GetSavedGames();
    static void DeleteCustomGame(const std::string& name);
    static std::vector<std::string> GetWarnings(const CustomGameData& game);  // why it cannot be played yet

private:
    void PlaceRooftop() const;
    void MoveCloudsUp(float heroHeight) const;
    Routine GivePromotions(Ref<FloorHolder> floor);

    Ref<SceneObject> _rooftopEnvironmentContainer, _cloudContainer;

    int _currentFloorIndex = -1;  // of the game's own floors; in the lobby it is on none
    Ref<CustomGameFloor> _currentFloor;
    float _promotionCounter = 0;  // owed, with a fraction, when floors promote
    RoutineHandle _givePromotionsRoutine;
    float _minRooftopHeight = 0, _cloudShiftOffset = 0;
    bool _ownsSandbox = false;
};

}  // namespace game
