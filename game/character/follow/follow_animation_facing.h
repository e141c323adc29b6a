// Turns the torso as the animated model is turned, mirrored to the side that the fighter faces: clips are made for one
// that faces -x.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class CharacterMovement;

class FollowAnimationFacing : public Component {
    DESIGNED(FollowAnimationFacing, animationTarget, force1, simpleFlip, forwardOffset, upwardOffset)
public:
    Ref<SceneObject> animationTarget;  // the bone whose axes are copied
    float force1 = 100;
    bool simpleFlip = true;  // mirrors x only, else the depth too
    Vec3 forwardOffset = Forward;
    Vec3 upwardOffset = Up;

    // Turns the torso there at once. False, and nothing, while the model looks straight into the depth.
    bool SnapFacing();

    void OnStart() override;
    void OnPhysicsStep() override;

private:
    Vec3 Mirrored(Vec3 axis, bool flipDepth) const;

    Ref<CharacterMovement> _movement;
    Ref<RigidBody> _rigidbody;
};

}  // namespace game
