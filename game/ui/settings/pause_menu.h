// The pause screen of keyboard and controller: Escape opens and closes it.
#pragma once

#include "engine/core/asset.h"
#include "game/foundation/scene_reference.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"
#include "game/ui/cursors/i_multiple_player_cursor_handler.h"

namespace game {

class DisableLightForBetterPerformance;

class PauseMenu : public SingletonBehaviour<PauseMenu>, public IMultiplePlayerCursorHandler {
    DESIGNED(PauseMenu, _pauseMenuScreen, pausePlayerCursorPrefab, introScenes, resumeButton, restructureCompanyButton,
             elevatorButton, changeCareerButton, mainMenuButton, settingsButton, quitButton, overlayCameraIpad)
    OPERATIONS(PauseMenu, TogglePauseMenu, Resume)
public:
    bool isPaused = false;
    Ref<Template> pausePlayerCursorPrefab;  // of the second player
    Ref<SceneObject> resumeButton, restructureCompanyButton, elevatorButton, changeCareerButton, mainMenuButton,
        settingsButton;

    void TogglePauseMenu();
    void OnClick() { TogglePauseMenu(); }
    void Resume() { TogglePauseMenu(); }  // the same, for data

    // A second player's cursor says nothing here: he presses the buttons themselves.
    void OnSelect(int /*playerNumber*/) override {}
    void OnDeselect(int /*playerNumber*/) override {}
    void OnClick(int /*playerNumber*/) override {}

    // Two players: keys move the second one's cursor, since the shared selection went when each got his own.
    void Focus(SceneObject* button) const;

    void OnStart() override;
    void OnFrame() override;

private:
    void Pause();
    void GoOn();

    Ref<SceneObject> _pauseMenuScreen;
    std::vector<SceneReference> introScenes;  // where nothing leads elsewhere yet
    Ref<SceneObject> quitButton, overlayCameraIpad;
    Ref<DisableLightForBetterPerformance> _disbaleLights;
    bool _isIntro = false;
};

}  // namespace game
