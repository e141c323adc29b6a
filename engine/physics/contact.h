// What a component is told when a collider of its object touches another one, or a trigger.
#pragma once

#include <span>

#include "engine/core/maths.h"

namespace engine {

class Collider;
class RigidBody;
class SceneObject;

struct ContactPoint {
    Vec3 point = Zero;
    Vec3 normal = Up;      // from the other collider towards the receiver: a floor's points up
    float separation = 0;  // below 0 the two overlap by that much
};

// One pair of colliders. It goes to every component of the receiving body's object, disabled ones too; without a body,
// to those of the collider's object. Valid during the call only.
struct Contact {
    Collider* collider = nullptr;  // the receiver's own
    // The other side. All three are none only in an end or exit that came because it was destroyed.
    Collider* other = nullptr;
    RigidBody* otherBody = nullptr;        // also none when it has no body, as walls have
    SceneObject* otherObject = nullptr;    // the body's object, else the collider's
    Vec3 relativeVelocity = Zero;          // the other's minus the receiver's, from before the solver changed them
    std::span<const ContactPoint> points;  // at least one in a begin or stay; none for triggers and ends
};

}  // namespace engine
