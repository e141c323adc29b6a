// Brings a body to a depth at an even pace, locks it there and removes itself.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class LerpToZPosition : public Component {
    DESIGNED(LerpToZPosition, zTarget)
public:
    void SetZTarget(float z) { zTarget = z; }

    void OnStart() override;
    void OnFrame() override;

private:
    float zTarget = 0;

    float zCurrent = 0;
    Ref<RigidBody> _rigidbody;
};

}  // namespace game
