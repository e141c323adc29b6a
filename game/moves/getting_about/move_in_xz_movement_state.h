// Walks freely about the floor, into the depth too.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/moves/character_movement_state.h"

namespace game {

// KeepHeight is const and gets only the torso, so whatever else it needs must come from the tuning
// values here. All five fields are named in DESIGNED, and the class keeps no running data of its
// own between steps.
class MoveInXZMovementState : public CharacterMovementState {
    DESIGNED(MoveInXZMovementState, lerpSpeedStrength, facingForce, height, maintainHeightForce, limitYVelocityLerpM)
public:
    float lerpSpeedStrength = 12;
    float facingForce = 40;
    float height = 1;
    float maintainHeightForce = 100;  // 0: the hips are held otherwise
    float limitYVelocityLerpM = 22;

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;

private:
    void KeepHeight(RigidBody& torso) const;
};

}  // namespace game
