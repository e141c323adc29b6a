/*
 * The static calls put a component on the object and fill it in; its physics steps then wait out
 * the delay, push, and remove it when the time is up. Each push is scaled by the step, so a force
 * of 10 over 0.3 s adds up to about 3.
 */
#include "game/character/forces/add_force_for_time.h"

#include "engine/core/time.h"

namespace game {

AddForceForTime& AddForceForTime::AddForce(SceneObject& object, Vec3 force, Vec3 offset, float time,
                                           bool useVelocityChange) {
    AddForceForTime& push = Add(object, force, time, useVelocityChange);
    push.SetLocalOffset(offset);
    return push;
}

AddForceForTime& AddForceForTime::AddForce(SceneObject& object, Vec3 force, float time, bool useVelocityChange) {
    AddForceForTime* const running = object.GetComponent<AddForceForTime>();
    // The push that runs already is returned unchanged, so the new force and time are dropped.
    return running ? *running : Add(object, force, time, useVelocityChange);
}

AddForceForTime& AddForceForTime::Add(SceneObject& object, Vec3 force, float time, bool useVelocityChange) {
    AddForceForTime& push = object.AddComponent<AddForceForTime>();
    push.force = force;
    push.time = time;
    push.useVelocityChange = useVelocityChange;
    return push;
}

void AddForceForTime::SetLocalOffset(Vec3 position) {
    localOffset = position;
    useLocalOffset = true;
}

void AddForceForTime::OnStart() {
    _body = GetComponent<RigidBody>();
}

void AddForceForTime::OnPhysicsStep() {
    const float step = Time::Delta();
    if (delay > 0) {
        delay -= step;
        // The step that uses up the delay does not push yet.
        return;
    }
    time -= step;
    // A time of 0.05 with steps of 0.02 gives three pushes, the last when 0.01 is left.
    if (time <= 0) Destroy(this);  // this step still pushes
    if (!_body) return;
    const Vec3 push = (useLocalDirection ? Owner().DirectionToWorld(force) : force) * step;
    const ForceMode mode = useVelocityChange ? ForceMode::VelocityChange : ForceMode::Impulse;
    if (useLocalOffset)
        _body->AddForceAtLocal(push, localOffset, mode);
    else
        _body->AddForce(push, mode);
}

}  // namespace game
