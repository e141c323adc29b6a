// Pins a body to where it began for its first seconds.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class HoldInPosition : public Component {
    DESIGNED(HoldInPosition, _holdTime)
public:
    void OnStart() override;
    void OnPhysicsStep() override;

private:
    float _holdTime = 2;

    Ref<RigidBody> _rigidbody;
    Vec3 _startPosition = Zero;
    Quat _startRotation = Quat(1, 0, 0, 0);
};

}  // namespace game
