// More of MathUtils: points on circles, projections, intersections, rotations between frames, a hanging rope.
//
// A ray stands for its whole line here: what lies behind its origin counts too.
#pragma once

#include <vector>

#include "game/maths/geometry/line.h"
#include "game/maths/math_utils.h"

namespace game::MathUtils {

using engine::Plane;
using engine::Ray;

// ---- circles and directions, in degrees

Vec3 GetPointOnCircle(Vec3 center, float radius, float angle);  // clockwise from up, facing the screen
Vec3 GetPointOnCircle(Vec3 center, float radius, Vec3 normal, float angle);
Vec3 GetPointOnUnitCircle(float angle, Vec3 normal);  // this circle contains the normal instead of lying across it
Vec3 GetEulerDirection(float eulerX, float eulerY,
                       float eulerZ);  // from +x, turned about z by eulerY, raised by eulerX
inline Vec3 GetEulerDirection(Vec3 eulerAngles) {
    return GetEulerDirection(eulerAngles.x, eulerAngles.y, eulerAngles.z);
}
// For a camera that goes round something and looks at it.
Vec3 GetOrbitalPosition(Vec3 focalPoint, float distance, float horizontalAngle, float verticalAngle);
Vec3 ClampVectorToDirection(Vec3 vector, Vec3 clampDirection, float maxAngleDifference);  // keeps its length
float VectorMagnitudeInDirection(Vec3 vector, Vec3 direction);                            // negative against it

// ---- the nearest points

Vec3 ProjectPointOnRay(const Ray& ray, Vec3 point);
Vec3 ProjectPointOnLineSegment(const Line3& line, Vec3 point);
int CheckPointRelativeToLineSegment(const Line3& line, Vec3 point);  // -1 before it, 0 beside it, 1 beyond it
Vec3 ProjectPointOnPlane(const Plane& plane, Vec3 point);
Vec3 ProjectVectorOnPlane(const Plane& plane, Vec3 vector);
bool IsPointOnRay(Vec3 point, const Ray& ray);  // within about 0.03
bool IsPointOnLineSegment(const Line3& line, Vec3 point);
float ShortestDistanceFromPointToRay(Vec3 point, const Ray& ray);

// ---- intersections. Without one the results are the zero vector, or the ray upwards from there

bool CheckRayPlaneIntersection(const Ray& ray, const Plane& plane, Vec3& intersectionPoint);
// Only within one unit in front of rayA's origin.
bool CheckRayRayIntersection(const Ray& rayA, const Ray& rayB, Vec3& intersectionPoint);
bool CheckClosestPointsOnTwoRays(const Ray& rayA, const Ray& rayB, Vec3& closestPointOnRayA, Vec3& closestPointOnRayB);
bool CheckPlanePlaneIntersection(const Plane& planeA, const Plane& planeB, Ray& intersectingRay);
// There is no one point where lines overlap.
bool LineSegementsIntersect(const Line2& lineA, const Line2& lineB, Vec2& intersectionPoint,
                            bool considerCollinearOverlapAsIntersection = false);
bool LineSegementsIntersect(const Line2& lineA, const Line2& lineB,
                            bool considerCollinearOverlapAsIntersection = false);

// ---- angles between vectors, in radians

float DotProductSigned(Vec3 vectorA, Vec3 vectorB,
                       Vec3 normal);  // above 0: B is clockwise from A, seen along the normal
float VectorAngleSigned(Vec3 vectorA, Vec3 vectorB, Vec3 normal);
float VectorPlaneAngle(Vec3 vector, const Plane& plane);  // of a unit vector
float DotProductAngle(Vec3 vectorA, Vec3 vectorB);        // of unit vectors

// ---- rotations

// From one pair of forward and up to another.
Quat LookRotationExtended(Vec3 forward, Vec3 up, Vec3 worldForward, Vec3 worldUp);
// What has been turned at t on the way from a to b, the twist about an axis and the swing of the axis each at an even
// pace. No rotation at 0, all that leads from a to b at 1.
Quat Sterp(Quat a, Quat b, Vec3 twistAxis, float t);

// ---- a rope between two points, its length cut into segments. Between two points on one vertical: only the end

void CalculateCatenaryPoints(Vec3 start, Vec3 end, float length, int segments, std::vector<Vec3>& points);
std::vector<Vec3> CalculateCatenaryPoints(Vec3 start, Vec3 end, float length, int segments);

}  // namespace game::MathUtils

namespace game::PlaneExtensions {

inline engine::Vec3 GetOrigin(const engine::Plane& plane) {  // its point nearest to the world's
    return -plane.normal * plane.distance;
}
inline bool IntersectsPlane(const engine::Plane& plane, const engine::Plane& otherPlane, engine::Ray& intersectingRay) {
    return MathUtils::CheckPlanePlaneIntersection(plane, otherPlane, intersectingRay);
}

}  // namespace game::PlaneExtensions

namespace game::RayExtensions {

inline Line3 ToLine(const engine::Ray& ray, float length) {
    return {ray.origin, ray.At(length)};
}
inline Line2 ToLine(const Ray2& ray, float length) {
    return {ray.origin, ray.origin + ray.direction * length};
}
inline bool IntersectsPlane(const engine::Ray& ray, const engine::Plane& plane, engine::Vec3& intersectionPoint) {
    return MathUtils::CheckRayPlaneIntersection(ray, plane, intersectionPoint);
}
inline bool CheckRayRayIntersection(const engine::Ray& ray, const engine::Ray& otherRay,
                                    engine::Vec3& intersectionPoint) {
    return MathUtils::CheckRayRayIntersection(ray, otherRay, intersectionPoint);
}
inline bool CheckClosestPointToRay(const engine::Ray& ray, const engine::Ray& otherRay, engine::Vec3& closestPoint) {
    engine::Vec3 pointOnOther;
    return MathUtils::CheckClosestPointsOnTwoRays(ray, otherRay, closestPoint, pointOnOther);
}

}  // namespace game::RayExtensions

namespace game::VectorExtensions {

inline engine::Vec3 ProjectedOnRay(engine::Vec3 point, const engine::Ray& ray) {
    return MathUtils::ProjectPointOnRay(ray, point);
}
inline engine::Vec3 ProjectedOnLineSegment(engine::Vec3 point, const Line3& line) {
    return MathUtils::ProjectPointOnLineSegment(line, point);
}
inline float AngleWithPlane(engine::Vec3 vector, const engine::Plane& plane) {
    return MathUtils::VectorPlaneAngle(vector, plane);
}
inline bool IsOnLineSegment(engine::Vec3 point, const Line3& line) {
    return MathUtils::IsPointOnLineSegment(line, point);
}
inline bool IsOnRay(engine::Vec3 point, const engine::Ray& ray) {
    return MathUtils::IsPointOnRay(point, ray);
}
inline float DistanceToRay(engine::Vec3 point, const engine::Ray& ray) {
    return MathUtils::ShortestDistanceFromPointToRay(point, ray);
}

}  // namespace game::VectorExtensions
