// Steering bodies, and what colliders contain and touch.
#pragma once

#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"

namespace game::MiscExtensions {

// Turns the body's forward side towards a direction, by what its inertia asks for. Directions more than a quarter turn
// away pull no harder than their mirror image.
void AddAlignmentTorque(engine::RigidBody& rigidbody, engine::Vec3 targetDirection, float alignmentTorque,
                        engine::ForceMode forceMode);
// Also rolls it upright.
void AddAlignmentTorque(engine::RigidBody& rigidbody, engine::Vec3 targetDirection, float alignmentTorque,
                        float uprightingTorque, engine::ForceMode forceMode);

// Changes the velocity, by at most maxDistance, towards one that leads to the target; the more the farther away. True
// when the body will get there within a second.
bool LerpTowards(engine::RigidBody& rigidbody, engine::Vec3 target, float speed, float maxDistance);
bool LerpTowards(engine::RigidBody& rigidbody, engine::Vec3 target, engine::Vec3 worldPosition, float speed,
                 float maxDistance);

using Colliders = std::vector<engine::Collider*>;
void IgnoreCollisions(const Colliders& colliders, const Colliders& otherColliders, bool ignore);
inline void IgnoreCollisions(const Colliders& colliders, engine::Collider& otherCollider, bool ignore) {
    IgnoreCollisions(colliders, Colliders{&otherCollider}, ignore);
}
inline void IgnoreCollisions(engine::Collider& collider, const Colliders& otherColliders, bool ignore) {
    IgnoreCollisions(Colliders{&collider}, otherColliders, ignore);
}

bool ContainsPoint(const engine::Collider& collider, engine::Vec3 point);
bool IsColliding(const engine::Collider& collider, const engine::Collider& otherCollider);

inline float GetVolume(const engine::Bounds& bounds) {
    return bounds.Size().x * bounds.Size().y * bounds.Size().z;
}

}  // namespace game::MiscExtensions
