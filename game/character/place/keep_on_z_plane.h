// Pulls a body back to its depth plane, so that fighters thrown about still meet.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class KeepOnZPlane : public Component {
    DESIGNED(KeepOnZPlane, zPos, force)
public:
    float zPos = 0;
    float force = 10;  // too little: thrown bodies miss each other; too much: they shiver on the plane

    void OnStart() override;
    void OnPhysicsStep() override;

private:
    Ref<RigidBody> _rigidbody;
};

}  // namespace game
