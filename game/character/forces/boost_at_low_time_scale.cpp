#include "game/character/forces/boost_at_low_time_scale.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/combat/time_manager.h"

namespace game {

void BoostAtLowTimeScale::OnCreate() {
    _rigidbody = GetComponent<RigidBody>();
    _character = GetComponentInParents<CharacterMovement>();
    if (_rigidbody && extraSolverSteps > 0)
        _rigidbody->SetSolverIterations(Physics::SolverIterations() + extraSolverSteps);
}

bool BoostAtLowTimeScale::MayBoost() const {
    const TimeManager* const clock = TimeManager::Find();
    return clock && clock->IsSlowMo() && _character && !_character->IsStunned() && !_character->IsDodging();
}

void BoostAtLowTimeScale::SetSlowMo(bool on) {
    if (_isSlowMo == on) return;
    _isSlowMo = on;
    if (_animator) _animator->speed = 1;
    _rigidbody->SetSolverIterations(Physics::SolverIterations() + extraSolverSteps + (on ? 7 : 0));
}

void BoostAtLowTimeScale::OnPhysicsStep() {
    if (!_rigidbody) return;
    SetSlowMo(MayBoost());
    if (!_isSlowMo) return;
    // Not only once: moves with a pace of their own, such as every run, leave the usual one behind.
    if (_animator && _animator->speed == 1) _animator->speed = 1.2f;
    const float step = Time::Delta();
    const Vec3 v = _rigidbody->Velocity();
    // The spin is taken as degrees though it is in radians: a hint of a turn is all that is wanted.
    Owner().SetPlace(Owner().Position() + Vec3(v.x, v.y * _boostVerticalM, v.z) * (step * 0.7f),
                     Owner().Rotation() * Euler(_rigidbody->AngularVelocity() * (step * 3)));
}

}  // namespace game
