// Caps how fast a body falls.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class LimitFallSpeed : public Component {
    DESIGNED(LimitFallSpeed, maxFallSpeed)
public:
    float maxFallSpeed = -10;  // downwards, so below 0

    void OnStart() override { _rigidbody = GetComponent<RigidBody>(); }
    void OnPhysicsStep() override {
        if (!_rigidbody) return;
        const Vec3 v = _rigidbody->Velocity();
        if (v.y < maxFallSpeed) _rigidbody->SetVelocity({v.x, maxFallSpeed, v.z});
    }

private:
    Ref<RigidBody> _rigidbody;
};

}  // namespace game
