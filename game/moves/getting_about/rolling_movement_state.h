// Takes the weight out of a hard landing at a run.
#pragma once

#include "game/moves/getting_about/mobile_movement_state.h"

namespace game {

class RollingMovementState : public MobileMovementState {
    DESIGNED(RollingMovementState)
public:
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
};

}  // namespace game
