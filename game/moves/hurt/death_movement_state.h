// Drops with a last turn. How long he lies there: `Health::RemoveCorpse`.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class DeathMovementState : public CharacterMovementState {
    DESIGNED(DeathMovementState)
public:
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
};

}  // namespace game
