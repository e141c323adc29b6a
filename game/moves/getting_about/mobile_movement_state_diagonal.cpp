/*
 * While left or right is held, the torso chases the run speed along x and z at once; with neither
 * held, its x speed is braked towards zero.
 */
#include "game/moves/getting_about/mobile_movement_state_diagonal.h"

#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"

namespace game {

void MobileMovementStateDiagonal::LerpToVelocity(CharacterMovement& character, float velocityX) const {
    const float share = lerpSpeedStrength * Time::Delta();
    ChaseVelocityX(*character.Torso(), velocityX, share);
    // The same signed speed as for x: facing right at 4 he aims for 4 on both axes, about 5.7
    // along the diagonal, and facing left reverses both.
    ChaseVelocityZ(*character.Torso(), velocityX, share);
}

void MobileMovementStateDiagonal::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics&,
                                           float) {
    if (!input.HoldingLeft() && !input.HoldingRight()) {
        ChaseVelocityX(*character.Torso(), 0, 24 * Time::Delta());
        return;
    }
    character.CalculateFacingDirection();
    LerpToVelocity(character, character.RunSpeed() * static_cast<float>(character.FacingDirection()));
}

}  // namespace game
