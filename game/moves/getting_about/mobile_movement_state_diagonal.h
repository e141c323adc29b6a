// Runs along the diagonal of the floor.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

// Derives straight from CharacterMovementState, not from MobileMovementState, so the ramps, the
// shoving and the fitted clip speed of that class do not apply here.
class MobileMovementStateDiagonal : public CharacterMovementState {
    DESIGNED(MobileMovementStateDiagonal, lerpSpeedStrength)
public:
    float lerpSpeedStrength = 12;

    void LerpToVelocity(CharacterMovement& character, float velocityX) const;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
};

}  // namespace game
