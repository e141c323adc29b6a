// He hangs in the air for a moment and then shoots off, head first, the way he moved.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class HumanBulletMovementState : public CharacterMovementState {
    DESIGNED(HumanBulletMovementState, facingForce, duration, launchTime, launchSpeed, launchSound)
public:
    float facingForce = 100;  // brings the body in line with its flight
    float duration = 0.5f;
    float launchTime = 0.3f;
    float launchSpeed = 5;
    Ref<EffectSoundBank> launchSound;

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;

private:
    void Launch(CharacterMovement& character);
    void PointHeadFirst(CharacterMovement& character) const;

    Vec3 direction = Zero;
    bool _hasLaunched = false;
};

}  // namespace game
