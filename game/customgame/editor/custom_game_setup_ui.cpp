/*
 * Runs the scene in which games are made: on start it shows either the list of games or the editor
 * of one. For the editor it loads the record once and hands the same shared pointer to each tab
 * and to the pause menu. Each frame it turns input into a change of tab or an Escape for the
 * current screen. The pause menu and the warnings take the input from what lies below them and
 * give it back on closing. Only static values survive a reload, so a wish for the next scene has
 * to be set before it.
 */
#include "game/customgame/editor/custom_game_setup_ui.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/ui/close_key.h"
#include "game/customgame/custom_game_manager.h"
#include "game/customgame/editor/custom_game_menu_screen.h"
#include "game/customgame/editor/custom_game_scene_transition.h"

namespace game {

// ---- the scene opens

void CustomGameSetupUI::OnCreate() {
    SingletonBehaviour::OnCreate();
    // Collected in the order of the container, which therefore has to match the order of the tabs.
    for (SceneObject* const place : _screensContainer->Children())
        if (CustomGameScreen* const screen = place->GetComponent<CustomGameScreen>()) _screens.emplace_back(screen);
}

void CustomGameSetupUI::OnStart() {
    Time::SetScale(1);  // one may come from a game that stands still
    for (const Ref<CustomGameScreen>& screen : _screens) screen->DisableInteraction();
    const std::string name = saveToLoad;
    // Taken once and cleared, so that a later load of the scene without a new wish shows the list.
    saveToLoad = "";
    std::optional<CustomGameData> game;
    if (!name.empty()) game = CustomGameManager::LoadCustomGameData(name);
    // Exactly one of the two is active. A save that can't be loaded leads to the list as well.
    _setupContainer->SetActive(game.has_value());
    _menuScreen->Owner().SetActive(!game);
    if (!game) return;
    const auto record = std::make_shared<CustomGameData>(*std::move(game));
    // Setup comes before EnableInteraction, which asks the screen for its first object, and the
    // floor builder finds that among the cards made in Setup.
    SetupFromCustomGame(record);
    ShowTabs();
    CurrentScreen()->EnableInteraction();
    if (!showWarningsOnLoad) return;
    // Cleared for the same reason as the name: the next game opened for editing mustn't show the
    // popup.
    showWarningsOnLoad = false;
    UpdateWarningsText(*record);
    ToggleWarningsPopup(true);
}

void CustomGameSetupUI::SetupFromCustomGame(const std::shared_ptr<CustomGameData>& data) {
    _gameNameText->SetText("Company Name: " + data->saveName);
    for (const Ref<CustomGameScreen>& screen : _screens) screen->Setup(data);
    _pauseMenu->Setup(data);
}

void CustomGameSetupUI::Reload() {
    Scenes::Load(Scenes::Active()->Index());
}

// ---- from tab to tab

void CustomGameSetupUI::ShowTabs() {
    for (size_t i = 0; i < _tabs.size(); ++i) _tabs[i]->SetAlpha(static_cast<int>(i) == _screenIndex ? 1.0f : 0.3f);
}

void CustomGameSetupUI::ShiftScreens(int direction) {
    const int next = _screenIndex + direction;
    // The move is relative, so no second one may begin while the strip is still on its way; it
    // would come to rest between two screens.
    if (!_setupContainer->IsActive() || _slide.IsRunning() || direction == 0 || next < 0 ||
        next >= std::ssize(_screens))
        return;
    // Has to come before the index changes, as CurrentScreen goes by it.
    CurrentScreen()->DisableInteraction();
    _screenIndex = next;
    constexpr float apart = 1920;
    // The strip goes against the direction: from tab 0 to tab 2 it moves by -3840, two screens of
    // 1920.
    _slide = Tween::Position(*_screensContainer, Axis::X, static_cast<float>(-direction) * apart, 0.2f)
                 .Relative()
                 .Unscaled();
    CurrentScreen()->EnableInteraction();
    ShowTabs();
}

void CustomGameSetupUI::OnFrame() {
    if (!_setupContainer->IsActive() || _isTransitioningScene) return;
    // Q and E are letters too, so they don't change the tab while the player types, nor while a
    // menu or popup has the input.
    if (CurrentScreen()->IsInteractable() && !Input::TypingField()) {
        if (Input::WasPressed(Key::Q) || Input::WasPressed(ControllerButton::LeftShoulder)) ShiftScreens(-1);
        if (Input::WasPressed(Key::E) || Input::WasPressed(ControllerButton::RightShoulder)) ShiftScreens(1);
    }
    const bool asksForMenu = Input::WasPressed(ControllerButton::Start);  // no stick leads to its button
    if ((CustomGameScreen::IsEscapePressed() || asksForMenu) && !CloseKey::CloseTopmost())
        CurrentScreen()->OnEscapePressed();
}

// ---- what opens over them

bool CustomGameSetupUI::IsPaused() const {
    return _pauseMenu->Owner().IsActive();
}

// Asked both when the warnings open and when they close, so the input goes back to the pause menu
// if that is open.
CustomGameScreen* CustomGameSetupUI::Below() const {
    return IsPaused() ? _pauseMenu.Get() : CurrentScreen();
}

void CustomGameSetupUI::UpdateWarningsText(const CustomGameData& data) {
    std::string text;
    for (const std::string& warning : CustomGameManager::GetWarnings(data)) text += warning + "\n";
    _warningsText->SetText(text);
}

void CustomGameSetupUI::ToggleWarningsPopup(bool isOn) {
    // A repeated call must not switch the screens below on or off a second time.
    if (_warningsPopup->Owner().IsActive() == isOn) return;
    if (isOn) {
        Below()->DisableInteraction();
        _warningsPopup->Owner().SetActive(true);
        _warningsPopup->EnableInteraction();
    } else {
        // The popup gives up the input before the one below takes it, so that the selection made
        // last is the lower screen's.
        _warningsPopup->DisableInteraction();
        _warningsPopup->Owner().SetActive(false);
        Below()->EnableInteraction();
    }
}

void CustomGameSetupUI::TogglePauseMenu(bool isOn) {
    if (IsPaused() == isOn) return;
    if (isOn) {
        CurrentScreen()->DisableInteraction();
        _pauseMenu->Owner().SetActive(true);
        _pauseMenu->EnableInteraction();
    } else {
        _pauseMenu->DisableInteraction();
        _pauseMenu->Owner().SetActive(false);
        CurrentScreen()->EnableInteraction();
    }
    // The editor's tweens are unscaled and run on while the time stands still.
    Time::SetScale(isOn ? 0 : 1);
}

// saveToLoad was emptied on start, so the reload brings up the list.
void CustomGameSetupUI::ExitToCustomGameMenu() {
    TogglePauseMenu(false);
    Reload();
}

// ---- into the game

void CustomGameSetupUI::PlayGame(const CustomGameData& data) {
    // Checked before the transition is marked as begun, so the player can mend the game and try
    // again.
    if (!CustomGameManager::GetWarnings(data).empty()) {
        UpdateWarningsText(data);
        return ToggleWarningsPopup(true);
    }
    // A second click during the transition does nothing; the flag also keeps OnFrame from acting
    // on input.
    if (std::exchange(_isTransitioningScene, true)) return;
    TogglePauseMenu(false);
    _menuScreen->SetEnabled(false);  // there is no way back from here
    Log::Debug("Playing game: " + data.saveName);
    // This is the manager's value for the scene of the game, not the one here that opens the
    // editor.
    CustomGameManager::saveToLoad = data.saveName;  // its scene makes the state of the run from it
    _sceneTransition->StartTransition();
}

}  // namespace game
