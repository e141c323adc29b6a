// The list of the games that players have made here: a new one, or one of them to play or to edit.
#pragma once

#include "engine/core/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "game/customgame/editor/custom_game_screen.h"
#include "game/foundation/scene_reference.h"

namespace game {

class EffectSoundBank;

class CustomGameMenuScreen : public CustomGameScreen {
    DESIGNED(CustomGameMenuScreen, _previousMenuScene, _newGameButton, _playGameButton, _editGameButton, _folderButton,
             _savedGamesScrollView, _savedGamesButtonContainer, _savedGameButtonPrefab, _saveNameInputField,
             _gameExistsWarningText, _buttonSubmitSound)
    OPERATIONS(CustomGameMenuScreen, HandleNewGameButtonClicked, HandlePlayGameButtonClicked,
               HandleEditGameButtonClicked, TryCreateNewGame, ShowFolderDirectory, OnEscapePressed)
public:
    void HandleNewGameButtonClicked();
    void HandlePlayGameButtonClicked();
    void HandleEditGameButtonClicked();
    void TryCreateNewGame();                     // with the name that was typed
    bool LoadGame(const std::string& saveName);  // false when it can't be read
    void SetAllButtonsInteractable(bool isInteractable);
    void ShowFolderDirectory();  // where their files are
    SceneObject* FindFirstSelectedObject() override;
    void OnEscapePressed() override;  // closes what is open, or leaves

    void OnStart() override;
    void OnFrame() override;

private:
    void FillList();
    void OpenList(Button& below);
    void CloseList();
    void ToggleList(bool isOpen);
    void Wiggle(SceneObject& refused);

    SceneReference _previousMenuScene;
    Ref<Button> _newGameButton, _playGameButton, _editGameButton, _folderButton;
    Ref<SceneObject> _savedGamesScrollView;  // drops open below the button that asked for it
    Ref<SceneObject> _savedGamesButtonContainer;
    Ref<Template> _savedGameButtonPrefab;
    Ref<InputField> _saveNameInputField;
    Ref<Label> _gameExistsWarningText;
    Ref<EffectSoundBank> _buttonSubmitSound;

    Ref<Button> _toggledButton;  // which of the first three is open
    std::vector<Ref<Button>> _savedGameButtons;
    bool _isNaming = false;  // a new one, since the last frame
    Tween _wiggle;
};

}  // namespace game
