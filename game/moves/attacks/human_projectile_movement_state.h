// Somebody who was called up from behind the fight: he rises, turns head first to the hero, comes forward into the
// fighting plane and is flung at him.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class HumanProjectileMovementState : public CharacterMovementState {
    DESIGNED(HumanProjectileMovementState, humanProjectileSpeed, startAdjustingHeight, facingForce, riseSpeed,
             diveState)
public:
    float humanProjectileSpeed = 15;
    float startAdjustingHeight = 3;  // off the ground; he turns to the hero from there on
    float facingForce = 0.3f;
    float riseSpeed = 5;
    Ref<CharacterMovementState> diveState;

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void CopyValues(const CharacterMovementState& copyPrefab) override;  // they all rise at the same speed

private:
    void Rise(CharacterMovement& character, CharacterPhysics& physics);
    void AimAtHero(CharacterMovement& character);
    void ComeForward(CharacterMovement& character);
    void Fling(CharacterMovement& character);

    bool _hasRisen = false;
    Vec3 _toHero = Zero;
};

}  // namespace game
