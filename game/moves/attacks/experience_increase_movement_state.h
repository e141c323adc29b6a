// The next knock-outs count twice.
#pragma once

#include "game/moves/slow_movement_movement_state.h"

namespace game {

class ExperienceIncreaseMovementState : public SlowMovementMovementState {
    DESIGNED(ExperienceIncreaseMovementState, numberOfDeaths)
public:
    // Read on each action and passed on as it is, so the meaning of 0 or less is up to
    // Experience::DoubleExperienceFor.
    int numberOfDeaths = 1;

    void PerformAction(CharacterMovement& character, CharacterPhysics& physics, int actionCount,
                       const AnimationMessageData* data) override;
};

}  // namespace game
