// Plays its clip at a speed of its own, faster in harder games.
#pragma once

#include "game/moves/slow_movement_movement_state.h"

namespace game {

class AdjustAnimationSpeedMovementState : public SlowMovementMovementState {
    DESIGNED(AdjustAnimationSpeedMovementState, speedM, randomVarSpeedM, difficulty1AdditionalSpeedM,
             difficulty2AdditionalSpeedM)
public:
    float speedM = 1;
    float randomVarSpeedM = 0;  // up to so much more or less
    float difficulty1AdditionalSpeedM = 0, difficulty2AdditionalSpeedM = 0;

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
};

}  // namespace game
