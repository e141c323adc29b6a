// Where players make games of their own. Its scene has two faces: the list of their games, and the editor of one of
// them with a tab for each thing to decide. Whoever wants the other face says so below and loads the scene again.
#pragma once

#include <memory>

#include "engine/core/per_program.h"
#include "engine/core/tween.h"
#include "engine/ui/fade_group.h"
#include "engine/ui/label.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"
#include "game/save/custom_game_data.h"

namespace game {

class CustomGameMenuScreen;
class CustomGameSceneTransition;
class CustomGameScreen;

class CustomGameSetupUI : public SingletonBehaviour<CustomGameSetupUI> {
    DESIGNED(CustomGameSetupUI, _tabs, _screensContainer, _pauseMenu, _warningsPopup, _warningsText, _sceneTransition,
             _menuScreen, _setupContainer, _gameNameText)
    OPERATIONS(CustomGameSetupUI, GoToScreen, ToggleWarningsPopup, TogglePauseMenu, ExitToCustomGameMenu)
public:
    inline static PerProgram<std::string> saveToLoad;  // the game that it opens with; empty: it shows the list of them
    inline static PerProgram<bool> showWarningsOnLoad{false};

    CustomGameScreen* CurrentScreen() const { return _screens.at(static_cast<size_t>(_screenIndex)).Get(); }
    void ShiftScreens(int direction);
    void GoToScreen(int index) { ShiftScreens(index - _screenIndex); }

    void SetupFromCustomGame(const std::shared_ptr<CustomGameData>& data);
    void UpdateWarningsText(const CustomGameData& data);
    void ToggleWarningsPopup(bool isOn);
    bool IsPaused() const;
    void TogglePauseMenu(bool isOn);
    void ExitToCustomGameMenu();
    void PlayGame(const CustomGameData& data);  // or says why that can't be

    static void Reload();  // with the face that was asked for

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    CustomGameScreen* Below() const;
    void ShowTabs();

    std::vector<Ref<FadeGroup>> _tabs;   // headers, in the order of the screens
    Ref<SceneObject> _screensContainer;  // the strip on which they stand side by side
    Ref<CustomGameScreen> _pauseMenu, _warningsPopup;
    Ref<Label> _warningsText, _gameNameText;
    Ref<CustomGameSceneTransition> _sceneTransition;
    Ref<CustomGameMenuScreen> _menuScreen;
    Ref<SceneObject> _setupContainer;

    std::vector<Ref<CustomGameScreen>> _screens;
    int _screenIndex = 0;
    Tween _slide;
    bool _isTransitioningScene = false;
};

}  // namespace game
