// Pushes the body on its object in every physics step for a while, then removes itself. Every limb impulse of attacks,
// reactions and clips goes through it, so a push outlives the move that gave it.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class AddForceForTime : public Component {
    DESIGNED(AddForceForTime, force, time, delay, localOffset, useLocalOffset, useVelocityChange, useLocalDirection)
public:
    Vec3 force = Zero;  // a second; world axes unless useLocalDirection
    float time = 0.3f;
    float delay = 0;
    Vec3 localOffset = Zero;
    bool useLocalOffset = false;  // else at the centre of mass
    bool useVelocityChange = false;
    bool useLocalDirection = false;

    // At a point of the body. Each call adds a further push.
    static AddForceForTime& AddForce(SceneObject& object, Vec3 force, Vec3 offset, float time, bool useVelocityChange);
    // At the centre. An object that is being pushed already keeps its push, and this call adds none.
    static AddForceForTime& AddForce(SceneObject& object, Vec3 force, float time, bool useVelocityChange);

    void SetLocalOffset(Vec3 position);
    void SetLocalDirection() { useLocalDirection = true; }

    void OnStart() override;
    void OnPhysicsStep() override;

private:
    static AddForceForTime& Add(SceneObject& object, Vec3 force, float time, bool useVelocityChange);

    Ref<RigidBody> _body;
};

}  // namespace game
