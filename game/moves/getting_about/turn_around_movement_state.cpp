/*
 * Brakes the sideways run and holds the character in this state until his trunk points to the side
 * he is meant to face.
 */
#include "game/moves/getting_about/turn_around_movement_state.h"

#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"

namespace game {

void TurnAroundMovementState::RunState(CharacterMovement& character, CharacterInput&, CharacterPhysics&, float) {
    ChaseVelocityX(*character.Torso(), 0, 24 * Time::Delta());
    // Only the side counts, so passing the middle is enough, not a finished turn.
    if (character.FacingDirection() == SideOf(character.Torso()->Owner().ForwardAxis().x)) character.ExitState();
}

}  // namespace game
