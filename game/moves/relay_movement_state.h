// A pause before another state.
#pragma once

#include "game/moves/slow_movement_movement_state.h"

namespace game {

class RelayMovementState : public SlowMovementMovementState {
    DESIGNED(RelayMovementState, duration, nextState)
public:
    // The default equals that of slowForTime, so unless either is changed the braking fills the
    // whole pause.
    float duration = 0.3f;
    Ref<CharacterMovementState> nextState;

    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
};

}  // namespace game
