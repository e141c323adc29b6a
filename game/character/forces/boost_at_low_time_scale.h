// Moves and turns a body a little more than physics does while the game runs in slow motion, so that its fighter feels
// quicker than the world around it.
#pragma once

#include "engine/animation/animator.h"
#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class CharacterMovement;

class BoostAtLowTimeScale : public Component {
    DESIGNED(BoostAtLowTimeScale, extraSolverSteps, _boostVerticalM, _animator)
public:
    int extraSolverSteps = 0;

    void OnCreate() override;
    void OnPhysicsStep() override;

private:
    bool MayBoost() const;
    void SetSlowMo(bool on);

    float _boostVerticalM = 1;
    Ref<Animator> _animator;
    Ref<RigidBody> _rigidbody;
    Ref<CharacterMovement> _character;
    bool _isSlowMo = false;
};

}  // namespace game
