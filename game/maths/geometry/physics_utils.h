// Common questions to the physical world.
#pragma once

#include "engine/core/component.h"
#include "engine/physics/physics.h"

namespace game::PhysicsUtils {

using engine::LayerMask;
using engine::Vec3;

inline bool Raycast(Vec3 from, Vec3 to, LayerMask layerMask) {  // something stands between the two
    return static_cast<bool>(engine::Physics::Raycast(from, to - from, engine::Distance(from, to), layerMask));
}
std::vector<engine::RayHit> RaycastAll(Vec3 from, Vec3 to, LayerMask layerMask);  // not by distance
inline int GetCollisionMatrixMask(int layer) {
    return static_cast<int>(engine::Physics::LayersThatCollideWith(layer).bits);
}

// What rays + 1 rays hit, spread over an angle from left to right with the normal up.
std::vector<engine::RayHit> FanCast(Vec3 origin, Vec3 direction, Vec3 normal, float angle, float distance, int rays,
                                    LayerMask layerMask);

// By the place of the component's object, not by its surface. Colliders may belong to objects below it.
template <class T, class Filter>
T* GetNearestInSphereWhen(Vec3 point, float radius, LayerMask layermask, Filter&& filter) {
    T* nearest = nullptr;
    float least = engine::Infinity;
    for (engine::Collider* const collider : engine::Physics::OverlapSphere(point, radius, layermask)) {
        T* const found = collider->template GetComponentInParents<T>();
        if (!found || !filter(*found)) continue;
        const float distance = engine::LengthSquared(found->Owner().Position() - point);
        if (!(distance < least)) continue;
        nearest = found;
        least = distance;
    }
    return nearest;
}
template <class T>
T* GetNearestInSphere(Vec3 point, float radius, LayerMask layermask) {
    return GetNearestInSphereWhen<T>(point, radius, layermask, [](const T&) { return true; });
}

}  // namespace game::PhysicsUtils
