/*
 * Hands TurnAxisTowards a strength scaled by the step's length in every physics step, and does
 * nothing without a rigid body.
 */
#include "game/character/posture/hold_upright.h"

#include "engine/core/time.h"
#include "game/character/forces/body_forces.h"

namespace game {

void HoldUpright::OnStart() {
    _rigidbody = GetComponent<RigidBody>();
    if (_rigidbody) _rigidbody->SetMaxAngularVelocity(100);
}

void HoldUpright::OnPhysicsStep() {
    if (_rigidbody) TurnAxisTowards(*_rigidbody, offset, upwardDirection * (Time::Delta() * force5));
}

}  // namespace game
