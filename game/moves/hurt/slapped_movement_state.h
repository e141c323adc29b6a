// Spins from a slap, and only slowly finds out again which way is forward.
#pragma once

#include "game/moves/hurt/stunned_movement_state.h"

namespace game {

class SlappedMovementState : public StunnedMovementState {
    DESIGNED(SlappedMovementState, minFacingDirection)
public:
    float minFacingDirection = 0;  // the facing force while he spins

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;

private:
    bool _checkedCharacter = false;
};

}  // namespace game
