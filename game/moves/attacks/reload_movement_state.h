// Gives other moves of the hero their ammunition back, one round at a time.
#pragma once

#include "game/moves/slow_movement_movement_state.h"

namespace game {

class ReloadMovementState : public SlowMovementMovementState {
    DESIGNED(ReloadMovementState, reloadForMovesCount, upgradeForMovesCount)
public:
    int reloadForMovesCount = 1;   // rounds in all; the copy counts them down
    int upgradeForMovesCount = 0;  // shots that will be the better ones

    void PerformAction(CharacterMovement& character, CharacterPhysics& physics, int actionCount,
                       const AnimationMessageData* data) override;
};

}  // namespace game
