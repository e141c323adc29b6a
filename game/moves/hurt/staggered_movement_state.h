// Reels from a blow, and falls when it lifted him off his feet.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class StaggeredMovementState : public CharacterMovementState {
    DESIGNED(StaggeredMovementState, staggeredDuration, dampeningLerpM, dampeningDuration, fallState)
public:
    float staggeredDuration = 0.6f;
    float dampeningLerpM = 8;
    float dampeningDuration = 0.4f;
    Ref<CharacterMovementState> fallState;

    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
};

}  // namespace game
