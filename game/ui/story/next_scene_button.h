// Goes on to the next scene of the story. Who has been through the nightmare is spared it.
#pragma once

#include "engine/ui/event_system.h"
#include "game/foundation/scene_reference.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;

class NextSceneButton : public Component, public IKeyHandler {
    DESIGNED(NextSceneButton, _nextScene, _skipToIfHasPassedNightmare, _sound)
    OPERATIONS(NextSceneButton, MouseSubmit)
public:
    void OnSubmit() override { MouseSubmit(); }
    void MouseSubmit();
    void OnFrame() override;

private:
    SceneReference _nextScene, _skipToIfHasPassedNightmare;  // the second may be left out
    Ref<EffectSoundBank> _sound;
    bool _hasClicked = false;
};

}  // namespace game
