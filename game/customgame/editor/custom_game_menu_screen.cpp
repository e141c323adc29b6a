/*
 * Lets the player start a new game by name, or pick a saved one to play or to edit. _toggledButton
 * remembers which of the three buttons is open; it decides what a click on a saved game does and
 * what Escape has to undo. A new or edited game goes to CustomGameSetupUI by name, and the scene
 * is loaded again to show the editor; a game without warnings is played directly. The list drops
 * open by tweens that move the buttons below it out of the way and later back.
 */
#include "game/customgame/editor/custom_game_menu_screen.h"

#include "engine/core/log.h"
#include "engine/input/input.h"
#include "engine/services/store_review.h"
#include "engine/storage/files.h"
#include "engine/ui/close_key.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/customgame/custom_game_manager.h"
#include "game/customgame/editor/custom_game_setup_ui.h"
#include "game/foundation/extensions/string_utils.h"

namespace game {

static constexpr float DropTime = 0.25f, DropWay = 400;

// Moves by a distance, not to a place, so opening and closing must come in pairs: -400 and then
// 400 brings the button back.
static void Slide(const Ref<Button>& button, float way) {
    Tween::Position(button->Owner(), Axis::Y, way, DropTime).Relative().Unscaled();
}

// ---- the scene opens

void CustomGameMenuScreen::OnStart() {
    _saveNameInputField->Owner().SetActive(false);
    _gameExistsWarningText->SetAlpha(0);
    // Comes before ToggleList and SetAllButtonsInteractable, which both go by the rows made here.
    FillList();
    _savedGamesScrollView->SetLocalScale({1, 0, 1});
    ToggleList(false);
    SetAllButtonsInteractable(true);
    EnableInteraction();
}

// The one of the three buttons that works even when nothing has been saved yet.
SceneObject* CustomGameMenuScreen::FindFirstSelectedObject() {
    return &_newGameButton->Owner();
}

void CustomGameMenuScreen::FillList() {
    for (const std::string& name : CustomGameManager::GetSavedGames()) {
        SceneObject& row = _savedGameButtonPrefab->Copy(_savedGamesButtonContainer.Get());
        Label& caption = *row.GetComponentInChildren<Label>();
        // Names are typed by players, so characters that look like markup are shown as they are.
        caption.SetMarkup(false);
        caption.SetText(name);
        Button& button = *row.GetComponent<Button>();
        // The name is captured by value, as the loop's reference is gone by the time of the click.
        // A game that can't be read shakes its own row.
        button.Clicked().Add(this, [this, name, &row] {
            if (!LoadGame(name)) Wiggle(row);
        });
        _savedGameButtons.emplace_back(&button);
    }
}

void CustomGameMenuScreen::SetAllButtonsInteractable(bool isInteractable) {
    _newGameButton->SetInteractable(isInteractable);
    // Without a saved game there is nothing to play or to edit.
    for (const Ref<Button>& button : {_playGameButton, _editGameButton})
        button->SetInteractable(isInteractable && !_savedGameButtons.empty());
}

void CustomGameMenuScreen::OnFrame() {
    // The base class would do this in its OnFrame, which is overridden here.
    KeepSelection();
    // Return counts only when the field was active in the last frame too. If Return opens the
    // field, that frame has wasNaming false, and the press doesn't send off the name at once.
    const bool wasNaming = std::exchange(_isNaming, _saveNameInputField->Owner().IsActive());
    if (wasNaming && _isNaming && Input::WasPressed(Key::Return)) TryCreateNewGame();  // not by what opened the field
    if (IsEscapePressed() && !CloseKey::CloseTopmost()) OnEscapePressed();
}

// ---- one of three things to do

static std::string FreeName() {
    std::string name = "company";
    // With "company" and "company 2" taken, the loop ends at "company 3". The names are in lower
    // case already, so Tidied leaves them as they are.
    for (int number = 2; CustomGameManager::DoesSaveExist(name); ++number) name = "company " + std::to_string(number);
    return name;
}

void CustomGameMenuScreen::HandleNewGameButtonClicked() {
    EffectSoundBankExtenstions::Play(_buttonSubmitSound);
    _toggledButton = _newGameButton;
    SetAllButtonsInteractable(false);
    _newGameButton->Owner().SetActive(false);
    _saveNameInputField->Owner().SetActive(true);
    // A controller can't write.
    if (Input::WasPressed(ControllerButton::Action1)) _saveNameInputField->SetText(FreeName());
    _saveNameInputField->Select();
    _saveNameInputField->Edit();
}

void CustomGameMenuScreen::HandlePlayGameButtonClicked() {
    _toggledButton = _playGameButton;
    OpenList(*_playGameButton);
    // Has to follow OpenList, which completes any tween on this button and would make the slide
    // jump to its end.
    Slide(_editGameButton, -DropWay);
}

void CustomGameMenuScreen::HandleEditGameButtonClicked() {
    _toggledButton = _editGameButton;
    OpenList(*_editGameButton);
}

// While the list is folded its rows are still there, so they are switched off to keep the
// selection out of them.
void CustomGameMenuScreen::ToggleList(bool isOpen) {
    for (const Ref<Button>& button : _savedGameButtons) button->SetInteractable(isOpen);
}

void CustomGameMenuScreen::OpenList(Button& below) {
    EffectSoundBankExtenstions::Play(_buttonSubmitSound);
    SetAllButtonsInteractable(false);
    // Slides that still run are brought to their end first: the new ones are relative, and the
    // list takes its place from the button's position.
    for (const Ref<Button>& button : {_editGameButton, _folderButton}) Tween::Complete(button->Owner());
    constexpr float gap = 120;
    _savedGamesScrollView->SetLocalPosition(below.Owner().LocalPosition() - Up * gap);
    Tween::Scale(*_savedGamesScrollView, Axis::Y, 1, DropTime).Unscaled();
    Slide(_folderButton, -DropWay);
    ToggleList(true);
    if (!_savedGameButtons.empty()) _savedGameButtons.front()->Select();
}

void CustomGameMenuScreen::CloseList() {
    for (const Ref<Button>& button : {_editGameButton, _folderButton}) Tween::Complete(button->Owner());
    Tween::Scale(*_savedGamesScrollView, Axis::Y, 0, DropTime).Unscaled();
    Slide(_folderButton, DropWay);
    ToggleList(false);
}

void CustomGameMenuScreen::OnEscapePressed() {
    // With nothing open, Escape leaves for the previous scene; otherwise it closes just what is
    // open.
    if (!_toggledButton) return Scenes::Load(_previousMenuScene.SceneName());
    if (_toggledButton == _newGameButton) {
        _saveNameInputField->Owner().SetActive(false);
        _newGameButton->Owner().SetActive(true);
    } else {
        CloseList();
        // Only playing had moved the edit button. As on opening, the slide comes after the call
        // that completes its tweens.
        if (_toggledButton == _playGameButton) Slide(_editGameButton, DropWay);
    }
    // The buttons have to work again before the one that was open is selected.
    SetAllButtonsInteractable(true);
    std::exchange(_toggledButton, nullptr)->Select();
}

// ---- a new one

void CustomGameMenuScreen::Wiggle(SceneObject& refused) {
    // The field and the rows share one tween, so a refusal during a running shake adds nothing to
    // it.
    if (_wiggle.IsRunning()) return;
    _wiggle = Tween::Sequence(refused).Unscaled();
    // The ways add up to 0 (-20 + 40 - 40 + 20) and so do the turns, so the object ends where it
    // began, after four steps of 0.05 seconds.
    constexpr struct { float way, turn; } steps[] = {{-20, 5}, {40, -10}, {-40, 10}, {20, -5}};
    for (const auto& [way, turn] : steps)
        _wiggle.Then(Tween::Position(refused, Axis::X, way, 0.05f).Relative())
            .With(Tween::Turn(refused, {0, 0, turn}, 0.05f));
}

// As it will be called: without capitals and the spaces around it, in any alphabet.
static std::string Tidied(const std::string& typed) {
    // In UTF-16 a letter beyond ASCII is not split into bytes, which the tests for spaces and
    // capitals couldn't read. "  My Game " becomes "My Game " in the first erase, "My Game" in the
    // second and "my game" at the end.
    std::u16string name = StringUtils::ToUtf16(typed);
    name.erase(name.begin(), std::find_if_not(name.begin(), name.end(), StringUtils::IsWhiteSpace));
    name.erase(std::find_if_not(name.rbegin(), name.rend(), StringUtils::IsWhiteSpace).base(), name.end());
    std::transform(name.begin(), name.end(), name.begin(), StringUtils::ToLower);
    return StringUtils::ToUtf8(name);
}

void CustomGameMenuScreen::TryCreateNewGame() {
    Log::Debug("Trying to create a new custom game...");
    SceneObject& field = _saveNameInputField->Owner();
    const std::string name = Tidied(_saveNameInputField->Text());
    const bool isHidden = name.starts_with('.');  // its file would be
    // Checked together with an ending, as a file name, before anything is looked up or written. An
    // empty name is what is left when only spaces were typed.
    if (name.empty() || isHidden || !Files::IsPlainName(name + ".startup")) return Wiggle(field);
    if (CustomGameManager::DoesSaveExist(name)) {
        Wiggle(field);
        // An earlier fade would go on pulling the text down, so it is stopped before the text is
        // shown again. It then stays for 3 seconds and fades over 2.
        Tween::Stop(*_gameExistsWarningText);
        _gameExistsWarningText->SetAlpha(1);
        Tween::Value(*_gameExistsWarningText, &Label::Alpha, &Label::SetAlpha, 0, 2).Delay(3).Unscaled();
        return;
    }
    game::CustomGameData founded;
    founded.saveName = name;
    // The game is written before the reload, because the scene that comes next gets just the name
    // and reads the save itself.
    if (!Save(founded)) return Wiggle(field);
    CustomGameSetupUI::saveToLoad = name;
    CustomGameSetupUI::Reload();
}

// ---- one of those that there are

bool CustomGameMenuScreen::LoadGame(const std::string& saveName) {
    EffectSoundBankExtenstions::Play(_buttonSubmitSound);
    const std::optional<game::CustomGameData> game = CustomGameManager::LoadCustomGameData(saveName);
    if (!game) {
        Log::Error("Custom game data with save name " + saveName + " couldn't load, for some reason...");
        return false;
    }
    // The same rows serve both buttons, so the open one tells whether the game is to be played or
    // edited.
    const bool plays = _toggledButton == _playGameButton;
    if (plays && CustomGameManager::GetWarnings(*game).empty()) {
        CustomGameSetupUI::Instance()->PlayGame(*game);
        return true;
    }
    // Reached for editing, and for playing a game with warnings: that one opens in the editor with
    // its warnings shown. Set in both cases, since the value outlives the scene.
    CustomGameSetupUI::showWarningsOnLoad = plays;
    CustomGameSetupUI::saveToLoad = saveName;
    CustomGameSetupUI::Reload();
    return true;
}

void CustomGameMenuScreen::ShowFolderDirectory() {
    StoreReview::Get().OpenPage("file://" + CustomGameManager::SaveFolder());
}

}  // namespace game
