// Gets up from the belly or the back: two pushes lever the trunk upright while the clip finds the feet.
#pragma once

#include "game/moves/slow_movement_movement_state.h"

namespace game {

class GetUpMovementState : public SlowMovementMovementState {
    DESIGNED(GetUpMovementState, getUpFrontAnimationState, getUpBackAnimationState, correctionForce, correctionTime)
public:
    std::string getUpFrontAnimationState, getUpBackAnimationState;
    float correctionForce = 200;
    float correctionTime = 0.4f;

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void PerformAction(CharacterMovement& character, CharacterPhysics& physics, int actionCount,
                       const AnimationMessageData* data) override;

private:
    bool gettingUpFromFront = false, gettingUpFromBack = false;
};

}  // namespace game
