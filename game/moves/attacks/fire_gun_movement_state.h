// One shot with what he holds. The clip fires it; the round is spent by another event of the clip.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class Weapon;

class FireGunMovementState : public CharacterMovementState {
    DESIGNED(FireGunMovementState)
public:
    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void PerformAction(CharacterMovement& character, CharacterPhysics& physics, int actionCount,
                       const AnimationMessageData* data) override;

private:
    Ref<Weapon> _weapon;
};

}  // namespace game
