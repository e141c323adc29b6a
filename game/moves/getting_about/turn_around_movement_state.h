// Stops until the body has turned.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class TurnAroundMovementState : public CharacterMovementState {
    DESIGNED(TurnAroundMovementState)
public:
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
};

}  // namespace game
