// Turns a body's up axis towards the world's with two opposite pushes, so that a figure of loose joints stands.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class HoldUpright : public Component {
    DESIGNED(HoldUpright, upwardDirection, force5, offset)
public:
    Vec3 upwardDirection = Up;
    float force5 = 50;
    Vec3 offset = Up;  // lever arm, in the body's own space

    void OnStart() override;
    void OnPhysicsStep() override;

private:
    Ref<RigidBody> _rigidbody;
};

}  // namespace game
