/*
 * Checks lines, view volumes, intersections, hanging ropes, solid shapes, physics queries and
 * curves against places that can be worked out by hand. Most tests compute points and hand them
 * with a label to one helper, which compares by distance and so forgives rounding. Where a result
 * must be exact, such as a value left untouched or a reset output, the tests compare for equality
 * instead. Only the tests with cameras, colliders or rays need a headless world.
 */
#include <gtest/gtest.h>

#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "game/maths/geometry/bezier_curve.h"
#include "game/maths/geometry/frustum.h"
#include "game/maths/geometry/math_utils_geometry.h"
#include "game/maths/geometry/physics_utils.h"
#include "game/maths/geometry/shapes.h"
#include "tests/headless.h"

using namespace game;
using engine::Quat;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;
using engine::Zero;

namespace {

struct Place {
    const char* rule;
    Vec3 got, expected;
};
void Expect(std::initializer_list<Place> places) {
    // The label is printed on failure, since many places share this one check.
    for (const Place& p : places)
        EXPECT_LT(engine::Distance(p.got, p.expected), 1e-4f)
            << p.rule << ": " << p.got.x << " " << p.got.y << " " << p.got.z;
}

// ---- lines and what a camera sees

TEST(Line, Measures) {
    const Line2 line({0, 0}, {3, 4});
    EXPECT_FLOAT_EQ(line.Length(), 5);
    EXPECT_FLOAT_EQ(line.LengthSquared(), 25);
    EXPECT_LT(engine::Distance(line.Direction(), Vec2(0.6f, 0.8f)), 1e-6f);
    EXPECT_EQ(line.MidPoint(), Vec2(1.5f, 2));
    // Built from a start, a direction and a length. A zero direction cannot be normalised, so the
    // line shrinks to its start instead of yielding NaN.
    const Line3 none({1, 2, 3}, Zero, 5);
    EXPECT_EQ(none.End(), Vec3(1, 2, 3));
    EXPECT_EQ(none.Direction(), Zero);
}

TEST(Frustum, SeesWhatIsInFront) {
    // With 90 degrees and an aspect of 1, the half width at any depth equals the depth: 1 at the
    // near plane and 10 at the far one.
    const Frustum frustum(Zero, Quat(1, 0, 0, 0), 1, 10, 90, 1);
    Expect({{"", frustum.FarTopLeftCorner(), {-10, 10, 10}}, {"", frustum.NearBottomRightCorner(), {1, -1, 1}}});
    EXPECT_TRUE(frustum.ContainsPoint({0, 0, 5}));
    EXPECT_FALSE(frustum.ContainsPoint({0, 0, 0.5f}));
    // The point is exactly 0.5 in front of the near plane, so the tolerance counts as inside.
    EXPECT_TRUE(frustum.ContainsPoint({0, 0, 0.5f}, 0.5f));
    // At depth 5 the volume reaches 5 to each side, so 6 is outside on each of the four; the last
    // point lies beyond the far plane.
    for (const Vec3& outside : {Vec3(6, 0, 5), Vec3(-6, 0, 5), Vec3(0, 6, 5), Vec3(0, -6, 5), Vec3(0, 0, 11)})
        EXPECT_FALSE(frustum.ContainsPoint(outside)) << outside.x << " " << outside.y << " " << outside.z;
    // Negative means inside. The nearest planes are the slanted sides, 5 * sin(45 degrees) =
    // 3.5355 away; the near plane is 4 away and the far one 5.
    EXPECT_NEAR(frustum.GetSignedDistanceToPoint({0, 0, 5}), -3.5355f, 1e-3f);
    EXPECT_FALSE(frustum.ContainsBounds({{0, 0, 9.5f}, {1, 1, 1}}));
    EXPECT_TRUE(frustum.ContainsBounds({{0, 0, 9.5f}, {1, 1, 1}}, 0.5f));
    Vec3 a, b, c, d;
    EXPECT_TRUE(frustum.IntersectsPlane(engine::Plane(engine::Forward, {0, 0, 4}), a, b, c, d));
    Expect({{"bottom left", a, {-4, -4, 4}}, {"top right", d, {4, 4, 4}}});
    // The level plane cuts the two upper long edges but never the lower ones. A cut needs all
    // four, and on failure the points are set to zero.
    EXPECT_FALSE(frustum.IntersectsPlane(engine::Plane(engine::Up, {0, 3, 0}), a, b, c, d));
    EXPECT_EQ(a, Zero);
}

TEST(Frustum, OfACamera) {
    tests::Headless world;
    engine::Camera& camera = tests::Add<engine::Camera>();
    camera.Owner().SetPosition({1, 2, 3});
    camera.nearPlane = 1;
    camera.farPlane = 10;
    camera.fieldOfView = 90;
    const Frustum frustum = MiscExtensions::GetFrustum(camera);
    // The field of view is the vertical one: at depth 1 the top is 2 + 1 = 3, and only x depends
    // on the aspect.
    Expect({{"", frustum.NearTopLeftCorner(), {1 - camera.Aspect(), 3, 4}},
            {"", frustum.FarBottomRightCorner(), {1 + 10 * camera.Aspect(), -8, 13}}});
}

// ---- MathUtils

TEST(MathUtilsGeometry, Places) {
    using namespace MathUtils;
    const engine::Ray alongX(Zero, engine::Right), behind({10, 0, 0}, engine::Right);
    const engine::Plane at5(engine::Right, {5, 0, 0});
    Vec3 hit, hitBehind, onA, onB, crossing;
    EXPECT_TRUE(CheckRayPlaneIntersection(alongX, at5, hit));
    // The plane lies behind the start and still counts, so the ray is treated as a line without
    // ends.
    EXPECT_TRUE(CheckRayPlaneIntersection(behind, at5, hitBehind));
    // The nearest place on the second ray is at z = 0, behind its start at z = 5, and is accepted
    // as well.
    EXPECT_TRUE(CheckClosestPointsOnTwoRays(alongX, engine::Ray({3, 2, 5}, engine::Forward), onA, onB));
    EXPECT_TRUE(CheckRayRayIntersection(alongX, engine::Ray({0.5f, -1, 0}, engine::Up), crossing));
    // Angles on a circle start at the top. The orbit's second angle is held at straight up, so 200
    // gives the place above the focus rather than one below it.
    Expect({{"clockwise from up", GetPointOnCircle(Zero, 2, 90), {2, 0, 0}},
            {"", GetPointOnCircle(Zero, 2, 0), {0, 2, 0}},
            {"across its normal", GetPointOnCircle(Zero, 2, engine::Right, 90), {0, 0, -2}},
            {"behind the focus", GetOrbitalPosition(Zero, 3, 90, 0), {-3, 0, 0}},
            {"above it", GetOrbitalPosition(Zero, 3, 0, 200), {0, 3, 0}},
            {"beside a segment", ProjectPointOnLineSegment(Line3(Zero, {0, 0, 2}), {0, 9, 1}), {0, 0, 1}},
            {"beyond it", ProjectPointOnLineSegment(Line3(Zero, {0, 0, 2}), {0, 9, 3}), {0, 0, 2}},
            {"on a plane", ProjectPointOnPlane(at5, {7, 1, 2}), {5, 1, 2}},
            {"a plane ahead", hit, {5, 0, 0}},
            {"a plane behind", hitBehind, {5, 0, 0}},
            {"nearest on one line", onA, {3, 0, 0}},
            {"and on the other", onB, {3, 2, 0}},
            {"crossing", crossing, {0.5f, 0, 0}}});
    EXPECT_FALSE(CheckRayRayIntersection(alongX, engine::Ray({2, -1, 0}, engine::Up), crossing)) << "too far ahead";
    // A point 0.01 beside the segment still counts, while 0.1 past its end does not.
    EXPECT_TRUE(IsPointOnLineSegment(Line3(Zero, {10, 0, 0}), {5, 0.01f, 0})) << "the middle too";
    EXPECT_FALSE(IsPointOnLineSegment(Line3(Zero, {10, 0, 0}), {10.1f, 0, 0}));

    // The vector is 90 degrees from forward and may be only 30 away, so it turns 60 degrees within
    // the plane of both. With a limit of 100 it is already inside and comes back unchanged.
    const Vec3 clamped = ClampVectorToDirection({1, 0, 0}, engine::Forward, 30);
    EXPECT_NEAR(engine::Angle(clamped, engine::Forward), 30, 1e-2f);
    EXPECT_NEAR(engine::Angle(clamped, engine::Right), 60, 1e-2f);
    EXPECT_EQ(ClampVectorToDirection({1, 0, 0}, engine::Forward, 100), engine::Right);
    // The angle is in radians. The cross product of up and right points against forward, which
    // makes it negative.
    EXPECT_NEAR(VectorAngleSigned(engine::Up, engine::Right, engine::Forward), -PI_OVER_TWO, 1e-5f);
}

TEST(MathUtilsGeometry, PlanesMeetInALine) {
    engine::Ray common(Zero, engine::Right);
    EXPECT_TRUE(PlaneExtensions::IntersectsPlane(engine::Plane(engine::Right, {5, 0, 0}),
                                                 engine::Plane(engine::Up, {0, 2, 0}), common));
    // The line may run either way along z, so the sign of its direction is dropped.
    Expect({{"", common.origin, {5, 2, 0}}, {"", glm::abs(common.direction), {0, 0, 1}}});
    EXPECT_FALSE(PlaneExtensions::IntersectsPlane(engine::Plane(engine::Up, Zero),
                                                  engine::Plane(engine::Up, engine::Up), common));
    // Parallel planes have no common line, and the failed call leaves up as the direction.
    EXPECT_EQ(common.direction, engine::Up);
}

TEST(MathUtilsGeometry, SegmentsCross) {
    struct Case {
        Line2 a, b;
        bool cross, crossOrOverlap;
        Vec2 point;
    };
    // Two segments on one line have no single crossing point, so their overlap counts only when
    // asked for. In the fourth case the lines would meet at x = 2, past the end of the first
    // segment. A shared end point is a crossing. Without one the point is zero.
    const Case cases[] = {
        {{{0, 0}, {2, 2}}, {{0, 2}, {2, 0}}, true, true, {1, 1}},
        {{{0, 0}, {1, 0}}, {{2, 0}, {3, 0}}, false, false, {0, 0}},
        {{{0, 0}, {2, 0}}, {{1, 0}, {3, 0}}, false, true, {0, 0}},
        {{{0, 0}, {1, 0}}, {{2, 1}, {2, -1}}, false, false, {0, 0}},
        {{{0, 0}, {1, 0}}, {{1, 0}, {1, -1}}, true, true, {1, 0}},
    };
    for (const Case& c : cases) {
        Vec2 point;
        EXPECT_EQ(MathUtils::LineSegementsIntersect(c.a, c.b, point), c.cross);
        EXPECT_EQ(point, c.point);
        EXPECT_EQ(MathUtils::LineSegementsIntersect(c.a, c.b, true), c.crossOrOverlap);
    }
}

TEST(MathUtilsGeometry, SterpLeadsFromNoneToAll) {
    const Quat a = engine::Euler(10, 20, 30);
    // A wide turn, one of half a degree and one of 180 degrees, where the way round is ambiguous.
    for (const Quat& b : {engine::Euler(70, -40, 5), engine::Euler(10, 20.5f, 30), a * engine::Euler(180, 0, 0)}) {
        EXPECT_LT(engine::Angle(MathUtils::Sterp(a, b, engine::Up, 0), Quat(1, 0, 0, 0)), 0.1f);
        // The result is the turn to apply on the left of the start rotation, not the blended
        // rotation itself: none at 0, and all that leads to the goal at 1.
        EXPECT_LT(engine::Angle(MathUtils::Sterp(a, b, engine::Up, 1) * a, b), 0.1f);
        const float whole = engine::Angle(a, b);
        // Halfway there must not be a detour longer than the whole turn.
        EXPECT_LT(engine::Angle(MathUtils::Sterp(a, b, engine::Up, 0.5f), Quat(1, 0, 0, 0)), whole + 0.1f);
    }
}

TEST(MathUtilsGeometry, ARopeHangs) {
    // A rope of 3 cannot span 4, so it becomes a straight line between both ends.
    EXPECT_EQ(MathUtils::CalculateCatenaryPoints(Zero, {4, 0, 0}, 3, 10), (std::vector<Vec3>{Zero, {4, 0, 0}}));
    // The span is 4 in each case, but with ends level, higher and lower and along different axes.
    for (const Vec3& end : {Vec3(4, 0, 0), Vec3(-4, 1, 0), Vec3(0, -1, 4)}) {
        const std::vector<Vec3> rope = MathUtils::CalculateCatenaryPoints(Zero, end, 10, 400);
        EXPECT_LT(engine::Length(rope.front()), 0.01f);
        // The start may be off by rounding, but the last point is exactly the given end.
        EXPECT_EQ(rope.back(), end);
        float length = 0, lowest = 0;
        for (size_t i = 1; i < rope.size(); ++i) {
            length += engine::Distance(rope[i - 1], rope[i]);
            lowest = std::min(lowest, rope[i].y);
        }
        EXPECT_NEAR(length, 10, 0.05f);
        EXPECT_LT(lowest, -3);
    }
    // The number of points follows the horizontal span: 4 across gives 5, straight up gives 1.
    EXPECT_EQ(MathUtils::CalculateCatenaryPoints(Zero, {4, 0, 0}, 10, 10).size(), 5u);
    EXPECT_EQ(MathUtils::CalculateCatenaryPoints(Zero, {0, 4, 0}, 10, 10).size(), 1u);
}

// ---- shapes

TEST(Box3, TurnedAndFlat) {
    // The quarter turn lays the depth of 6 along x, so the box reaches from -2 to 4 in x and from
    // 2 to 4 in z. Hence (9, 2, 3) is nearest to x = 4, and z = 5 is outside.
    const Box3 box({1, 2, 3}, engine::Euler(0, 90, 0), {2, 4, 6});
    Expect({{"front right above", box.GetCorners()[5], Vec3(1, 2, 3) + engine::Euler(0, 90, 0) * Vec3(1, 2, 3)},
            {"inside it is the point itself", box.ClosestPoint({2, 2, 3}), {2, 2, 3}},
            {"outside the surface", box.ClosestPoint({9, 2, 3}), {4, 2, 3}}});
    EXPECT_TRUE(box.ContainsPoint({3.9f, 2, 3}));
    EXPECT_FALSE(box.ContainsPoint({1, 2, 5}));
    const Box3 again(box.AsMatrix());
    EXPECT_LT(engine::Distance(again.Dimensions(), {2, 4, 6}), 1e-4f);
    // A box without height still contains the points of its plane.
    const Box3 flat(Zero, {2, 0, 2});
    EXPECT_TRUE(flat.ContainsPoint({0.5f, 0, 1}));
    EXPECT_FALSE(flat.ContainsPoint({0.5f, 0.1f, 1}));
    Expect({{"", flat.ClosestPoint({0.5f, 3, 4}), {0.5f, 0, 1}}});
    Box3 empty;
    // After this call a box made without values has volume 1, not 0.
    empty.OnBeforeSerialize();
    EXPECT_EQ(empty.Volume(), 1);
}

TEST(RoundShapes, Distances) {
    const Capsule3 capsule(Zero, Vec3(0, 0, 2), 0.5f);
    const Cylinder3 cylinder(Zero, Vec3(0, 0, 2), 1);
    // A negative radius counts as its absolute value, so the surface is at z = 1 + 2 = 3.
    const Sphere3 sphere({0, 0, 1}, -2);
    Expect({{"", capsule.OuterEndPoint(), {0, 0, 2.5f}},
            {"over the rim of the cap", cylinder.ClosestPoint({0, 0.5f, 5}), {0, 0.5f, 2}},
            {"the rim itself", cylinder.ClosestPoint({0, 3, 5}), {0, 1, 2}},
            {"", sphere.ClosestPoint({0, 0, 9}), {0, 0, 3}}});
    // The distance is measured from the surface: 3 from the axis less the radius 0.5.
    EXPECT_FLOAT_EQ(capsule.DistanceTo({0, 3, 1}), 2.5f);
    EXPECT_TRUE(capsule.ContainsPoint({0, 0.5f, 1}));
    // A point exactly on the side is not contained, unlike with the capsule above.
    EXPECT_FALSE(cylinder.Contains({0, 1, 1}));
    EXPECT_FLOAT_EQ(cylinder.DistanceTo({0, 0, 3}), 1);
    // 2 out from the side and 1 past the cap: the square root of 4 + 1.
    EXPECT_NEAR(cylinder.DistanceTo({0, 3, 3}), std::sqrt(5.0f), 1e-5f);
    EXPECT_EQ(cylinder.DistanceTo({0, 0.5f, 1}), 0);
    EXPECT_EQ(sphere.Radius(), 2);
}

TEST(Shapes, WhatIsInsideIsNearestToItself) {
    const Quat turned = engine::Euler(20, 30, 40);
    for (const Vec3& inside : {Vec3(0.1f, 0.2f, 0.3f), Vec3(-0.3f, 0.1f, 0.7f), Vec3(0.2f, -0.6f, -0.1f)}) {
        // Compared exactly on purpose. Turning the point into the box's own space and back would
        // change its last digits, so an inside point must be returned as given. All three are less
        // than 1 from the centre, so they are inside however the box is turned.
        EXPECT_EQ(Box3(Zero, turned, {2, 3, 4}).ClosestPoint(inside), inside);
        EXPECT_EQ(Cylinder3(Zero, turned, 4, 1).ClosestPoint(inside), inside);
    }
}

TEST(Shapes, OfColliders) {
    tests::Headless world({.systems = {engine::MakePhysics}});
    SceneObject& object = SceneObject::Create("object");
    engine::CapsuleCollider& upright = object.AddComponent<engine::CapsuleCollider>();  // radius 0.5, height 2, along y
    // The length is that of the inner line: height 2 less the radius 0.5 at both ends. The outer
    // end is again at half the height.
    EXPECT_FLOAT_EQ(Capsule3(upright).Length(), 1);
    Expect({{"", Capsule3(upright).OuterEndPoint(), {0, 1, 0}}});
    object.SetLocalScale({1, -1, 1});
    EXPECT_EQ(Capsule3(upright).Length(), 0) << "upside down it is a ball";
    // The sign is ignored and the largest scale counts: 0.5 * 3 = 1.5.
    object.SetLocalScale({-3, 1, 1});
    EXPECT_FLOAT_EQ(Sphere3(object.AddComponent<engine::SphereCollider>()).Radius(), 1.5f);
    object.SetLocalScale({2, 3, 4});
    // Built from the object's scale, not its colliders; the extents are half of it.
    EXPECT_EQ(Box3(object).Extents(), Vec3(1, 1.5f, 2));
}

// ---- physics

struct Mark : engine::Component {};

TEST(PhysicsUtils, FindsWhatIsThere) {
    tests::Headless world({.systems = {engine::MakePhysics}});
    const auto box = [](const char* name, Vec3 position, Vec3 size) -> SceneObject& {
        SceneObject& object = SceneObject::Create(name);
        object.SetPosition(position);
        object.AddComponent<engine::BoxCollider>().SetSize(size);
        return object;
    };
    // The near face is at z = 4.5, so a ray to 9 hits it and one to 4 stops short.
    box("wall", {0, 0, 5}, {1, 1, 1});
    // Its centre is 6 away but its surface starts at x = 1, which puts it inside the search sphere
    // of radius 5.
    SceneObject& wide = box("wide", {6, 0, 0}, {10, 1, 1});
    SceneObject& small = box("small", {0, 3, 0}, {1, 1, 1});
    wide.AddComponent<Mark>();
    Mark& near = small.AddComponent<Mark>();
    const engine::LayerMask all = engine::LayerMask::All();
    EXPECT_TRUE(PhysicsUtils::Raycast(Zero, {0, 0, 9}, all));
    EXPECT_FALSE(PhysicsUtils::Raycast(Zero, {0, 0, 4}, all));
    EXPECT_EQ(PhysicsUtils::RaycastAll({0, 0, -9}, {0, 0, 9}, all).size(), 1u);
    // The fan reaches 90 degrees to each side. The wide box is on the right and nothing is on the
    // left.
    EXPECT_EQ(PhysicsUtils::FanCast(Zero, engine::Forward, engine::Up, 180, 20, 2, all).size(), 2u)
        << "ahead and right";
    EXPECT_EQ(PhysicsUtils::FanCast(Zero, engine::Forward, engine::Up, 180, 20, 0, all).size(), 1u) << "ahead";
    // The small box is 3 away by its place and the wide one 6, although the wide one's surface is
    // nearer. The wall has no mark and is never a candidate.
    EXPECT_EQ(PhysicsUtils::GetNearestInSphere<Mark>(Zero, 5, all), &near) << "by place, not by surface";
    EXPECT_EQ(PhysicsUtils::GetNearestInSphereWhen<Mark>(Zero, 5, all, [&](const Mark& m) { return &m != &near; }),
              wide.GetComponent<Mark>());
    // All bits set: by default the layer collides with every other.
    EXPECT_EQ(PhysicsUtils::GetCollisionMatrixMask(3), -1);
}

// ---- curves

TEST(BezierCurve, StraightAndBent) {
    // The end comes third and its control point last. With controls at 1 and 2 between 0 and 3 the
    // speed is a constant 3, so half the time is half the distance.
    const BezierCurve straight(Zero, {1, 0, 0}, {3, 0, 0}, {2, 0, 0});
    Expect({{"", straight.GetPosition(0.5f), {1.5f, 0, 0}},
            {"", straight.GetPosition(-1), Zero},
            {"", straight.GetFirstDerivative(2), {3, 0, 0}},
            {"", straight.GetSecondDerivative(0.3f), Zero},
            {"", straight.DivideCurveIntoEqualSegments(3)[1].End(), {2, 0, 0}}});
    for (const bool highAccuracy : {false, true}) EXPECT_NEAR(straight.EstimateLength(3, highAccuracy), 3, 1e-4f);
    EXPECT_NEAR(straight.GetTimeAtDistance(1.5f), 0.5f, 1e-4f);
    EXPECT_EQ(straight.EstimateLength(-5, true), 0);
    EXPECT_TRUE(straight.DivideCurveIntoEqualSegments(0).empty());

    // The unequal strengths 3 and 1 make the speed vary, so equal steps in time would give parts
    // of different length.
    const BezierCurve bent(Zero, {4, 0, 0}, engine::Forward, 3, 1);
    const std::vector<Line3> parts = bent.DivideCurveIntoEqualSegments(40);
    // Each part is a chord of the curve, so it matches a fortieth of the estimated length only
    // roughly.
    for (const Line3& part : parts) EXPECT_NEAR(part.Length(), bent.EstimateLength(10, true) / 40, 0.015f);
    EXPECT_LT(engine::Distance(parts.back().End(), {4, 0, 0}), 0.01f);
    // A curve squeezed into one point has no length to divide by, and the time is 0.
    EXPECT_EQ(BezierCurve(Zero, Zero, Zero, Zero).GetTimeAtDistance(1), 0);
}

}  // namespace
