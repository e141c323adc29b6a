/*
 * Brakes the torso through its base state and, once the time has passed duration, forces the
 * character into nextState.
 */
#include "game/moves/relay_movement_state.h"

#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"

namespace game {

void RelayMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                  float time) {
    SlowMovementMovementState::RunState(character, input, physics, time);
    // The combo index is handed on, so nextState is started with the one this state had.
    if (time > duration) character.PlayMovementState(nextState, /*forceInterrupt*/ true, ComboIndex());
}

}  // namespace game
