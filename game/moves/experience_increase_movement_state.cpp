/*
 * Adds this move's numberOfDeaths to the shared double XP count when its action fires, if an
 * Experience instance exists.
 */
#include "game/moves/experience_increase_movement_state.h"

#include "game/progression/experience.h"

namespace game {

void ExperienceIncreaseMovementState::PerformAction(CharacterMovement&, CharacterPhysics&, int,
                                                    const AnimationMessageData*) {
    if (Experience::HasInstance()) Experience::Instance()->numberOfDoubleXPDeaths += numberOfDeaths;
}

}  // namespace game
