/*
 * Builds the viewing volume once, as eight corners and the six planes through them, and answers
 * every later question from those. The containment and distance tests read the planes and rely on
 * their normals pointing inwards, so a negative plane distance means outside. IntersectsPlane
 * instead follows the rays from the near corners through the far ones.
 */
#include "game/maths/geometry/frustum.h"

#include <algorithm>

#include "engine/render/camera.h"

namespace game {

bool MiscExtensions::Raycast(const engine::Plane& plane, const engine::Ray& ray, engine::Vec3& intersectionPoint) {
    intersectionPoint = engine::Zero;
    const float approach = engine::Dot(plane.normal, ray.direction);
    if (engine::Approximately(approach, 0)) return false;
    // Negative for a plane behind the ray. From 4 above a plane, straight down, it is -4 / -1 = 4.
    const float distance = -plane.DistanceTo(ray.origin) / approach;
    if (!(distance > 0)) return false;
    intersectionPoint = ray.At(distance);
    return true;
}

Frustum::Corners::Corners(Vec3 position, engine::Quat rotation, float distance, float halfHeight, float halfWidth) {
    const Vec3 centre = position + rotation * engine::Forward * distance;
    const Vec3 up = rotation * engine::Up * halfHeight, right = rotation * engine::Right * halfWidth;
    topLeft = centre + up - right;
    topRight = centre + up + right;
    bottomLeft = centre - up - right;
    bottomRight = centre - up + right;
}

static float HalfHeight(float distance, float fieldOfView) {
    // The field of view is the full vertical angle in degrees: 90 at distance 10 gives tan(45) *
    // 10 = 10, and an aspect ratio of 1.5 then makes the half width 15.
    return std::tan(fieldOfView * engine::DegToRad * 0.5f) * distance;
}

// The planes must stand in the order of the Side enumeration, which indexes them, and the order of
// the three points in each decides which way its normal faces. The corners are declared before the
// planes because the planes are made from them. The near distance must not be 0, or its corners
// fall together and span no plane.
Frustum::Frustum(Vec3 position, engine::Quat rotation, float nearClipDistance, float farClipDistance, float fieldOfView,
                 float aspectRatio)
    : _far(position, rotation, farClipDistance, HalfHeight(farClipDistance, fieldOfView),
           HalfHeight(farClipDistance, fieldOfView) * aspectRatio),
      _near(position, rotation, nearClipDistance, HalfHeight(nearClipDistance, fieldOfView),
            HalfHeight(nearClipDistance, fieldOfView) * aspectRatio),
      _planes{
          {_far.topLeft, _far.bottomLeft, _near.bottomLeft},  {_far.topRight, _near.topRight, _near.bottomRight},
          {_far.topRight, _far.topLeft, _near.topRight},      {_far.bottomLeft, _far.bottomRight, _near.bottomRight},
          {_near.bottomRight, _near.topRight, _near.topLeft}, {_far.topLeft, _far.topRight, _far.bottomRight}} {}

Frustum::Frustum(const engine::Camera& camera)
    : Frustum(camera.Owner().Position(), camera.Owner().Rotation(), camera.nearPlane, camera.farPlane,
              camera.fieldOfView, camera.Aspect()) {}

bool Frustum::ContainsPoint(Vec3 point, float tolerance) const {
    // Tolerance widens the volume on all sides: a point 0.3 outside passes with 0.5.
    return std::none_of(std::begin(_planes), std::end(_planes),
                        [&](const Plane& plane) { return plane.DistanceTo(point) + tolerance < 0; });
}

bool Frustum::ContainsBounds(const engine::Bounds& bounds, float tolerance) const {
    for (int corner = 0; corner < 8; ++corner) {
        // The three bits of the number choose the signs: corner 5 is (1, -1, 1). Testing corners
        // is enough, since the volume is convex.
        const Vec3 side((corner & 1) != 0 ? 1 : -1, (corner & 2) != 0 ? 1 : -1, (corner & 4) != 0 ? 1 : -1);
        if (!ContainsPoint(bounds.centre + bounds.extents * side, tolerance)) return false;
    }
    return true;
}

float Frustum::GetSignedDistanceToPoint(Vec3 point) const {
    float nearest = engine::Infinity;
    for (const Plane& plane : _planes) nearest = std::min(nearest, plane.DistanceTo(point));
    // Inside, a point 2 from its closest plane gives -2; outside, the plane overshot furthest
    // counts.
    return -nearest;
}

bool Frustum::IntersectsPlane(const Plane& plane, Vec3& bottomLeftIntersection, Vec3& topLeftIntersection,
                              Vec3& bottomRightIntersection, Vec3& topRightIntersection) const {
    if (MiscExtensions::Raycast(plane, BottomLeftRay(), bottomLeftIntersection) &&
        MiscExtensions::Raycast(plane, TopLeftRay(), topLeftIntersection) &&
        MiscExtensions::Raycast(plane, BottomRightRay(), bottomRightIntersection) &&
        MiscExtensions::Raycast(plane, TopRightRay(), topRightIntersection))
        return true;
    // The tests stop at the first miss, when earlier points are already filled in.
    bottomLeftIntersection = topLeftIntersection = bottomRightIntersection = topRightIntersection = engine::Zero;
    return false;
}

}  // namespace game
