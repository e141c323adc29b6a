/*
 * Opens and closes the pause screen and stops the game's clock while it is open. OnFrame decides
 * whether a key press counts, TogglePauseMenu flips isPaused and passes control to Pause or GoOn,
 * and these two switch screen, clock and move bars in opposite directions. Buttons come in through
 * TogglePauseMenu too and skip the checks made for keys.
 */
#include "game/ui/settings/pause_menu.h"

#include "engine/core/scenes.h"
#include "engine/input/input.h"
#include "engine/ui/close_key.h"
#include "engine/ui/event_system.h"
#include "game/combat/time_manager.h"
#include "game/coop/ui/p2p_game_ui.h"
#include "game/customgame/custom_game_manager.h"
#include "game/online/firebase_init.h"
#include "game/online/record_banner.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/ui/run_end/game_over_ui.h"
#include "game/ui/run_end/return_record_transition.h"
#include "game/ui/settings/disable_light_for_better_performance.h"

namespace game {

void PauseMenu::OnStart() {
    if (_pauseMenuScreen) _disbaleLights = _pauseMenuScreen->GetComponent<DisableLightForBetterPerformance>();
    // Worked out once, for the scene that is active at the start.
    _isIntro = std::any_of(introScenes.begin(), introScenes.end(),
                           [](const SceneReference& scene) { return scene.SceneName() == Scenes::Active()->Name(); });
}

// The checks that turn a press away come before CloseTopmost, because that call closes something
// as it answers: a press refused earlier must not close anything.
void PauseMenu::OnFrame() {
    // Action2 only leads back; it cannot open the pause.
    const bool leadsBack = isPaused && Input::WasPressed(ControllerButton::Action2);
    if (!Input::WasPressed(Key::Escape) && !Input::WasPressed(ControllerButton::Start) && !leadsBack) return;
    if (PauseMenuContoller::IsOpen()) return;
    if (_disbaleLights && _disbaleLights->settingIsOpen) return;
    // Going on would set the world going behind these.
    const GameOverUI* const gameOver = GameOverUI::Find();
    if (gameOver && gameOver->IsOpen()) return;
    if (ReturnRecordTransition::IsRevealPending() || P2PGameUI::CoversRun()) return;
    // Who has opened the settings with the button in the corner wants to leave them.
    if (CloseKey::CloseTopmost()) return;
    TogglePauseMenu();
}

void PauseMenu::TogglePauseMenu() {
    isPaused = !isPaused;
    // Has to come before Pause, which hides this button again in an intro scene; the other way
    // round it could show there.
    if (restructureCompanyButton) restructureCompanyButton->SetActive(CustomGameManager::HasInstance());
    isPaused ? Pause() : GoOn();
}

void PauseMenu::Pause() {
    if (_pauseMenuScreen) _pauseMenuScreen->SetActive(true);
    RecordBanner::MakeWay();  // it comes from above all else
    if (_isIntro)
        for (const Ref<SceneObject>& button :
             {restructureCompanyButton, elevatorButton, changeCareerButton, mainMenuButton})
            if (button) button->SetActive(false);
    Focus(resumeButton.Get());
    // Clock and bars are looked up each time and passed over when there are none, so the screen
    // opens without them too.
    if (TimeManager* const clock = TimeManager::Find()) clock->FreezeTime();
    if (MoveUIManager* const bars = MoveUIManager::Find()) bars->SwitchOffMoves();
    FirebaseInit::PostEventCustom("PauseGameClick");
}

void PauseMenu::Focus(SceneObject* button) const {
    MoveUIManager* const bars = MoveUIManager::Find();
    // Both conditions are needed: without bars even two players fall back to the one shared
    // selection below.
    if (PauseMenuContoller::SeveralPlay() && bars) {  // each has a cursor, whoever called for the break
        for (const int player : {0, 1}) bars->Focus(player, pausePlayerCursorPrefab, button);
        return;
    }
    EventSystem::SetFirst(button);
    EventSystem::Select(button);
}

// isPaused is not touched here or in Pause, so both should be reached through TogglePauseMenu, or
// the flag falls out of step with the screen.
void PauseMenu::GoOn() {
    if (TimeManager* const clock = TimeManager::Find()) clock->UnfreezeTime();
    if (_pauseMenuScreen) _pauseMenuScreen->SetActive(false);
    if (MoveUIManager* const bars = MoveUIManager::Find()) {
        bars->IsMoveSelectable();
        bars->KeysBeginAtChooser();
    }
    FirebaseInit::PostEventCustom("ResumGameClick");
}

}  // namespace game
