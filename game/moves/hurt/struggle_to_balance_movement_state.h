// Runs on while the legs give way.
#pragma once

#include "game/moves/getting_about/mobile_movement_state.h"

namespace game {

class StruggleToBalanceMovementState : public MobileMovementState {
    DESIGNED(StruggleToBalanceMovementState)
public:
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
};

}  // namespace game
