/*
 * Gives the editor's screens their common handling of input, selection and saving. A screen is
 * switched on and off by EnableInteraction and DisableInteraction, while KeepSelection, run each
 * frame, records what is selected. That record is what EnableInteraction selects again when the
 * screen gets its turn back.
 */
#include "game/customgame/editor/custom_game_screen.h"

#include "engine/input/input.h"
#include "engine/ui/control.h"
#include "game/customgame/custom_game_manager.h"
#include "game/customgame/editor/custom_game_setup_ui.h"
#include "game/online/ads_toast.h"

namespace game {

FadeGroup& CustomGameScreen::Group() const {
    // Inactive children count too; otherwise a screen whose group is hidden would be given a
    // second one.
    if (FadeGroup* const group = GetComponentInChildren<FadeGroup>(/*includeInactive*/ true)) return *group;
    return Owner().AddComponent<FadeGroup>();
}

void CustomGameScreen::DisableInteraction() {
    SetEnabled(false);
    Group().acceptsInput = false;
}

void CustomGameScreen::EnableInteraction() {
    SetEnabled(true);
    Group().acceptsInput = true;
    // The first time there is nothing to return to, so the screen names its own starting point.
    // Whatever that needs, such as cards made in Setup, has to exist by now.
    if (!_lastSelectedObject) _lastSelectedObject = FindFirstSelectedObject();
    EventSystem::SetFirst(_lastSelectedObject.Get());
    EventSystem::Select(_lastSelectedObject.Get());
}

void CustomGameScreen::KeepSelection() {
    // While another screen has the input, the selection belongs to that one and must not be
    // recorded here.
    if (!IsInteractable()) return;
    // A selection that got lost is put back, so that keyboard and controller still have somewhere
    // to start from.
    if (!EventSystem::Selected()) EventSystem::Select(_lastSelectedObject.Get());
    _lastSelectedObject = EventSystem::Selected();
}

SceneObject* CustomGameScreen::FindFirstSelectedObject() {
    Control* const first = GetComponentInChildren<Control>();
    return first ? &first->Owner() : nullptr;
}

// Also closes the menu: the screen below it is still asked when Escape is pressed during a pause.
void CustomGameScreen::OnEscapePressed() {
    CustomGameSetupUI& editor = *CustomGameSetupUI::Instance();
    editor.TogglePauseMenu(!editor.IsPaused());
}

bool CustomGameScreen::IsEscapePressed() {
    return Input::WasPressed(Key::Escape) || Input::WasPressed(ControllerButton::Action2);
}

bool CustomGameScreen::IsRemovePressed() {
    return Input::WasPressed(Key::X) || Input::WasPressed(ControllerButton::Action3);
}

// The result matters to those who mustn't go on without a file, as when a new game is founded.
bool CustomGameScreen::Save(const game::CustomGameData& company) {
    const bool isSaved = CustomGameManager::SaveCustomGameData(company);
    if (!isSaved) AdsToast::Show("Sorry, the company can't be saved.");
    return isSaved;
}

}  // namespace game
