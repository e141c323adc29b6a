// Vaults over what stands in the way: the hands push up from it for as long as it is there.
#pragma once

#include "game/moves/getting_about/mobile_movement_state.h"

namespace game {

class LedgeGrappleMovementState : public MobileMovementState {
    DESIGNED(LedgeGrappleMovementState)
public:
    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;

private:
    bool PullUp(CharacterMovement& character, float time) const;  // false when nothing is left to climb

    int climbingDirection = 1;
};

}  // namespace game
