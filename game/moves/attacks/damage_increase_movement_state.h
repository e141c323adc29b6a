// A drink: the next moves strike twice as hard, and it may heal.
#pragma once

#include "game/moves/slow_movement_movement_state.h"

namespace game {

class DamageIncreaseMovementState : public SlowMovementMovementState {
    DESIGNED(DamageIncreaseMovementState, numberOfMoves, healing)
public:
    int numberOfMoves = 1;
    int healing = 0;

    void PerformAction(CharacterMovement& character, CharacterPhysics& physics, int actionCount,
                       const AnimationMessageData* data) override;
};

}  // namespace game
