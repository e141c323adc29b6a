/*
 * A move that only waits: it leaves itself on the first run step after a quarter of a second, and
 * its action does no more than log an error.
 */
#include "game/moves/fire_gun_movement_state.h"

#include "engine/core/log.h"
#include "game/character/character_movement.h"

namespace game {

void FireGunMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    CharacterMovementState::EnterState(character, input, physics);
}

void FireGunMovementState::RunState(CharacterMovement& character, CharacterInput&, CharacterPhysics&, float time) {
    if (time > 0.25f) character.ExitState();
}

void FireGunMovementState::PerformAction(CharacterMovement&, CharacterPhysics&, int, const AnimationMessageData*) {
    Log::Error("No weapon found");
}

}  // namespace game
