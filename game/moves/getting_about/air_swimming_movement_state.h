// A hero who has lost his weight swims through the air: strokes in the held direction, and drifts between them.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class AirSwimmingMovementState : public CharacterMovementState {
    DESIGNED(AirSwimmingMovementState, swimSpeed, facingForce)
public:
    float swimSpeed = 2;
    float facingForce = 4;  // turns the chest into the held direction

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;

private:
    void Swim(CharacterMovement& character, const CharacterPhysics& physics, Vec3 way, float time);
    void Drift(CharacterMovement& character);

    float swimAnimationSpeed = 0;  // 0 to 1
};

}  // namespace game
