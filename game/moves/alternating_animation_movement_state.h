// Two clips that take turns, whoever plays them.
#pragma once

#include "engine/core/per_program.h"
#include "game/moves/slow_movement_movement_state.h"

namespace game {

class AlternatingAnimationMovementState : public SlowMovementMovementState {
    DESIGNED(AlternatingAnimationMovementState, _alternateAnimationName)
public:
    const std::string& AlternateAnimationName() const { return _alternateAnimationName; }
    void PlayAnimation(CharacterMovement& character, CharacterPhysics& physics) override;

private:
    std::string _alternateAnimationName;

    // Shared by all objects of this class, so the turn passes between characters: if one has just
    // played the first clip, the next to play gets its own alternate.
    inline static PerProgram<int> _playCount;
};

}  // namespace game
