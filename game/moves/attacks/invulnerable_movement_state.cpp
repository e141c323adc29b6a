/*
 * Makes the character's health invulnerable without a time limit on entry and sets that time to 0
 * on exit, so the protection fits a move of any length; a character without health just plays the
 * move.
 */
#include "game/moves/attacks/invulnerable_movement_state.h"

#include "game/character/character_movement.h"
#include "game/combat/health.h"

namespace game {

void InvulnerableMovementState::EnterState(CharacterMovement& character, CharacterInput& input,
                                           CharacterPhysics& physics) {
    CharacterMovementState::EnterState(character, input, physics);
    if (character.Health()) character.Health()->SetInvulnerable(Infinity);
}

void InvulnerableMovementState::ExitState(CharacterMovement& character, CharacterInput& input,
                                          CharacterPhysics& physics, float time) {
    CharacterMovementState::ExitState(character, input, physics, time);
    if (character.Health()) character.Health()->SetInvulnerable(0);
}

}  // namespace game
