// Has a clip of its own for who faces left.
#pragma once

#include "game/moves/slow_movement_movement_state.h"

namespace game {

class AlternateLeftRightMovementState : public SlowMovementMovementState {
    DESIGNED(AlternateLeftRightMovementState, leftStateName)
public:
    std::string leftStateName;  // none: no new clip begins

    void PlayAnimation(CharacterMovement& character, CharacterPhysics& physics) override;
};

}  // namespace game
