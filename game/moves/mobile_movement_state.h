// Runs under the player's or the brain's control, also up ramps.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class MobileMovementState : public CharacterMovementState {
    DESIGNED(MobileMovementState, lerpSpeedStrength)
public:
    float lerpSpeedStrength = 12;  // how soon the wanted speed is reached

    void LerpToVelocity(CharacterMovement& character, float velocityX) const;
    void LerpToVelocity(CharacterMovement& character, Vec3 velocity) const;

    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;

private:
    static float SlopeBelow(const CharacterMovement& character);
};

}  // namespace game
