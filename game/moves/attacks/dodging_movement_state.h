// A roll through everybody: nothing touches the fighter, and he shoves aside whoever stands where he comes up.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class DodgingMovementState : public CharacterMovementState {
    DESIGNED(DodgingMovementState, forceDodgeTime, spinForce, rollSpeed)
public:
    float forceDodgeTime = 1;
    float spinForce = 22;
    float rollSpeed = 6;

    // Once each, everybody near the point.
    static void KnockAwayEnemies(const CharacterMovement& character, Vec3 worldDodgePoint, float range);

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    bool IsDodging() const override { return true; }

private:
    static void StopRolling(CharacterMovement& character);
    bool _hasShovedEnemies = false;
};

}  // namespace game
