#include "game/character/forces/slow_for_time.h"

#include "engine/core/time.h"

namespace game {

void SlowForTime::OnCreate() {
    _rigidbody = GetComponent<RigidBody>();
}

void SlowForTime::OnPhysicsStep() {
    _time -= Time::Delta();
    if (_time <= 0) Destroy(this);
    // Never below 0: in a long step the speed would turn round and grow.
    else if (_rigidbody)
        Brake(*_rigidbody, std::max(0.0f, 1 - Time::Delta() * _slowM));
}

void SlowXForTime::Brake(RigidBody& body, float factor) {
    const Vec3 v = body.Velocity();
    body.SetVelocity({v.x * factor, v.y, v.z});
}

void SlowAngularVelocityForTime::Brake(RigidBody& body, float factor) {
    body.SetAngularVelocity(body.AngularVelocity() * factor);
}

}  // namespace game
