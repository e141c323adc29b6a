// Somebody says something after a moment, and may do something with it.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class DelayedTalking : public Component {
    DESIGNED(DelayedTalking, _delay, _voiceLine, playState)
public:
    Ref<CharacterMovementState> playState;

    // For one that was just added to a fighter: it speaks once and goes.
    void Setup(float delay, Ref<EffectSoundBank> sound, Ref<CharacterMovementState> movementState);

    void OnFrame() override;

private:
    float _delay = 1;
    Ref<EffectSoundBank> _voiceLine;
    bool _isReady = false;
};

}  // namespace game
