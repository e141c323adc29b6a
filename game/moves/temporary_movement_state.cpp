/*
 * Waits until duration has passed, then releases control and asks ConsiderExitingState whether to
 * end.
 */
#include "game/moves/temporary_movement_state.h"

#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"

namespace game {

void TemporaryMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                      float time) {
    if (time <= duration) return;
    // Runs again at each later step for as long as the state goes on.
    ReleaseControl();
    ConsiderExitingState(character, input, physics, time);
}

void TemporaryMovementState::ConsiderExitingState(CharacterMovement& character, CharacterInput&, CharacterPhysics&,
                                                  float) {
    // Virtual, so a derived state can put its own condition for leaving here and keep the timing.
    if (alwaysExitState) character.ExitState();
}

}  // namespace game
