/*
 * Mirrors a rotation through its forward and up axes, and takes a matrix's scale from its columns.
 */
#include "game/maths/quaternion_extensions.h"

namespace game {

engine::Quat QuaternionExtensions::Reflect(Quat rotation, Vec3 normal) {
    // Needs a normal of length 1: (1, -1, 0) across (0, 1, 0) becomes (1, 1, 0).
    const auto reflected = [normal](Vec3 v) { return v - 2 * engine::Dot(v, normal) * normal; };
    return engine::LookRotation(reflected(GetForwardVector(rotation)), reflected(GetUpVector(rotation)));
}

engine::Vec3 MatrixExtensions::GetScale(const engine::Mat4& m) {  // the bottom row counts too
    return {glm::length(m[0]), glm::length(m[1]), glm::length(m[2])};
}

}  // namespace game
