// Runs at an enemy and then strikes.
#pragma once

#include "game/moves/slow_movement_movement_state.h"

namespace game {

class ChargeForwardMovementMovementState : public SlowMovementMovementState {
    DESIGNED(ChargeForwardMovementMovementState, attackState, chargeSpeed, furtherest, closest, maxDistance, maxTime,
             pausedStartTime, zOffset)
public:
    Ref<CharacterMovementState> attackState;
    float chargeSpeed = 20;
    bool furtherest = true;  // at the farthest enemy on the floor
    bool closest = false;    // else at the nearest; with neither, at x 0
    float maxDistance = 5;
    float maxTime = 2;
    float pausedStartTime = 0;
    float zOffset = 0;  // runs past people at this depth; more than 0.6, and enemies are pulled back to the plane

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void PerformAction(CharacterMovement& character, CharacterPhysics& physics, int actionCount,
                       const AnimationMessageData* data) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;

private:
    float FindTargetX(const CharacterMovement& character) const;
    void Strike(CharacterMovement& character);

    float targetX = 0;
    int direction = 1;
    float startingXPosition = 0;
};

}  // namespace game
