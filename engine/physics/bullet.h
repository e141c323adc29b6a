// Our values as Bullet's and back.
#pragma once

#include <LinearMath/btTransform.h>

#include "engine/physics/collider_shape.h"

namespace engine {

inline btVector3 ToBullet(Vec3 v) {
    return {v.x, v.y, v.z};
}
inline Vec3 FromBullet(const btVector3& v) {
    return {v.x(), v.y(), v.z()};
}
inline btMatrix3x3 ToBullet(const Mat3& m) {  // ours goes column by column
    return {m[0][0], m[1][0], m[2][0], m[0][1], m[1][1], m[2][1], m[0][2], m[1][2], m[2][2]};
}
inline btTransform PlaceOf(const ColliderShape& shape) {
    return btTransform(ToBullet(shape.Axes()), ToBullet(shape.Position()));
}

}  // namespace engine
