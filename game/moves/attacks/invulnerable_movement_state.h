// Nothing hurts him while it plays.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

// Keeps no state of its own: the protection lies in the character's health, so each EnterState
// needs its ExitState to take it away.
class InvulnerableMovementState : public CharacterMovementState {
    DESIGNED(InvulnerableMovementState)
public:
    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
};

}  // namespace game
