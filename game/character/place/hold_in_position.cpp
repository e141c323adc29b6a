/*
 * Puts the object back at its starting place in each physics step until _holdTime runs out,
 * clearing the velocity so that none has built up on release.
 */
#include "game/character/place/hold_in_position.h"

#include "engine/core/time.h"

namespace game {

void HoldInPosition::OnStart() {
    _rigidbody = GetComponent<RigidBody>();
    _startPosition = Owner().Position();
    _startRotation = Owner().Rotation();
}

void HoldInPosition::OnPhysicsStep() {
    if (_holdTime <= 0) return;
    _holdTime -= Time::Delta();
    if (_rigidbody) _rigidbody->SetVelocity(Zero);
    Owner().SetPlace(_startPosition, _startRotation);
}

}  // namespace game
