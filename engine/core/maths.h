// The value types of space and colour, and the conventions that everything shares: left-handed, +x right, +y up,
// +z into the screen; angles in degrees; a rotation from Euler angles is yaw(y) * pitch(x) * roll(z).
#pragma once

#include <cmath>
#include <cstdint>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <limits>
#include <string>

namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Vec2Int = glm::ivec2;
using Vec3Int = glm::ivec3;
using Mat4 = glm::mat4;  // column by column: m[column][row]

// Quat's own constructor takes w FIRST. Use QuatXYZW, Euler, AngleAxis and the like instead.
using Quat = glm::quat;

inline constexpr float Pi = 3.14159265358979f;
inline constexpr float DegToRad = 0.017453292f;
inline constexpr float RadToDeg = 57.29578f;
inline constexpr float Infinity = std::numeric_limits<float>::infinity();

inline constexpr Vec3 Zero{0, 0, 0};
inline constexpr Vec3 One{1, 1, 1};
inline constexpr Vec3 Right{1, 0, 0};
inline constexpr Vec3 Up{0, 1, 0};
inline constexpr Vec3 Forward{0, 0, 1};

inline float Dot(Vec2 a, Vec2 b) {
    return a.x * b.x + a.y * b.y;
}
inline float Dot(Vec3 a, Vec3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline Vec3 Cross(Vec3 a, Vec3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float LengthSquared(Vec2 v) {
    return Dot(v, v);
}
inline float LengthSquared(Vec3 v) {
    return Dot(v, v);
}
inline float Length(Vec2 v) {
    return std::sqrt(Dot(v, v));
}
inline float Length(Vec3 v) {
    return std::sqrt(Dot(v, v));
}
inline float Distance(Vec2 a, Vec2 b) {
    return Length(a - b);
}
inline float Distance(Vec3 a, Vec3 b) {
    return Length(a - b);
}

// Zero for a vector of length 0.00001 or less, so that no direction is ever NaN.
Vec2 Normalized(Vec2 v);
Vec3 Normalized(Vec3 v);

inline float Clamp(float x, float low, float high) {
    return x < low ? low : x > high ? high : x;
}
inline int Clamp(int x, int low, int high) {
    return x < low ? low : x > high ? high : x;
}
inline float Clamp01(float x) {
    return Clamp(x, 0.0f, 1.0f);
}

// What has something in between. Whole numbers that are blended would stay at their first value.
template <class T>
concept Gradual = !std::is_integral_v<T>;

// t is limited to 0..1.
inline float Lerp(float a, float b, float t) {
    return a + (b - a) * Clamp01(t);
}
inline Vec2 Lerp(Vec2 a, Vec2 b, float t) {
    return a + (b - a) * Clamp01(t);
}
inline Vec3 Lerp(Vec3 a, Vec3 b, float t) {
    return a + (b - a) * Clamp01(t);
}

bool Approximately(float a, float b);

// To the nearest integer, halves to the even one; values out of range give the nearest int, NaN gives 0.
int RoundToInt(float x);
int FloorToInt(float x);

Quat QuatXYZW(float x, float y, float z, float w);
Quat Euler(Vec3 degrees);
inline Quat Euler(float x, float y, float z) {
    return Euler(Vec3(x, y, z));
}
Vec3 EulerAngles(Quat rotation);                // degrees, each 0..360
Quat AngleAxis(float degrees, Vec3 axis);       // a zero axis gives no rotation
Quat LookRotation(Vec3 forward, Vec3 up = Up);  // a zero forward gives no rotation
Quat FromToRotation(Vec3 from, Vec3 to);
Quat Slerp(Quat a, Quat b, float t);  // the short way, t limited to 0..1
inline Quat Inverse(Quat q) {
    return Quat(q.w, -q.x, -q.y, -q.z);
}  // of a unit rotation
float Angle(Quat a, Quat b);  // degrees between two rotations
float Angle(Vec3 a, Vec3 b);  // degrees, 0..180
Vec3 RotationVector(Quat q);  // axis times angle in radians, the short way

Mat4 TRS(Vec3 position, Quat rotation, Vec3 scale);
inline Vec3 TransformPoint(const Mat4& m, Vec3 p) {
    return Vec3(m * Vec4(p, 1));
}
inline Vec3 TransformVector(const Mat4& m, Vec3 v) {
    return Vec3(m * Vec4(v, 0));
}

struct Colour {
    float r = 1, g = 1, b = 1, a = 1;

    bool operator==(const Colour&) const = default;
    Colour operator*(float k) const { return {r * k, g * k, b * k, a * k}; }
    Colour operator*(Colour o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    Colour operator+(Colour o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
};
Colour Lerp(Colour a, Colour b, float t);
// "#RRGGBB" or "#RRGGBBAA", with or without "#"; false when the text is no colour.
bool ParseColour(const std::string& text, Colour& colour);
std::string ToHex(Colour colour);  // RRGGBBAA

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float XMax() const { return x + width; }
    float YMax() const { return y + height; }
    Vec2 Centre() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vec2 p) const { return p.x >= x && p.x < XMax() && p.y >= y && p.y < YMax(); }
    bool operator==(const Rect&) const = default;
};

// An axis-aligned box.
struct Bounds {
    Vec3 centre{0, 0, 0}, extents{0, 0, 0};  // extents are half the size

    Vec3 Min() const { return centre - extents; }
    Vec3 Max() const { return centre + extents; }
    Vec3 Size() const { return extents * 2.0f; }
    bool Contains(Vec3 p) const;
    void Encapsulate(Vec3 p);
    void Encapsulate(const Bounds& other);
};

struct Ray {
    Ray(Vec3 from, Vec3 towards) : origin(from), direction(Normalized(towards)) {}
    Vec3 origin, direction;
    Vec3 At(float distance) const { return origin + direction * distance; }
};

// The points p with Dot(normal, p) + distance = 0.
struct Plane {
    Plane(Vec3 normalTo, Vec3 through) : normal(Normalized(normalTo)), distance(-Dot(normal, through)) {}
    Plane(Vec3 a, Vec3 b, Vec3 c) : Plane(Cross(b - a, c - a), a) {}
    Vec3 normal;
    float distance;
    float DistanceTo(Vec3 p) const { return Dot(normal, p) + distance; }
};

// A set of the 32 layers.
struct LayerMask {
    uint32_t bits = 0;

    static constexpr LayerMask Of(int layer) { return {1u << layer}; }
    static constexpr LayerMask All() { return {~0u}; }
    constexpr bool Has(int layer) const { return (bits >> layer & 1u) != 0; }
    constexpr LayerMask operator|(LayerMask o) const { return {bits | o.bits}; }
    constexpr LayerMask operator&(LayerMask o) const { return {bits & o.bits}; }
    constexpr LayerMask operator~() const { return {~bits}; }
    constexpr bool operator==(const LayerMask&) const = default;
};

}  // namespace engine
