// What a camera can see: the space between six planes.
#pragma once

#include "engine/core/maths.h"

namespace engine {

class Frustum {
public:
    explicit Frustum(const Mat4& viewProjection) {
        const Mat4 rows = glm::transpose(viewProjection);
        for (int i = 0; i < 3; ++i) {
            _planes[i * 2] = rows[3] + rows[i];
            _planes[i * 2 + 1] = rows[3] - rows[i];
        }
        for (Vec4& plane : _planes) plane /= Length(Vec3(plane));
    }

    // Never says no to what can be seen; may say yes to something just beyond a corner.
    bool Meets(const Bounds& box) const {
        for (const Vec4& plane : _planes) {
            const Vec3 normal(plane);
            if (Dot(normal, box.centre) + Dot(glm::abs(normal), box.extents) + plane.w < 0) return false;
        }
        return true;
    }

private:
    Vec4 _planes[6];
};

}  // namespace engine
