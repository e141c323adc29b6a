// Lies there as if dead until somebody comes along.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class FakeDeathMovementState : public CharacterMovementState {
    DESIGNED(FakeDeathMovementState, getUpState, slowForTime, slowM, cannotBeInterruptedByDamage)
public:
    Ref<CharacterMovementState> getUpState;
    // Seconds of braking from entry on. At 0 there is none, not even the single brake in
    // EnterState.
    float slowForTime = 0;
    float slowM = 10;
    // Not fixed for the whole state: RunState clears it when he gets up for a target, and
    // CannotBeInterruptedByDamage follows at once.
    bool cannotBeInterruptedByDamage = false;

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    bool CannotBeInterruptedByDamage() const override { return cannotBeInterruptedByDamage; }

private:
    // Keeps the freeze to a single time and tells ExitState whether there is anything to release.
    bool _frozen = false;
};

}  // namespace game
