// The basic attack: one arm after the other, and the next punch may begin as soon as this one has swung.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/moves/character_movement_state.h"

namespace game {

class PunchMovementState : public CharacterMovementState {
    DESIGNED(PunchMovementState, fullBodyAnimationState2, punchSpeed)
public:
    std::string fullBodyAnimationState2 = "PunchRight";  // of every other punch
    float punchSpeed = 23;

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void PerformAction(CharacterMovement& character, CharacterPhysics& physics, int actionCount,
                       const AnimationMessageData* data) override;

private:
    int punchIndex = 0;
    Ref<RigidBody> _punchingFist, _otherFist;
    double swingTime = 0;
    bool hasSwung = false;
};

}  // namespace game
