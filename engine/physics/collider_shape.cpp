/*
 * Answers distance, contact, cast and mass questions for placed collider shapes, in closed form
 * where it can and through Bullet's GJK search where a hull or a pair of blocks is involved.
 * FindSpots and NearestSpot pick the routine by the kinds of the two shapes, and the routines
 * share one convention: the point lies on the second shape, the normal leads from it to the first,
 * and a negative separation is overlap. CastSphere is built on repeated NearestSpot calls. Queries
 * use the position and axes from the last Place, while the cached Bullet form knows nothing of
 * them, so moving a shape doesn't rebuild it.
 */
#include "engine/physics/collider_shape.h"

#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/CollisionShapes/btCapsuleShape.h>
#include <BulletCollision/CollisionShapes/btConvexHullShape.h>
#include <BulletCollision/CollisionShapes/btSphereShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpaPenetrationDepthSolver.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkPairDetector.h>
#include <BulletCollision/NarrowPhaseCollision/btPointCollector.h>
#include <BulletCollision/NarrowPhaseCollision/btVoronoiSimplexSolver.h>

#include <algorithm>

#include "engine/physics/bullet.h"

namespace engine {

static constexpr float Tiny = 1e-5f;

// ---- forms

ColliderShape ColliderShape::MakeRound(Vec3 half, float radius) {
    ColliderShape shape;
    shape._half = half;
    shape._radius = radius;
    return shape;
}

ColliderShape ColliderShape::MakeBlock(Vec3 half) {
    ColliderShape shape;
    shape._kind = Kind::Block;
    shape._half = half;
    return shape;
}

// A hull's Bullet form has to be made here, since Form() keeps no points to build it from later.
// Only the extents of the bounds are kept, not their centre, and they stand in for the hull in
// Thickness, Volume and Inertia.
ColliderShape ColliderShape::MakeHull(const std::vector<Vec3>& points) {
    ColliderShape shape;
    shape._kind = Kind::Hull;
    auto form = std::make_shared<btConvexHullShape>();
    form->setMargin(0.005f);  // Bullet rounds hulls off, on the outside
    // Starts from the first point, because starting from zero would stretch the bounds to the
    // origin when all points lie to one side of it.
    Bounds bounds{points.empty() ? Zero : points.front()};
    for (const Vec3& point : points) {
        form->addPoint(ToBullet(point), /*recalculateLocalAabb*/ false);
        bounds.Encapsulate(point);
    }
    // Made up for here once, as addPoint was told to skip it; GetBounds reads this box through
    // getAabb.
    form->recalcLocalAabb();
    shape._half = bounds.extents;
    shape._form = std::move(form);
    return shape;
}

// Builds the form on the first call and keeps it in a mutable member, so that call writes in spite
// of the const. Copies made afterwards share the form. A capsule's axis is told by which part of
// _half is above 0, with z as what remains.
const btConvexShape& ColliderShape::Form() const {
    if (_form) return *_form;
    // Bullet wants the distance between the centres of the round ends, without the radius: a half
    // of (0, 0.5, 0) gives 1.
    const float length = 2 * Length(_half);
    if (_kind == Kind::Block) {
        const auto box = std::make_shared<btBoxShape>(ToBullet(_half));
        box->setMargin(0.001f);  // Bullet rounds the edges off by this
        _form = box;
    } else if (length < Tiny)
        _form = std::make_shared<btSphereShape>(_radius);
    else if (_half.x > 0)
        _form = std::make_shared<btCapsuleShapeX>(_radius, length);
    else if (_half.y > 0)
        _form = std::make_shared<btCapsuleShape>(_radius, length);
    else
        _form = std::make_shared<btCapsuleShapeZ>(_radius, length);
    return *_form;
}

Bounds ColliderShape::GetBounds() const {
    if (_kind == Kind::Hull) {
        btVector3 low, high;
        _form->getAabb(PlaceOf(*this), low, high);
        return {FromBullet(low + high) * 0.5f, FromBullet(high - low) * 0.5f};
    }
    // Each turned axis adds its absolute reach along x, y and z. A block of half (1, 2, 3) turned
    // 90 degrees about z gets extents (2, 1, 3). A block's radius is 0, so the next line widens
    // round shapes only.
    const Vec3 extents = glm::abs(_axes[0] * _half.x) + glm::abs(_axes[1] * _half.y) + glm::abs(_axes[2] * _half.z);
    return {_position, extents + One * _radius};
}

float ColliderShape::Thickness() const {
    return _kind == Kind::Round ? 2 * _radius : 2 * std::min({_half.x, _half.y, _half.z});
}

float ColliderShape::Volume() const {
    if (_kind != Kind::Round) return 8 * _half.x * _half.y * _half.z;  // a hull counts as the box around it
    // A cylinder plus the two ends, which together are one sphere. With half 0.5 and radius 0.3
    // the bracket is 1 + 0.4.
    return Pi * _radius * _radius * (2 * Length(_half) + 4 * _radius / 3);
}

Mat3 ColliderShape::Inertia() const {
    Vec3 inertia;
    if (_kind != Kind::Round) {
        const Vec3 squares = _half * _half;
        // The usual (b² + c²) / 12 for full sides, which is / 3 for half sides: a cube of half 0.5
        // gets 1/6 about each axis.
        inertia = Vec3(squares.y + squares.z, squares.x + squares.z, squares.x + squares.y) / 3.0f;
    } else {
        const float half = Length(_half), r2 = _radius * _radius;
        const float cylinder = 2 * half / (2 * half + 4 * _radius / 3);  // the share of the mass between the round ends
        const float ends = 1 - cylinder;
        const float along = cylinder * r2 / 2 + ends * r2 * 0.4f;
        // The ends are half spheres whose centres of mass lie 3/8 of the radius beyond the ends of
        // the line; shifting them out there gives the 0.75 * half * radius.
        const float across =
            cylinder * (r2 / 4 + half * half / 3) + ends * (r2 * 0.4f + half * half + 0.75f * half * _radius);
        const Vec3 axis = Normalized(_half);
        // The axis is one of the shape's own, so its square is 1 in that place and 0 in the
        // others: that place gets `along`, the rest `across`.
        inertia = Vec3(across, across, across) + axis * axis * (along - across);
        // With a radius above 0 a sphere gets the same from the formula; with radius 0 too,
        // `cylinder` was 0 / 0, and this replaces the result.
        if (axis == Zero) inertia = One * (r2 * 0.4f);
    }
    return Mat3(Vec3(inertia.x, 0, 0), Vec3(0, inertia.y, 0), Vec3(0, 0, inertia.z));
}

// ---- spots

namespace {
// A round shape in the world: the line goes from centre - half to centre + half.
struct Round {
    explicit Round(const ColliderShape& s) : centre(s.Position()), half(s.Axes() * s.Half()), radius(s.Radius()) {}
    Vec3 centre, half;
    float radius;
};
}  // namespace

static int FindSpotsOnRound(const Round& a, const Round& b, float reach, Spot* spots) {
    const float touching = a.radius + b.radius;
    const Vec3 between = a.centre - b.centre;
    const float aa = Dot(a.half, a.half), bb = Dot(b.half, b.half), ab = Dot(a.half, b.half);
    // Balls around both shapes: beyond this no spot can be within reach. An infinite reach never
    // stops here, which NearestSpot relies on.
    const float farthest = touching + reach + std::sqrt(aa) + std::sqrt(bb);
    if (LengthSquared(between) > farthest * farthest) return 0;

    // The nearest points a.centre + a.half * s and b.centre + b.half * t, with s and t from -1 to 1.
    const float da = Dot(a.half, between), db = Dot(b.half, between);
    // Where the distance to a fixed point of the other line stops falling, clamped to the ends. A
    // sphere's line has no length, and 0 avoids the division by it.
    const auto nearestOnA = [&](float t) { return aa > Tiny * Tiny ? Clamp((ab * t - da) / aa, -1.0f, 1.0f) : 0.0f; };
    const auto nearestOnB = [&](float s) { return bb > Tiny * Tiny ? Clamp((ab * s + db) / bb, -1.0f, 1.0f) : 0.0f; };

    int count = 0;
    const auto add = [&](float s, float t, int place) {
        const Vec3 onB = b.centre + b.half * t;
        Vec3 normal = a.centre + a.half * s - onB;
        const float distance = Length(normal);
        if (distance > touching + reach) return;
        // Lines that meet give no direction, so the normal is taken across both of them, or Up if
        // they are parallel or one is a point.
        if (distance > Tiny)
            normal /= distance;
        else if ((normal = Normalized(Cross(a.half, b.half))) == Zero)
            normal = Up;
        spots[count++] = {onB + normal * b.radius, normal, distance - touching, place};
    };

    // This is aa * bb times the squared sine of the angle between the lines, so the test below
    // takes angles under about 6 degrees as side by side.
    const float skew = aa * bb - ab * ab;
    if (aa > Tiny && bb > Tiny &&
        skew < 0.01f * aa * bb) {  // side by side: two spots, where the overlap begins and ends
        const float one = (-db - bb) / ab, other = (-db + bb) / ab;  // s where t is -1 and 1
        // The min and max are needed because ab is negative when the lines point opposite ways.
        // For two lines of half (1, 0, 0), with b shifted by 1 along x, s is 0 and 2 at b's ends,
        // and the overlap runs from 0 to 1.
        const float low = std::max(-1.0f, std::min(one, other)), high = std::min(1.0f, std::max(one, other));
        // Negative when the lines lie one behind the other; those go on to the single spot below.
        if ((high - low) * std::sqrt(aa) > 0.02f) {
            add(low, nearestOnB(low), 0);
            add(high, nearestOnB(high), 1);
            return count;
        }
    }
    // The solution for endless lines, clamped to a. Then t is found for it and s once more for
    // that t, since clamping t can move the best s. Parallel lines or points start from the
    // middle.
    const float first = skew > Tiny * aa * bb ? Clamp((ab * db - bb * da) / skew, -1.0f, 1.0f) : 0.0f;
    const float t = nearestOnB(first);
    add(nearestOnA(t), t, 2);
    return count;
}

static int FindSpotsOnBlock(const Round& a, const ColliderShape& block, float reach, Spot* spots) {
    const Mat3& axes = block.Axes();
    const Vec3 size = block.Half();
    const float limit = a.radius + reach;
    // A vector times the matrix is the same as the transposed matrix times the vector, which
    // undoes the rotation.
    const Vec3 centre = (a.centre - block.Position()) * axes;  // in the block's axes from here on
    const Vec3 half = a.half * axes;
    for (int i = 0; i < 3; ++i)
        if (std::fabs(centre[i]) - std::fabs(half[i]) - size[i] > limit) return 0;

    const auto at = [&](float t) { return centre + half * t; };
    // From the nearest point of the block to p; zero for a point inside.
    const auto outside = [&](Vec3 p) { return p - glm::clamp(p, -size, size); };
    const auto toWorld = [&](Vec3 p) { return block.Position() + axes * p; };

    // The nearest point of the line: the distance falls and then rises along it, so its slope is 0 there.
    float nearest = 0;
    if (LengthSquared(half) > Tiny * Tiny) {
        // Half the derivative of the squared distance. It never falls along the line, because a
        // block is convex, so the signs at both ends tell whether the minimum is at an end or
        // between.
        const auto slope = [&](float t) { return Dot(half, outside(at(t))); };
        float low = -1, high = 1;
        if (slope(low) >= 0) {
            nearest = low;
        } else if (slope(high) <= 0) {
            nearest = high;
        } else {
            // Newton's steps, with low kept where the distance still falls and high where it
            // rises.
            for (int i = 0; i < 8; ++i) {
                const float here = slope(nearest);
                if (std::fabs(here) < Tiny * Tiny) break;
                (here < 0 ? low : high) = nearest;
                const Vec3 gap = outside(at(nearest));
                // The slope's own derivative: only axes on which the point is outside the block
                // count.
                float steepness = 0;
                for (int k = 0; k < 3; ++k)
                    if (gap[k] != 0) steepness += half[k] * half[k];
                // For a block of half 1 and a line at (2, 1, 0) with half (1, -1, 0), the slope at
                // 0 is 1 and the steepness 1. The step to -1 isn't inside the bracket, so it is
                // halved to -0.5, where the slope is 0.
                nearest = steepness > 0 ? nearest - here / steepness : low;
                if (!(nearest > low && nearest < high)) nearest = (low + high) / 2;
            }
        }
    }

    const Vec3 gap = outside(at(nearest));
    const float distance = Length(gap);
    if (distance > limit) return 0;
    int face = -1;  // the axis of the side that is touched; none for an edge or corner
    float sign = 1;
    if (distance < Tiny) {  // inside: out where it is shortest for the whole line
        float shortest = Infinity;
        for (int i = 0; i < 3; ++i)
            for (const float side : {-1.0f, 1.0f}) {
                // How far the line must move to be wholly out on that side. With size 1, centre
                // 0.8 and half 0.3 it is 0.5 towards plus and 2.1 towards minus. The radius would
                // add the same to each, so it is left out.
                const float depth = size[i] - side * centre[i] + std::fabs(half[i]);
                if (depth < shortest) {
                    shortest = depth;
                    face = i;
                    sign = side;
                }
            }
    } else {
        for (int i = 0; i < 3; ++i)
            if (std::fabs(gap[i]) > distance - Tiny) {
                face = i;
                sign = gap[i] < 0 ? -1 : 1;
            }
    }

    if (face < 0) {
        const Vec3 normal = gap / distance;
        spots[0] = {toWorld(at(nearest) - gap), axes * normal, distance - a.radius, 2};
        return 1;
    }
    // A line along a side rests on both ends of the part that is above that side.
    float from = -1, to = 1;
    for (int i = 0; i < 3; ++i) {
        if (i == face || std::fabs(half[i]) < Tiny) continue;
        // Where the line crosses the two planes that end the touched side along this axis.
        const float one = (-size[i] - centre[i]) / half[i], other = (size[i] - centre[i]) / half[i];
        from = std::max(from, std::min(one, other));
        to = std::min(to, std::max(one, other));
    }
    // Keeps the nearest point in the range, so that from can't end up beyond to when the clipping
    // leaves nothing.
    from = std::min(from, nearest);
    to = std::max(to, nearest);
    Vec3 normal = Zero;
    normal[face] = sign;
    const Vec3 worldNormal = axes * normal;
    int count = 0;
    const auto add = [&](float t, int place) {
        Vec3 p = at(t);
        // Measured from the side's plane at each end, so a tilted capsule can lose the raised end
        // and keep the other. With size 1, radius 0.5 and p at 1.45 it is -0.05.
        const float separation = sign * p[face] - size[face] - a.radius;
        if (separation > reach) return;
        p[face] = sign * size[face];
        spots[count++] = {toWorld(p), worldNormal, separation, place};
    };
    if ((to - from) * Length(half) > 0.02f) {
        add(from, 0);
        add(to, 1);
    } else {
        add(nearest, 2);
    }
    return count;
}

Spot SearchNearest(const ColliderShape& a, const ColliderShape& b) {
    btVoronoiSimplexSolver simplex;
    // Takes over when the shapes overlap, where GJK alone finds no distance.
    btGjkEpaPenetrationDepthSolver depth;
    btGjkPairDetector detector(&a.Form(), &b.Form(), &simplex, &depth);
    btGjkPairDetector::ClosestPointInput input;
    input.m_transformA = PlaceOf(a);
    input.m_transformB = PlaceOf(b);
    btPointCollector found;
    detector.getClosestPoints(input, found, nullptr);
    // Infinitely far, so that any finite reach leaves it out.
    if (!found.m_hasResult) return {.separation = Infinity};
    return {FromBullet(found.m_pointInWorld), FromBullet(found.m_normalOnBInWorld), found.m_distance};
}

// At both ends of the line, and where it is nearer in between.
static int FindSpotsOnHull(const ColliderShape& round, const ColliderShape& hull, float reach, Spot* spots) {
    int count = 0;
    const auto add = [&](Spot spot, int place) {
        spot.place = place;
        if (spot.separation <= reach) spots[count++] = spot;
    };
    const Spot nearest = SearchNearest(round, hull);
    const Vec3 half = round.Axes() * round.Half();
    if (nearest.separation > reach || LengthSquared(half) < Tiny * Tiny) {
        add(nearest, 2);
        return count;
    }
    // One sphere is placed at each end in turn, so its Bullet form is made only once.
    ColliderShape end = ColliderShape::MakeRound(Zero, round.Radius());
    end.Place(round.Position() - half, Mat3(1));
    const Spot one = SearchNearest(end, hull);
    end.Place(round.Position() + half, Mat3(1));
    const Spot other = SearchNearest(end, hull);
    add(one, 0);
    add(other, 1);
    // Lying flat, the middle is about as near as the ends and would only repeat them; across a
    // ridge it is clearly nearer. With ends at 0.010 and 0.012, a middle at 0.009 is left out and
    // one at 0.005 is added.
    if (nearest.separation < std::min(one.separation, other.separation) - 0.002f) add(nearest, 2);
    return count;
}

// The first shape must be round: its kind isn't checked, and its half is read as a line. The array
// needs room for three spots.
int FindSpots(const ColliderShape& round, const ColliderShape& other, float reach, Spot* spots) {
    switch (other.GetKind()) {
        case ColliderShape::Kind::Round:
            return FindSpotsOnRound(Round(round), Round(other), reach, spots);
        case ColliderShape::Kind::Block:
            return FindSpotsOnBlock(Round(round), other, reach, spots);
        default:
            return FindSpotsOnHull(round, other, reach, spots);
    }
}

Spot NearestSpot(const ColliderShape& a, const ColliderShape& b) {
    using Kind = ColliderShape::Kind;
    if (a.GetKind() == Kind::Block && b.GetKind() == Kind::Round) {
        // Asked the other way round, the point lies on the block and the normal leads to the round
        // shape. Going along it by the separation reaches the round surface: from a top at y = 1
        // with separation 0.2 to y = 1.2.
        Spot spot = NearestSpot(b, a);
        spot.point += spot.normal * spot.separation;
        spot.normal = -spot.normal;
        return spot;
    }
    if (a.GetKind() != Kind::Round || b.GetKind() == Kind::Hull) return SearchNearest(a, b);
    Spot spots[3];
    // With an infinite reach nothing is dropped, so there is at least one spot to take the minimum
    // of.
    const int count = FindSpots(a, b, Infinity, spots);
    return *std::min_element(spots, spots + count,
                             [](const Spot& x, const Spot& y) { return x.separation < y.separation; });
}

Spot NearestSpot(Vec3 point, const ColliderShape& shape) {
    ColliderShape dot = ColliderShape::MakeRound(Zero, 0);
    dot.Place(point, Mat3(1));
    return NearestSpot(dot, shape);
}

// Moves the sphere up to the plane through the nearest point, looks again from there, and repeats.
// Both spot and travelled are written even when it returns false.
bool CastSphere(Vec3 from, float radius, Vec3 direction, float distance, const ColliderShape& shape, Spot& spot,
                float& travelled) {
    travelled = 0;
    spot = NearestSpot(from, shape);
    if (spot.separation <= radius) return false;
    // Shapes have no hollows, so nothing is nearer than the plane through the nearest point: going up to it is safe.
    for (int i = 0; i < 32; ++i) {
        // How much the gap shrinks per unit of way. At 0 or below the sphere never gets through
        // the plane, and so can't reach the shape behind it.
        const float closing = -Dot(spot.normal, direction);
        if (closing <= Tiny) return false;
        const float gap = spot.separation - radius;
        // With a gap of 1.5 and a direction that closes 0.8 per unit, the sphere goes 1.875.
        travelled += gap / closing;
        if (travelled > distance) return false;
        const Spot next = NearestSpot(from + direction * travelled, shape);
        if (next.separation - radius < Tiny) break;  // a normal from so near would be a matter of rounding
        spot = next;
    }
    // The point is worked out anew for the final position, but the normal and separation are still
    // those of the last spot kept. Running out of rounds also ends here, as a hit.
    spot.point = from + direction * travelled - spot.normal * radius;
    return true;
}

}  // namespace engine
