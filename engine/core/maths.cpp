/*
 * Does the longer calculations for vectors, rotations, colours and boxes. The rotation builders
 * lean on each other: LookRotation falls back on FromToRotation, which uses AngleAxis for opposite
 * directions. Normalized gives exactly Zero for a vector too short to have a direction, and the
 * builders compare with that to return the identity rotation instead of NaN.
 */
#include "engine/core/maths.h"

#include <algorithm>

namespace engine {

Vec2 Normalized(Vec2 v) {
    const float length = Length(v);
    return length > 0.00001f ? v / length : Vec2(0, 0);
}

Vec3 Normalized(Vec3 v) {
    const float length = Length(v);
    return length > 0.00001f ? v / length : Zero;
}

bool Approximately(float a, float b) {
    // Also covers two equal infinities, whose difference would be NaN.
    if (a == b) return true;
    const float larger = std::max(std::fabs(a), std::fabs(b));
    // The tolerance is a millionth of the larger value: 1000000 and 1000000.5 match, since 0.5 is
    // below 1. Near zero it shrinks too, so 0 and 0.0000001 differ.
    return std::fabs(b - a) < std::max(1e-6f * larger, 8 * std::numeric_limits<float>::denorm_min());
}

static int ToIntInRange(float x) {
    if (std::isnan(x)) return 0;
    // Converting a float outside the range of int is undefined, so both ends are caught first. The
    // limit is written as 2^31 because the largest int has no exact float.
    if (x >= 2147483648.0f) return std::numeric_limits<int>::max();
    if (x <= -2147483648.0f) return std::numeric_limits<int>::min();
    return static_cast<int>(x);
}

int RoundToInt(float x) {
    return ToIntInRange(std::nearbyint(x));
}

int FloorToInt(float x) {
    return ToIntInRange(std::floor(x));
}

Quat QuatXYZW(float x, float y, float z, float w) {
    return Quat(w, x, y, z);
}

Quat Euler(Vec3 degrees) {
    const Vec3 half = degrees * (DegToRad / 2);
    const Quat pitch(std::cos(half.x), std::sin(half.x), 0, 0);
    const Quat yaw(std::cos(half.y), 0, std::sin(half.y), 0);
    const Quat roll(std::cos(half.z), 0, 0, std::sin(half.z));
    // The rightmost factor acts first: roll, then pitch, then yaw. EulerAngles relies on this
    // order.
    return yaw * pitch * roll;
}

Vec3 EulerAngles(Quat q) {
    const float sinPitch = 2 * (q.w * q.x - q.y * q.z);
    Vec3 radians;
    if (std::fabs(sinPitch) > 0.99999f) {  // looking straight up or down: roll cannot be told from yaw
        // The whole remaining turn is given to yaw and roll is set to 0.
        radians = {std::copysign(Pi / 2, sinPitch), 2 * std::atan2(q.y, q.w), 0};
    } else {
        radians = {std::asin(sinPitch), std::atan2(2 * (q.w * q.y + q.x * q.z), 1 - 2 * (q.x * q.x + q.y * q.y)),
                   std::atan2(2 * (q.w * q.z + q.x * q.y), 1 - 2 * (q.x * q.x + q.z * q.z))};
    }
    Vec3 degrees = radians * RadToDeg;
    for (int i = 0; i < 3; ++i) {
        if (degrees[i] < 0) degrees[i] += 360;
        // A tiny negative angle such as -0.000001 plus 360 rounds to 360 itself, which this brings
        // back to 0.
        if (degrees[i] >= 360) degrees[i] -= 360;
    }
    return degrees;
}

Quat AngleAxis(float degrees, Vec3 axis) {
    const Vec3 unit = Normalized(axis);
    if (unit == Zero) return Quat(1, 0, 0, 0);
    const float half = degrees * (DegToRad / 2);
    const float s = std::sin(half);
    return Quat(std::cos(half), unit.x * s, unit.y * s, unit.z * s);
}

Quat LookRotation(Vec3 forward, Vec3 up) {
    const Vec3 z = Normalized(forward);
    if (z == Zero) return Quat(1, 0, 0, 0);
    const Vec3 x = Normalized(Cross(up, z));
    // Up is parallel to forward or has no length, so it cannot settle the roll; the plain turn
    // from +z is used.
    if (x == Zero) return FromToRotation(Forward, z);
    const Vec3 y = Cross(z, x);
    return glm::normalize(glm::quat_cast(glm::mat3(x, y, z)));
}

Quat FromToRotation(Vec3 from, Vec3 to) {
    const Vec3 a = Normalized(from), b = Normalized(to);
    if (a == Zero || b == Zero) return Quat(1, 0, 0, 0);
    const float cosine = Dot(a, b);
    if (cosine < -0.999999f) {  // opposite: half a turn about any axis across
        // The axis crossed with must not be near parallel to a, or the product would vanish; Up is
        // taken when a lies mostly along x.
        const Vec3 across = Cross(a, std::fabs(a.x) < 0.9f ? Right : Up);
        return AngleAxis(180, across);
    }
    const Vec3 c = Cross(a, b);
    // For unit vectors, 1 + cosine and the cross product stand in the ratio of cosine to sine of
    // the half angle. At 90 degrees they are 1 and 1, which normalise to 0.707 each, the half
    // angle of 45.
    return glm::normalize(Quat(1 + cosine, c.x, c.y, c.z));
}

Quat Slerp(Quat a, Quat b, float t) {
    return glm::slerp(a, b, Clamp01(t));
}

float Angle(Quat a, Quat b) {
    // q and -q are the same rotation, so the sign is dropped. Rounding may push the product above
    // 1, where acos gives NaN.
    const float cosine = std::min(std::fabs(glm::dot(a, b)), 1.0f);
    // Angles below about 0.11 degrees come out as 0, because acos is coarse this close to 1.
    return cosine > 0.9999995f ? 0 : 2 * std::acos(cosine) * RadToDeg;
}

float Angle(Vec3 a, Vec3 b) {
    const float lengths = std::sqrt(LengthSquared(a) * LengthSquared(b));
    if (lengths < 1e-15f) return 0;
    return std::acos(Clamp(Dot(a, b) / lengths, -1.0f, 1.0f)) * RadToDeg;
}

Vec3 RotationVector(Quat q) {
    // The negated quaternion is the same rotation with an angle of at most half a turn.
    if (q.w < 0) q = -q;
    const Vec3 v(q.x, q.y, q.z);
    const float squared = LengthSquared(v);
    // Below 25 degrees the first terms of the arc sine are as exact, and several times as fast.
    if (squared < 0.045f) return v * (2 + squared * (1 / 3.0f + squared * (3 / 20.0f + squared * (5 / 56.0f))));
    const float s = std::sqrt(squared);
    return v * (2 * std::atan2(s, q.w) / s);
}

Mat4 TRS(Vec3 position, Quat rotation, Vec3 scale) {
    const glm::mat3 r = glm::mat3_cast(rotation);
    // Scaling the columns of the rotation makes a point be scaled first, then turned, then moved.
    return Mat4(Vec4(r[0] * scale.x, 0), Vec4(r[1] * scale.y, 0), Vec4(r[2] * scale.z, 0), Vec4(position, 1));
}

Colour Lerp(Colour a, Colour b, float t) {
    t = Clamp01(t);
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

bool ParseColour(const std::string& text, Colour& colour) {
    const std::string digits = !text.empty() && text[0] == '#' ? text.substr(1) : text;
    if (digits.size() != 6 && digits.size() != 8) return false;
    // Checked beforehand because stoi would accept signs and spaces and throw on other text. On
    // failure the colour is left untouched.
    if (digits.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos) return false;
    const auto channel = [&](size_t i) {
        return static_cast<float>(std::stoi(digits.substr(i, 2), nullptr, 16)) / 255;
    };
    // "FF8000" gives 1, 128/255 or about 0.502, 0, and an alpha of 1.
    colour = {channel(0), channel(2), channel(4), digits.size() == 8 ? channel(6) : 1};
    return true;
}

std::string ToHex(Colour colour) {
    static const char* const digits = "0123456789ABCDEF";
    std::string text;
    for (const float channel : {colour.r, colour.g, colour.b, colour.a}) {
        // 0.5 becomes 127.5, which rounds to the even 128 and is written as "80".
        const int byte = RoundToInt(Clamp01(channel) * 255);
        text += digits[byte / 16];
        text += digits[byte % 16];
    }
    return text;
}

bool Bounds::Contains(Vec3 p) const {
    const Vec3 d = p - centre;
    return std::fabs(d.x) <= extents.x && std::fabs(d.y) <= extents.y && std::fabs(d.z) <= extents.z;
}

void Bounds::Encapsulate(Vec3 p) {
    // The box grows from what it already covers, so a default one, a point at the origin, keeps
    // the origin inside.
    const Vec3 low = glm::min(Min(), p), high = glm::max(Max(), p);
    centre = (low + high) * 0.5f;
    extents = (high - low) * 0.5f;
}

void Bounds::Encapsulate(const Bounds& other) {
    // Two opposite corners are enough for an axis-aligned box.
    Encapsulate(other.Min());
    Encapsulate(other.Max());
}

}  // namespace engine
