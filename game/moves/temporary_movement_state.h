// Gives control back after a while, or ends then.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class TemporaryMovementState : public CharacterMovementState {
    DESIGNED(TemporaryMovementState, duration, alwaysExitState)
public:
    float duration = 4;
    bool alwaysExitState = false;  // else it stays until something else is chosen

    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    virtual void ConsiderExitingState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                      float time);
};

}  // namespace game
