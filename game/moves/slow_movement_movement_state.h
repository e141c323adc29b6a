// Brakes the figure at its start. For standing, landing, and attacks that the clip drives.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class SlowMovementMovementState : public CharacterMovementState {
    DESIGNED(SlowMovementMovementState, slowForTime, slowAmount)
public:
    float slowForTime = 0.3f;
    float slowAmount = 20;  // the share of the speed lost a second

    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
};

}  // namespace game
