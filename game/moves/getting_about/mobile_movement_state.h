// Runs under the player's or the brain's control, also up ramps.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class MobileMovementState : public CharacterMovementState {
    DESIGNED(MobileMovementState, lerpSpeedStrength, clipSpeed)
public:
    float lerpSpeedStrength = 12;  // how soon the wanted speed is reached
    // At which the feet of the clip stand still on the ground: it then plays as fast as he really runs, and they do not
    // slide. 0: it plays as it is.
    float clipSpeed = 0;

    void LerpToVelocity(CharacterMovement& character, float velocityX) const;
    void LerpToVelocity(CharacterMovement& character, Vec3 velocity) const;

    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;

private:
    static float SlopeBelow(const CharacterMovement& character);
    static float ShareOfSpeed(const CharacterMovement& character);
    void KeepStep(const CharacterMovement& character, CharacterPhysics& physics) const;
};

}  // namespace game
