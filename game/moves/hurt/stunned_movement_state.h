// Helpless for as long as the controller counts the fighter as stunned; then he tumbles, gets up or goes on.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class StunnedMovementState : public CharacterMovementState {
    DESIGNED(StunnedMovementState, tumbleState, getUpState, decreaseUprightness)
public:
    Ref<CharacterMovementState> tumbleState, getUpState;
    bool decreaseUprightness = false;  // sinks down within a second

    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
};

}  // namespace game
