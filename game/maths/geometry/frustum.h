// What a camera sees: the space between six planes, whose normals all point inwards.
#pragma once

#include "engine/core/maths.h"

namespace engine {
class Camera;
}

namespace game {

namespace MiscExtensions {
// Where the ray meets the plane strictly in front of its origin; the zero vector when it does not.
bool Raycast(const engine::Plane& plane, const engine::Ray& ray, engine::Vec3& intersectionPoint);
}  // namespace MiscExtensions

class Frustum {
    using Vec3 = engine::Vec3;
    using Plane = engine::Plane;
    using Ray = engine::Ray;

public:
    Frustum(Vec3 position, engine::Quat rotation, float nearClipDistance, float farClipDistance, float fieldOfView,
            float aspectRatio);
    explicit Frustum(const engine::Camera& camera);

    const Plane& FarPlane() const { return _planes[Far]; }
    const Plane& NearPlane() const { return _planes[Near]; }
    const Plane& LeftPlane() const { return _planes[Left]; }
    const Plane& RightPlane() const { return _planes[Right]; }
    const Plane& TopPlane() const { return _planes[Top]; }
    const Plane& BottomPlane() const { return _planes[Bottom]; }

    Vec3 FarTopLeftCorner() const { return _far.topLeft; }
    Vec3 FarTopRightCorner() const { return _far.topRight; }
    Vec3 FarBottomLeftCorner() const { return _far.bottomLeft; }
    Vec3 FarBottomRightCorner() const { return _far.bottomRight; }
    Vec3 NearTopLeftCorner() const { return _near.topLeft; }
    Vec3 NearTopRightCorner() const { return _near.topRight; }
    Vec3 NearBottomLeftCorner() const { return _near.bottomLeft; }
    Vec3 NearBottomRightCorner() const { return _near.bottomRight; }

    Ray TopLeftRay() const { return {_near.topLeft, _far.topLeft - _near.topLeft}; }
    Ray TopRightRay() const { return {_near.topRight, _far.topRight - _near.topRight}; }
    Ray BottomLeftRay() const { return {_near.bottomLeft, _far.bottomLeft - _near.bottomLeft}; }
    Ray BottomRightRay() const { return {_near.bottomRight, _far.bottomRight - _near.bottomRight}; }

    bool ContainsPoint(Vec3 point, float tolerance = 0) const;
    bool ContainsBounds(const engine::Bounds& bounds, float tolerance = 0) const;  // all of it
    float GetSignedDistanceToPoint(Vec3 point) const;                              // negative inside

    // Where the four edges meet a plane. All or none: when one misses it, all four are the zero vector.
    bool IntersectsPlane(const Plane& plane, Vec3& bottomLeftIntersection, Vec3& topLeftIntersection,
                         Vec3& bottomRightIntersection, Vec3& topRightIntersection) const;

private:
    struct Corners {
        Corners(Vec3 position, engine::Quat rotation, float distance, float halfHeight, float halfWidth);
        Vec3 topLeft, topRight, bottomLeft, bottomRight;
    };
    enum Side { Left, Right, Top, Bottom, Near, Far };

    Corners _far, _near;
    Plane _planes[6];
};

namespace MiscExtensions {
inline Frustum GetFrustum(const engine::Camera& camera) {
    return Frustum(camera);
}
}  // namespace MiscExtensions

}  // namespace game
