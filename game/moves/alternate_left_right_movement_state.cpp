/*
 * Picks the clip by the side the character faces: the inherited one for right, its own for left.
 */
#include "game/moves/alternate_left_right_movement_state.h"

#include "engine/core/log.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"

namespace game {

void AlternateLeftRightMovementState::PlayAnimation(CharacterMovement& character, CharacterPhysics& physics) {
    Log::Info("Play animation " + std::to_string(character.FacingDirection()));
    // A direction of 0 counts as right. Facing left without a clip name leaves the animator as it
    // is.
    if (character.FacingDirection() >= 0)
        SlowMovementMovementState::PlayAnimation(character, physics);
    else if (!leftStateName.empty() && physics.animator)
        physics.animator->Play(leftStateName);
}

}  // namespace game
