// Keeps the state of the run while scenes come and go, and builds it anew when a run's scene begins: from the moves
// that the profile has in its slots.
#pragma once

#include "engine/core/per_program.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/progression/game_state.h"
#include "game/save/data_manager.h"

namespace game {

class GameProgressManager : public SingletonBehaviour<GameProgressManager> {
    DESIGNED(GameProgressManager, startingArchitype, secondPlayerStartingArchitype, _allMoves, _allPassives,
             currentScence)
public:
    static constexpr int CallOrder = -100;  // before everything that begins with the state of the run

    CurrentScence currentScence = CurrentScence::GamePlay;  // the kind of scene that it stands in

    static GameState* CurrentGameState() { return _gameState.get(); }  // none before the first run
    static const std::string& StartingScene() { return _startingScene; }

    static CharacterMovementState* FindMove(const std::string& name);  // as names are saved; none when there is none

    void InitProgress(const std::vector<Ref<OfficeArchitype>>& architypes);
    void InitProgress(const CustomGameData& customGameData);
    void InitProgress(const Ref<OfficeArchitype>& architype);
    void SaveProgress();
    void AddSecondPlayer(const Ref<OfficeArchitype>& architype);
    void SaveArchitype(int playerIndex, const Ref<OfficeArchitype>& architype);
    void ClearArchetypes();
    void BeginCareer();  // as those who were chosen
    void ClearProgress();

    void OnCreate() override;
    void OnFrame() override;

private:
    static void ResumeCareer(bool isNewRun);

    inline static PerProgram<std::unique_ptr<GameState>> _gameState;
    inline static PerProgram<std::string> _startingScene;

    Ref<OfficeArchitype> startingArchitype, secondPlayerStartingArchitype;
    // What saved names may mean; when nothing is listed, all that the game has.
    std::vector<Ref<CharacterMovementState>> _allMoves;
    std::vector<Ref<PassiveCards>> _allPassives;
    int _savedLevel = 0;
};

}  // namespace game
