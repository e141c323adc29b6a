/*
 * Plays the inherited clip on even counts and the alternate on odd ones; the count rises even when
 * nothing is played.
 */
#include "game/moves/alternating_animation_movement_state.h"

#include "game/character/character_physics.h"

namespace game {

void AlternatingAnimationMovementState::PlayAnimation(CharacterMovement&, CharacterPhysics& physics) {
    if (!fullBodyAnimationState.empty() && physics.animator)
        physics.animator->Play(_playCount % 2 != 0 ? _alternateAnimationName : fullBodyAnimationState);
    ++_playCount;
}

}  // namespace game
