// A straight line from one point to another.
#pragma once

#include "engine/core/designed.h"

namespace game {

struct Ray2 {  // engine::Ray on a plane
    // The second argument may have any length; only its direction is kept.
    Ray2(engine::Vec2 from, engine::Vec2 towards) : origin(from), direction(engine::Normalized(towards)) {}
    engine::Vec2 origin, direction;
};

// Shared by the flat and the spatial line; Ray is the type that ToRay builds, from a start and a
// direction.
template <class Vector, class Ray>
class Line {
    DESIGNED(Line, _start, _end)
public:
    Line() = default;
    Line(Vector start, Vector end) : _start(start), _end(end) {}

    Vector Start() const { return _start; }
    Vector End() const { return _end; }
    Vector MidPoint() const { return (_end + _start) * 0.5f; }
    Vector ToVector() const { return _end - _start; }
    Vector Direction() const { return engine::Normalized(ToVector()); }  // zero for a line without length
    float Length() const { return engine::Length(ToVector()); }
    // Spares the square root where lengths are only compared.
    float LengthSquared() const { return engine::LengthSquared(ToVector()); }
    float HalfLength() const { return Length() * 0.5f; }
    // The ray forgets where the line ends, so whoever projects onto it must check the ends
    // separately.
    Ray ToRay() const { return {_start, Direction()}; }

private:
    // A default line has no length and sits at the origin.
    Vector _start{0.0f}, _end{0.0f};
};

class Line2 : public Line<engine::Vec2, Ray2> {
public:
    using Line::Line;
    static Line2 Up() { return {{0, 0}, {0, 1}}; }
    static Line2 Right() { return {{0, 0}, {1, 0}}; }
};

class Line3 : public Line<engine::Vec3, engine::Ray> {
public:
    using Line::Line;
    // With a third argument the second is a direction of any length, not an end: origin zero,
    // direction (0, 0, 2) and distance 5 end at (0, 0, 5).
    Line3(engine::Vec3 origin, engine::Vec3 direction, float distance)
        : Line3(origin, origin + engine::Normalized(direction) * distance) {}
    static Line3 Up() { return {engine::Zero, engine::Up}; }
    static Line3 Right() { return {engine::Zero, engine::Right}; }
    static Line3 Forward() { return {engine::Zero, engine::Forward}; }
};

}  // namespace game
