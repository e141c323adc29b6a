// Steps to a certain depth: from the back of the room to the fight.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class MoveInZMovementState : public CharacterMovementState {
    DESIGNED(MoveInZMovementState, targetZ)
public:
    float targetZ = 0;

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;

private:
    float StepAside(const CharacterMovement& character) const;

    int zDirection = 1;
};

}  // namespace game
