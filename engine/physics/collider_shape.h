// The forms of colliders, and what is asked of them in closed form: spheres, capsules and boxes make up nearly
// everything, and answer many times faster so than through Bullet's general search.
#pragma once

#include <memory>

#include "engine/physics/solver.h"

class btConvexShape;

namespace engine {

class ColliderShape {
public:
    // Round ones are spheres and capsules: all that is within the radius of a line.
    enum class Kind { Round, Block, Hull };

    static ColliderShape MakeRound(Vec3 half, float radius);  // half along one of the shape's own axes
    static ColliderShape MakeBlock(Vec3 half);
    static ColliderShape MakeHull(const std::vector<Vec3>& points);

    void Place(Vec3 position, const Mat3& axes) {
        _position = position;
        _axes = axes;
    }
    Kind GetKind() const { return _kind; }
    Vec3 Position() const { return _position; }

    Bounds GetBounds() const;
    float Thickness() const;  // at the thinnest
    float Volume() const;
    Mat3 Inertia() const;  // of mass 1, about its centre and in its own axes

    const Mat3& Axes() const { return _axes; }
    Vec3 Half() const { return _half; }  // from the centre to a block's corner or an end of a round one's line
    float Radius() const { return _radius; }
    const btConvexShape& Form() const;  // for Bullet's general search; made when first asked for

private:
    Kind _kind = Kind::Round;
    Vec3 _half = Zero;
    float _radius = 0;
    Vec3 _position = Zero;
    Mat3 _axes{1};
    mutable std::shared_ptr<const btConvexShape> _form;
};

// Where two shapes are nearest, or deepest in one another.
struct Spot {
    Vec3 point = Zero;  // on the second
    Vec3 normal = Up;   // from the second to the first
    float separation = 0;
    int place = 0;  // the same number in the next step means the same part of the shapes
};
// Where a round shape rests on another one: the spots not farther apart than `reach`, at most 3.
int FindSpots(const ColliderShape& round, const ColliderShape& other, float reach, Spot* spots);

// The nearest spot of any two shapes, wherever they are.
Spot NearestSpot(const ColliderShape& a, const ColliderShape& b);
Spot NearestSpot(Vec3 point, const ColliderShape& shape);
Spot SearchNearest(const ColliderShape& a, const ColliderShape& b);  // by Bullet's general search, which is slow

// Whether a sphere touches the shape on its way along a direction of length 1, and how far it gets. What it touches at
// the start does not count.
bool CastSphere(Vec3 from, float radius, Vec3 direction, float distance, const ColliderShape& shape, Spot& spot,
                float& travelled);

}  // namespace engine
