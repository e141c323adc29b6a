// Vectors that the processor works on as a whole. The fourth part is 0 or of no account.
#pragma once

#include "engine/core/maths.h"

namespace engine {

using Float4 = float __attribute__((vector_size(16)));

inline Float4 ToFloat4(Vec3 v) {
    return Float4{v.x, v.y, v.z, 0};
}
inline Vec3 ToVec3(Float4 v) {
    return {v[0], v[1], v[2]};
}

inline float Sum(Float4 v) {
    const Float4 pairs = v + __builtin_shufflevector(v, v, 1, 0, 3, 2);
    return pairs[0] + pairs[2];
}
inline Float4 Cross(Float4 a, Float4 b) {
    const Float4 turned = a * __builtin_shufflevector(b, b, 1, 2, 0, 3) - __builtin_shufflevector(a, a, 1, 2, 0, 3) * b;
    return __builtin_shufflevector(turned, turned, 1, 2, 0, 3);
}

struct Matrix4 {
    Float4 x, y, z;  // columns

    Matrix4() = default;
    explicit Matrix4(const glm::mat3& m) : x(ToFloat4(m[0])), y(ToFloat4(m[1])), z(ToFloat4(m[2])) {}
    Float4 operator*(Float4 v) const {
        return x * __builtin_shufflevector(v, v, 0, 0, 0, 0) + y * __builtin_shufflevector(v, v, 1, 1, 1, 1) +
               z * __builtin_shufflevector(v, v, 2, 2, 2, 2);
    }
};

}  // namespace engine
