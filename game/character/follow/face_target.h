// Turns a body towards a target, the heroes, the camera or a fixed direction.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class FaceTarget : public Component {
    DESIGNED(FaceTarget, target, force, offset, faceMainCamera, faceDirection, direction, angularDrag, facePlayers)
public:
    Ref<SceneObject> target;
    float force = 10;
    Vec3 offset = Forward;  // the body's axis that is turned
    bool faceMainCamera = false;
    bool faceDirection = false;
    Vec3 direction = Zero;
    float angularDrag = 0;
    bool facePlayers = false;

    void OnStart() override;
    void OnPhysicsStep() override;

private:
    Vec3 Direction() const;

    Ref<RigidBody> _rigidbody;
};

}  // namespace game
