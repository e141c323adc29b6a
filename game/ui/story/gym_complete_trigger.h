// The training is done when every exercise has been done often enough.
#pragma once

#include "engine/core/routine.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;
class PlayerMovementTrigger;

class GymCompleteTrigger : public Component {
    DESIGNED(GymCompleteTrigger, _triggers100, _triggers10, _sound, _allDone)
public:
    void OnFrame() override;

private:
    Routine Complete();

    std::vector<Ref<PlayerMovementTrigger>> _triggers100, _triggers10;  // a hundred times each, and ten times
    Ref<EffectSoundBank> _sound;
    Ref<SceneObject> _allDone;  // appears with it
    bool _hasTriggered = false;
};

}  // namespace game
