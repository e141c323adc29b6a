// Vectors with one component changed, and other things that are said of vectors all the time. The shortest and most
// used ones can be called without the namespace: WithY(position, 3).
#pragma once

#include "engine/core/maths.h"
#include "game/maths/cardinal_extensions.h"

namespace game {
namespace VectorExtensions {

using engine::Vec2;
using engine::Vec3;

// ---- one component

inline Vec3 WithX(Vec3 vector, float x) {
    return {x, vector.y, vector.z};
}
inline Vec3 WithY(Vec3 vector, float y) {
    return {vector.x, y, vector.z};
}
inline Vec3 WithZ(Vec3 vector, float z) {
    return {vector.x, vector.y, z};
}
inline Vec2 WithX(Vec2 vector, float x) {
    return {x, vector.y};
}
inline Vec2 WithY(Vec2 vector, float y) {
    return {vector.x, y};
}
inline Vec3 PlusX(Vec3 vector, float value) {
    return {vector.x + value, vector.y, vector.z};
}
inline Vec3 PlusY(Vec3 vector, float value) {
    return {vector.x, vector.y + value, vector.z};
}
inline Vec3 PlusZ(Vec3 vector, float value) {
    return {vector.x, vector.y, vector.z + value};
}
inline Vec2 PlusX(Vec2 vector, float value) {
    return {vector.x + value, vector.y};
}
inline Vec2 PlusY(Vec2 vector, float value) {
    return {vector.x, vector.y + value};
}
inline Vec3 MultiplyX(Vec3 vector, float value) {
    return {vector.x * value, vector.y, vector.z};
}
inline Vec3 MultiplyY(Vec3 vector, float value) {
    return {vector.x, vector.y * value, vector.z};
}
inline Vec3 MultiplyZ(Vec3 vector, float value) {
    return {vector.x, vector.y, vector.z * value};
}

// ---- from one kind to the other

inline Vec2 ToVector2(Vec3 vector) {
    return {vector.x, vector.y};
}
inline Vec2 ToVector2XZ(Vec3 vector) {
    return {vector.x, vector.z};
}
inline Vec3 ToVector3(Vec2 vector) {
    return {vector.x, vector.y, 0};
}
inline Vec3 ToVector3XZ(Vec2 vector) {
    return {vector.x, 0, vector.y};
}

// ---- all components

inline Vec3 To(Vec3 from, Vec3 to) {
    return to - from;
}
inline Vec2 To(Vec2 from, Vec2 to) {
    return to - from;
}
inline bool HasNaNComponent(Vec3 vector) {
    return std::isnan(vector.x) || std::isnan(vector.y) || std::isnan(vector.z);
}
inline float SquareMagnitude(Vec3 vector, Vec3 other) {  // of what lies between them
    return engine::LengthSquared(other - vector);
}
inline float SquareMagnitude(Vec2 vector, Vec2 other) {
    return engine::LengthSquared(other - vector);
}
inline Vec3 Inverse(Vec3 vector) {
    return 1.0f / vector;
}
inline Vec2 Inverse(Vec2 vector) {
    return 1.0f / vector;
}
inline float Cross(Vec2 lhs, Vec2 rhs) {
    return lhs.x * rhs.y - lhs.y * rhs.x;
}
inline Vec3 AddConstant(Vec3 vector, float value) {
    return vector + value;
}
inline Vec2 AddConstant(Vec2 vector, float value) {
    return vector + value;
}
inline Vec3 SubtractConstant(Vec3 vector, float value) {
    return vector - value;
}
inline Vec2 SubtractConstant(Vec2 vector, float value) {
    return vector - value;
}
inline Vec3 MultiplyComponentWise(Vec3 vector, Vec3 operand) {
    return vector * operand;
}
inline Vec2 MultiplyComponentWise(Vec2 vector, Vec2 operand) {
    return vector * operand;
}
inline Vec3 MultiplyComponentWise(Vec3 vector, float x, float y, float z) {
    return vector * Vec3(x, y, z);
}
inline Vec2 MultiplyComponentWise(Vec2 vector, float x, float y) {
    return vector * Vec2(x, y);
}
inline Vec3 DivideComponentWise(Vec3 vector, Vec3 operand) {
    return vector / operand;
}
inline Vec2 DivideComponentWise(Vec2 vector, Vec2 operand) {
    return vector / operand;
}
inline Vec3 Clamp(Vec3 vector, Vec3 min, Vec3 max) {
    return {engine::Clamp(vector.x, min.x, max.x), engine::Clamp(vector.y, min.y, max.y),
            engine::Clamp(vector.z, min.z, max.z)};
}
inline Vec3 Abs(Vec3 vector) {
    return glm::abs(vector);
}
inline Vec3 WithMagnitude(Vec3 vector, float length) {
    return engine::Normalized(vector) * length;
}

// ---- rounding; halves go to the even number

Vec3 Rounded(Vec3 vector);
Vec2 Rounded(Vec2 vector);
Vec3 Floored(Vec3 vector);
Vec2 Floored(Vec2 vector);
Vec3 RoundedToInterval(Vec3 vector, float interval);
Vec2 RoundedToInterval(Vec2 vector, float interval);

// ---- directions, in degrees

// Counterclockwise from up, above 0 to 360. A 3-vector's angle runs the other way.
float Angle(Vec2 vector);
float Angle(Vec3 vector);                // clockwise from up, 0 to below 360; z does not count
float AngleXZ(Vec3 vector);              // the same seen from above: clockwise from +z
Vec2 Rotated(Vec2 vector, float angle);  // clockwise

Cardinal4 ToCardinal4(Vec2 vector);  // up for the zero vector
Cardinal8 ToCardinal8(Vec2 vector);
Vec2 SnapToCardinal4(Vec2 direction);
Vec2 SnapToCardinal8(Vec2 direction);

}  // namespace VectorExtensions

// Orders by length.
class VectorMagnitudeComparer {
public:
    virtual ~VectorMagnitudeComparer() = default;
    virtual int Compare(engine::Vec3 x, engine::Vec3 y) const;
    int operator()(engine::Vec3 x, engine::Vec3 y) const { return Compare(x, y); }
};

using VectorExtensions::HasNaNComponent;
using VectorExtensions::MultiplyX;
using VectorExtensions::MultiplyY;
using VectorExtensions::MultiplyZ;
using VectorExtensions::PlusX;
using VectorExtensions::PlusY;
using VectorExtensions::PlusZ;
using VectorExtensions::To;
using VectorExtensions::ToVector2;
using VectorExtensions::ToVector3;
using VectorExtensions::WithX;
using VectorExtensions::WithY;
using VectorExtensions::WithZ;

}  // namespace game
