// Clings to a wall and pushes himself up it, for as long as he is steered into it.
#pragma once

#include "game/moves/getting_about/mobile_movement_state.h"

namespace game {

class WallClimbMovementState : public MobileMovementState {
    DESIGNED(WallClimbMovementState, upwardClimbForce)
public:
    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;

private:
    float upwardClimbForce = 200;

    bool _clingingLeft = false, _clingingRight = false;
};

}  // namespace game
