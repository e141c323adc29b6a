/*
 * Passes numberOfDeaths to the Experience object when the clip's action fires; with no such object
 * found, nothing happens.
 */
#include "game/moves/attacks/experience_increase_movement_state.h"

#include "game/progression/experience.h"

namespace game {

void ExperienceIncreaseMovementState::PerformAction(CharacterMovement&, CharacterPhysics&, int,
                                                    const AnimationMessageData*) {
    if (Experience* const experience = Experience::Find()) experience->DoubleExperienceFor(numberOfDeaths);
}

}  // namespace game
