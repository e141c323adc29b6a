// Escape, or a controller's start button, leaves the scene; the intro only when the player knows what follows.
#pragma once

#include "engine/input/input.h"
#include "game/foundation/scene_reference.h"
#include "game/ui/story/nightmare_level.h"

namespace game {

class EscQuit : public Component {
    DESIGNED(EscQuit, disableIfIntro, _nextScene)
public:
    bool disableIfIntro = false;

    void OnStart() override {
        if (disableIfIntro && !NightmareLevel::HasBeenPassed()) SetEnabled(false);
    }
    void OnFrame() override {
        if (Input::WasPressed(Key::Escape) || Input::WasPressed(ControllerButton::Start)) _nextScene.Load();
    }

private:
    SceneReference _nextScene;
};

}  // namespace game
