/*
 * Answers geometric questions with free functions that keep no state between calls. The simple
 * projections carry the others: a segment is handled as a ray first and then cut at its ends, and
 * the angle functions share one arc cosine. Intersection tests reset their output before anything
 * can fail, so a refused test never leaves an old value there. The circle functions take degrees,
 * while DotProductAngle and those built on it return radians.
 */
#include "game/maths/geometry/math_utils_geometry.h"

#include "game/maths/vector_extensions.h"

namespace game::MathUtils {

using engine::Cross;
using engine::Dot;
using engine::LengthSquared;
using engine::Normalized;
using engine::Zero;

// ---- circles and directions

Vec3 GetPointOnCircle(Vec3 center, float radius, float angle) {
    // Angle 0 points along y and grows towards x: 90 gives (radius, 0, 0) from the centre.
    const float a = angle * engine::DegToRad;
    return center + Vec3(std::sin(a), std::cos(a), 0) * radius;
}
Vec3 GetPointOnCircle(Vec3 center, float radius, Vec3 normal, float angle) {
    // The flat circle faces along z, so turning z onto the normal makes the circle face along the
    // normal.
    return center + engine::LookRotation(normal) * GetPointOnCircle(Zero, radius, angle);
}
Vec3 GetPointOnUnitCircle(float angle, Vec3 normal) {
    const float a = angle * engine::DegToRad;
    return engine::LookRotation(normal) * Vec3(std::sin(a), 0, std::cos(a));
}
Vec3 GetEulerDirection(float eulerX, float eulerY, float /*eulerZ*/) {
    const float x = eulerX * engine::DegToRad, y = eulerY * engine::DegToRad;
    // The first angle lifts towards z, the second turns from x towards y: (0, 90) gives (0, 1, 0).
    // The third would only roll about the result, so it is ignored.
    return Normalized(Vec3(std::cos(y) * std::cos(x), std::sin(y) * std::cos(x), std::sin(x)));
}
Vec3 GetOrbitalPosition(Vec3 focalPoint, float distance, float horizontalAngle, float verticalAngle) {
    // Held at straight up and straight down, so that the orbit cannot pass over a pole.
    const Quat rotation = engine::Euler(engine::Clamp(verticalAngle, -90.0f, 90.0f), horizontalAngle, 0);
    return focalPoint + rotation * Vec3(0, 0, -distance);
}
Vec3 ClampVectorToDirection(Vec3 vector, Vec3 clampDirection, float maxAngleDifference) {
    if (engine::Angle(vector, clampDirection) <= maxAngleDifference) return vector;
    // The axis turns the vector towards the clamp direction, so the negative angle leads from that
    // direction back towards the vector. With a limit of 30, a vector 50 away ends 30 away on the
    // same side, its length unchanged.
    const Quat turn = engine::AngleAxis(-maxAngleDifference, Cross(vector, clampDirection));
    return Normalized(turn * clampDirection) * engine::Length(vector);
}
float VectorMagnitudeInDirection(Vec3 vector, Vec3 direction) {
    // Negative when they oppose each other; (3, 4, 0) along (2, 0, 0) gives 5 * 0.6 = 3.
    return engine::Length(vector) * Dot(Normalized(vector), Normalized(direction));
}

// ---- the nearest points

Vec3 ProjectPointOnRay(const Ray& ray, Vec3 point) {
    // Needs a direction of length 1. The result may lie behind the origin.
    return ray.At(Dot(point - ray.origin, ray.direction));
}
int CheckPointRelativeToLineSegment(const Line3& line, Vec3 point) {
    const Vec3 offset = point - line.Start();
    // -1 is before or at the start, also for a line without length; 0 is within, 1 beyond the end.
    // The second test measures from the start in a straight line, so the point should already lie
    // on the line, as ProjectPointOnLineSegment ensures.
    if (!(Dot(offset, line.ToVector()) > 0)) return -1;
    return LengthSquared(offset) <= line.LengthSquared() ? 0 : 1;
}
Vec3 ProjectPointOnLineSegment(const Line3& line, Vec3 point) {
    const Vec3 projected = ProjectPointOnRay(line.ToRay(), point);
    const int side = CheckPointRelativeToLineSegment(line, projected);
    // On a line from (0, 0, 0) to (10, 0, 0), the point (12, 3, 0) projects to (12, 0, 0), is
    // beyond the end and gives (10, 0, 0).
    return side < 0 ? line.Start() : side > 0 ? line.End() : projected;
}
Vec3 ProjectPointOnPlane(const Plane& plane, Vec3 point) {
    return point - plane.normal * plane.DistanceTo(point);
}
Vec3 ProjectVectorOnPlane(const Plane& plane, Vec3 vector) {
    return vector - plane.normal * Dot(plane.normal, vector);
}
float ShortestDistanceFromPointToRay(Vec3 point, const Ray& ray) {
    return engine::Length(Cross(ray.direction, point - ray.origin));
}
bool IsPointOnRay(Vec3 point, const Ray& ray) {
    // The limit is a squared distance, so points up to about 0.03 away count.
    return LengthSquared(Cross(ray.direction, point - ray.origin)) < 0.001f;
}
bool IsPointOnLineSegment(const Line3& line, Vec3 point) {
    return LengthSquared(point - ProjectPointOnLineSegment(line, point)) < 0.001f;
}

// ---- intersections

bool CheckRayPlaneIntersection(const Ray& ray, const Plane& plane, Vec3& intersectionPoint) {
    intersectionPoint = Zero;
    const float approach = Dot(plane.normal, ray.direction);
    if (approach == 0) return false;
    // Unlike MiscExtensions::Raycast, this accepts a negative distance, so a plane behind the
    // origin is met too.
    intersectionPoint = ray.At(-plane.DistanceTo(ray.origin) / approach);
    return true;
}

bool CheckRayRayIntersection(const Ray& rayA, const Ray& rayB, Vec3& intersectionPoint) {
    intersectionPoint = Zero;
    const Vec3 between = rayB.origin - rayA.origin, across = Cross(rayA.direction, rayB.direction);
    if (!(std::fabs(Dot(between, across)) < 0.001f)) return false;
    const float distance = Dot(Cross(between, rayB.direction), across) / LengthSquared(across);
    // Parallel rays pass the test above and give 0 / 0 here; written this way round, the condition
    // refuses that NaN as well.
    if (!(distance >= 0 && distance <= 1)) return false;
    intersectionPoint = rayA.At(distance);
    return true;
}

bool CheckClosestPointsOnTwoRays(const Ray& rayA, const Ray& rayB, Vec3& closestPointOnRayA, Vec3& closestPointOnRayB) {
    closestPointOnRayA = closestPointOnRayB = Zero;
    const float a = LengthSquared(rayA.direction), b = Dot(rayA.direction, rayB.direction),
                e = LengthSquared(rayB.direction);
    // Zero for parallel directions, where no single pair of points is closest.
    const float d = a * e - b * b;
    if (d == 0) return false;
    const Vec3 between = rayA.origin - rayB.origin;
    const float c = Dot(rayA.direction, between), f = Dot(rayB.direction, between);
    // Ray A from zero along x and ray B from (3, 2, 5) along y give distances 3 and -2, so the
    // points are (3, 0, 0) and (3, 0, 5). Negative distances are allowed.
    closestPointOnRayA = rayA.At((b * f - c * e) / d);
    closestPointOnRayB = rayB.At((a * f - b * c) / d);
    return true;
}

bool CheckPlanePlaneIntersection(const Plane& planeA, const Plane& planeB, Ray& intersectingRay) {
    intersectingRay = Ray(Zero, engine::Up);
    const Vec3 common = Cross(planeA.normal, planeB.normal);
    // Lies in plane B, square to the common line: the shortest way from B's origin to that line.
    const Vec3 acrossOnB = Cross(planeB.normal, common);
    const float approach = Dot(planeA.normal, acrossOnB);
    // With unit normals this is the squared sine of the angle between the planes, so those within
    // about 1.8 degrees of parallel are refused.
    if (!(std::fabs(approach) > 0.001f)) return false;
    const Vec3 originB = PlaneExtensions::GetOrigin(planeB);
    const float distance = Dot(planeA.normal, PlaneExtensions::GetOrigin(planeA) - originB) / approach;
    intersectingRay = Ray(originB + acrossOnB * distance, common);
    return true;
}

bool LineSegementsIntersect(const Line2& lineA, const Line2& lineB, Vec2& intersectionPoint,
                            bool considerCollinearOverlapAsIntersection) {
    using VectorExtensions::Cross;
    intersectionPoint = Vec2(0, 0);
    const Vec2 r = lineA.ToVector(), s = lineB.ToVector(), between = lineB.Start() - lineA.Start();
    const float rs = Cross(r, s);
    // Parallel lines have no single crossing, so an accepted overlap returns true with the point
    // left at (0, 0).
    if (engine::Approximately(rs, 0)) {
        if (!considerCollinearOverlapAsIntersection || !engine::Approximately(Cross(between, r), 0)) return false;
        const float alongA = Dot(between, r), alongB = Dot(-between, s);
        return (alongA >= 0 && alongA <= Dot(r, r)) || (alongB >= 0 && alongB <= Dot(s, s));
    }
    // Shares of each line's length. From (0, 0) to (4, 0) and from (1, -1) to (1, 3), both are 4 /
    // 16 = 0.25 and the lines cross at (1, 0).
    const float t = Cross(between, s) / rs, u = Cross(between, r) / rs;
    if (!(t >= 0 && t <= 1 && u >= 0 && u <= 1)) return false;
    intersectionPoint = lineA.Start() + r * t;
    return true;
}
bool LineSegementsIntersect(const Line2& lineA, const Line2& lineB, bool considerCollinearOverlapAsIntersection) {
    Vec2 point;
    return LineSegementsIntersect(lineA, lineB, point, considerCollinearOverlapAsIntersection);
}

// ---- angles between vectors

float DotProductSigned(Vec3 vectorA, Vec3 vectorB, Vec3 normal) {
    return Dot(Cross(normal, vectorA), vectorB);
}
float VectorAngleSigned(Vec3 vectorA, Vec3 vectorB, Vec3 normal) {
    const float angle = DotProductAngle(Normalized(vectorA), Normalized(vectorB));
    // Positive when the turn from A to B runs about the normal: with normal z, x to y is half pi
    // and y to x is minus half pi.
    return Dot(normal, Cross(vectorA, vectorB)) < 0 ? -angle : angle;
}
float VectorPlaneAngle(Vec3 vector, const Plane& plane) {
    // The vector must have length 1, as it is not normalised here. Negative on the side the normal
    // faces away from.
    return PI_OVER_TWO - DotProductAngle(vector, plane.normal);
}
float DotProductAngle(Vec3 vectorA, Vec3 vectorB) {
    // Rounding can push the product of two unit vectors just past 1, where the arc cosine would be
    // NaN.
    return std::acos(engine::Clamp(Dot(vectorA, vectorB), -1.0f, 1.0f));
}

// ---- rotations

Quat LookRotationExtended(Vec3 forward, Vec3 up, Vec3 worldForward, Vec3 worldUp) {
    // The right factor acts first: it undoes the given world axes, then the left one turns to the
    // wanted ones. So worldForward ends up on forward.
    return engine::LookRotation(forward, up) * engine::Inverse(engine::LookRotation(worldForward, worldUp));
}

Quat Sterp(Quat a, Quat b, Vec3 twistAxis, float t) {
    const Quat none(1, 0, 0, 0);
    // The turn that leads from a to b. It is split into a twist about the axis followed by a
    // swing, each blended by itself, and the result is again a turn: none at t 0, this whole one
    // at t 1.
    const Quat whole = b * engine::Inverse(a);
    const Vec3 axis = Normalized(twistAxis);
    const Vec3 along = axis * Dot(Vec3(whole.x, whole.y, whole.z), axis);
    const float length = std::sqrt(LengthSquared(along) + whole.w * whole.w);
    // Half a turn about a line across the axis has no twist in it.
    const Quat twist = length > 0.00001f ? Quat(whole.w, along.x, along.y, along.z) * (1 / length) : none;
    const Quat swing = whole * engine::Inverse(twist);
    return engine::Slerp(none, swing, t) * engine::Slerp(none, twist, t);
}

// ---- a rope

void CalculateCatenaryPoints(Vec3 start, Vec3 end, float length, int segments, std::vector<Vec3>& points) {
    points.clear();
    if (length < engine::Distance(start, end)) {
        points = {start, end};
        return;
    }
    const Vec3 horizontal(end.x - start.x, 0, end.z - start.z);
    const float span = engine::Length(horizontal), rise = end.y - start.y;
    if (span > 0 && length > std::fabs(rise)) {  // else there is no room to sag
        // How much it sags has no formula: try until the curve is as long as the rope.
        const float ratio = std::sqrt(length * length - rise * rise) / span;
        // The quotient is close to 1 here and only grows, so the search ends; at 0 it would be 0 /
        // 0. A level rope of 12 over a span of 10 has ratio 1.2 and stops near 1.065.
        float sag = 0.001f;
        while (SinH(sag) / sag < ratio) sag += 0.001f;
        const float a = span / (2 * sag);
        // How far along the span the curve is lowest: the middle when both ends are level, nearer
        // the lower end otherwise.
        const float lowest = (span - a * std::log((length + rise) / (length - rise))) / 2;
        const float height = (start.y + end.y - length * CosH(sag) / SinH(sag)) / 2;
        // Taken from the rope's length but walked along the span: length 20, span 10 and 10
        // segments give steps of 2, so five points and then the end.
        const float step = length / static_cast<float>(std::max(segments, 1));
        for (float x = 0; x < span; x += step) {
            const Vec3 below = start + horizontal * (x / span);
            points.push_back(VectorExtensions::WithY(below, height + a * CosH((x - lowest) / a)));
            if (x + step == x) break;  // too many segments for a float to tell them apart
        }
    }
    points.push_back(end);
}
std::vector<Vec3> CalculateCatenaryPoints(Vec3 start, Vec3 end, float length, int segments) {
    std::vector<Vec3> points;
    CalculateCatenaryPoints(start, end, length, segments, points);
    return points;
}

}  // namespace game::MathUtils
