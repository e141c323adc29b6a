/*
 * Puts a newcomer into his starting state, if there is one, and gives him a push that is mirrored
 * on the right half of the floor.
 */
#include "game/tower/waves/step_in.h"

#include "game/character/character_movement.h"
#include "game/character/forces/body_forces.h"
#include "game/moves/character_movement_state.h"

namespace game {

void StepIn(CharacterMovement& fighter, CharacterMovementState* startState, Vec3 velocity) {
    if (startState) fighter.PlayMovementState(startState, /*forceInterrupt*/ false);
    if (Length(velocity) <= 0.1f) return;
    // Mirrored before the facing is taken from it: 3 at x = 4 becomes -3, and he looks that way,
    // too.
    if (fighter.Owner().Position().x >= 0) velocity.x = -velocity.x;
    fighter.ForceFacingDirection(SideOf(velocity.x));
    fighter.AddVelocityToAllBodies(velocity);
}

}  // namespace game
