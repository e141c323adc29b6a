// Gasps for air, and now and then collapses over it.
#pragma once

#include "game/moves/temporary_movement_state.h"

namespace game {

class ChokingMovementState : public TemporaryMovementState {
    DESIGNED(ChokingMovementState, chanceToFallOver, tryFallOverTime, getUpState)
public:
    // Tested with a single draw when the time has come, not in each step.
    float chanceToFallOver = 0.5f;
    // In seconds, before EnterState multiplies it by a random factor of 0.4 to 1.3.
    float tryFallOverTime = 1.8f;
    // Without one, ConsiderExitingState ends the state even when he lies on the ground.
    Ref<CharacterMovementState> getUpState;

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ConsiderExitingState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                              float time) override;

private:
    void Collapse(CharacterMovement& character, CharacterPhysics& physics);

    // Nothing here clears it, so one object makes at most one attempt.
    bool _hasTriedToFallOver = false;
};

}  // namespace game
