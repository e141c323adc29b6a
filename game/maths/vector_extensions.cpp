/*
 * Rounds vectors, measures and turns their directions, and snaps them to four or eight ways. Flat
 * vectors are rounded as 3-vectors with z 0, so both kinds follow one rule. The cardinal functions
 * start from the counterclockwise angle and count clockwise steps, while snapping works in radians
 * straight from the components.
 */
#include "game/maths/vector_extensions.h"

#include "game/foundation/containers/comparison.h"
#include "game/maths/math_utils.h"

namespace game {

namespace VectorExtensions {

// The way through int turns -0.3 into a plain 0, not a negative zero; components must fit an int.
static float ThroughInt(int (*round)(float), float component) {
    return static_cast<float>(round(component));
}
Vec3 Rounded(Vec3 vector) {
    return {ThroughInt(engine::RoundToInt, vector.x), ThroughInt(engine::RoundToInt, vector.y),
            ThroughInt(engine::RoundToInt, vector.z)};
}
Vec2 Rounded(Vec2 vector) {
    return ToVector2(Rounded(ToVector3(vector)));
}
Vec3 Floored(Vec3 vector) {
    return {ThroughInt(engine::FloorToInt, vector.x), ThroughInt(engine::FloorToInt, vector.y),
            ThroughInt(engine::FloorToInt, vector.z)};
}
Vec2 Floored(Vec2 vector) {
    return ToVector2(Floored(ToVector3(vector)));
}
Vec3 RoundedToInterval(Vec3 vector, float interval) {
    return {MathUtils::RoundToNearest(vector.x, interval), MathUtils::RoundToNearest(vector.y, interval),
            MathUtils::RoundToNearest(vector.z, interval)};
}
Vec2 RoundedToInterval(Vec2 vector, float interval) {
    return ToVector2(RoundedToInterval(ToVector3(vector), interval));
}

float Angle(Vec2 vector) {
    vector += 0.0f;  // a negative zero becomes a plain one, or straight down would count as 540
    // Right gives -90 and so 270, left gives 90; up and the zero vector give 360.
    const float degrees = -std::atan2(vector.x, vector.y) * engine::RadToDeg;
    return vector.x >= 0 ? degrees + 360 : degrees;
}

static float ClockwiseFromUp(Vec2 vector) {
    const float lengths = std::sqrt(engine::LengthSquared(vector));
    // Rounding can push the quotient past 1, where acos has no answer; a vector of almost no
    // length counts as up.
    const float cosine = lengths < 1e-15f ? 1 : engine::Clamp(vector.y / lengths, -1.0f, 1.0f);
    const float degrees = std::acos(cosine) * engine::RadToDeg;
    // acos knows only 0 to 180, so the side decides: right is 90, left 270.
    return vector.x >= 0 ? degrees : 360 - degrees;
}
float Angle(Vec3 vector) {
    return ClockwiseFromUp(ToVector2(vector));
}
float AngleXZ(Vec3 vector) {
    return ClockwiseFromUp(ToVector2XZ(vector));
}

Vec2 Rotated(Vec2 vector, float angle) {
    // The negated angle makes the usual counterclockwise formula turn clockwise: up by 90 becomes
    // right.
    const float radians = -angle * engine::DegToRad;
    const float cosine = std::cos(radians), sine = std::sin(radians);
    return {vector.x * cosine - vector.y * sine, vector.x * sine + vector.y * cosine};
}

// How many steps clockwise from up. Whole degrees first: that decides who gets what lies between two directions.
static int StepsFromUp(Vec2 vector, int degreesAStep) {
    const int antiClockwise = MathUtils::RoundToNearest(engine::RoundToInt(Angle(vector)), degreesAStep);
    // Right is 270, so (360 - 270) / 90 = 1. An angle of 10 rounds to 0 and gives 4, which the
    // remainder brings back to 0, up.
    return (360 - antiClockwise) / degreesAStep % (360 / degreesAStep);
}
Cardinal4 ToCardinal4(Vec2 vector) {
    // The cast relies on the values being numbered clockwise from up, starting at 0.
    return static_cast<Cardinal4>(StepsFromUp(vector, 90));
}
Cardinal8 ToCardinal8(Vec2 vector) {
    return static_cast<Cardinal8>(StepsFromUp(vector, 45));
}

static Vec2 Snapped(Vec2 direction, float radiansAStep) {
    const float radians = MathUtils::RoundToNearest(std::atan2(direction.x, direction.y), radiansAStep);
    // The angle runs clockwise from up, so the sine is x and the cosine y: (3, 1) snaps to right.
    return engine::Normalized(Vec2(std::sin(radians), std::cos(radians)));
}
Vec2 SnapToCardinal4(Vec2 direction) {
    return Snapped(direction, MathUtils::PI_OVER_TWO);
}
Vec2 SnapToCardinal8(Vec2 direction) {
    return Snapped(direction, MathUtils::PI_OVER_FOUR);
}

}  // namespace VectorExtensions

int VectorMagnitudeComparer::Compare(engine::Vec3 x, engine::Vec3 y) const {
    // Squared lengths sort the same as lengths and save the roots.
    return CompareTo(engine::LengthSquared(x), engine::LengthSquared(y));
}

}  // namespace game
