// Thrown, with a little say in where to.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class ThrownMovementState : public CharacterMovementState {
    DESIGNED(ThrownMovementState)
public:
    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
};

}  // namespace game
