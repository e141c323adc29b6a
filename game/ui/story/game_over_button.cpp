/*
 * Answers a click at the end of a run: it quits, or sets time and progress back and loads the next
 * scene. The overload with a player number keeps the second player; the one without forwards to it
 * when several play. OnStart copies the archetypes of the run, because Restart clears the progress
 * before it saves them again.
 */
#include "game/ui/story/game_over_button.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/core/world.h"
#include "game/customgame/custom_game_manager.h"
#include "game/customgame/editor/custom_game_setup_ui.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/player_promotion.h"
#include "game/save/game_prefs.h"

namespace game {

void GameOverButton::OnStart() {
    if (isArchetype && GamePrefs::IsSandboxed()) Owner().SetActive(false);  // of which no career is a part
    GameState* const run = GameProgressManager::CurrentGameState();
    if (!run) return;
    if (const GameStatePlayerData* const first = run->Player(0)) _currentArchetype = first->architype;
    // Stays empty unless several play.
    if (const GameStatePlayerData* const second = run->Player(1); second && PauseMenuContoller::SeveralPlay())
        _currentSecondArchetype = second->architype;
}

void GameOverButton::OnClick(int) {
    Log::Debug("hasClicked");
    if (isQuitButton) return World::Quit();
    Restart(/*keepsSecondPlayer*/ true);
    _nextScene.Load();
}

void GameOverButton::OnClick() {
    if (PauseMenuContoller::SeveralPlay()) return OnClick(0);  // mouse or finger, which are nobody's cursor
    if (isQuitButton) return World::Quit();
    Restart(/*keepsSecondPlayer*/ false);
    _nextScene.Load();
}

void GameOverButton::Restart(bool keepsSecondPlayer) const {
    // Time is set back for every restart, before the next scene loads.
    Time::SetScale(1);
    Time::SetStep(0.01f);
    GameProgressManager* const progress = GameProgressManager::Find();
    // A button with isArchetype leaves promotion and progress as they are.
    if (!isArchetype && progress) {
        if (PlayerPromotion* const promotion = PlayerPromotion::Find()) {
            // Saved before it is reset, or there would be nothing left to save.
            promotion->SavePlayerPromotion();
            promotion->ResetPromotion();
        }
        progress->ClearProgress();
        // Follows ClearProgress, so that the archetype goes into the fresh progress and is not
        // cleared with the old one.
        progress->SaveArchitype(0, _currentArchetype);
        if (keepsSecondPlayer) {
            progress->AddSecondPlayer(_currentSecondArchetype);
            progress->SaveArchitype(1, _currentSecondArchetype);
            Log::Debug("Number of players when restart: " +
                       std::to_string(GameProgressManager::CurrentGameState()->NumPlayers()));
        }
    }
    const CustomGameManager* const games = CustomGameManager::Find();
    // The name is kept in a static member, which outlives this button when the scene changes.
    if (isBackToCustomEditButton && games) CustomGameSetupUI::saveToLoad = games->LoadedGame().saveName;
}

}  // namespace game
