// A short exercise on a mat. However he swings his weight about, he comes back to its middle.
#pragma once

#include "game/moves/temporary_movement_state.h"

namespace game {

class ExerciseMovementState : public TemporaryMovementState {
    DESIGNED(ExerciseMovementState)
public:
    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;

private:
    float _middle = 0;
};

}  // namespace game
