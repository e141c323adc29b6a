// Numbers side by side: the processor does the same step for four things at once. Every lane is worked on by itself, so
// it makes no difference to a result who is in the lanes beside it.
#pragma once

#include <glm/mat3x3.hpp>

#include "engine/core/maths.h"

namespace engine {

using Float4 = float __attribute__((vector_size(16)));
using Int4 = int __attribute__((vector_size(16)));  // from comparisons: all bits of what is true

inline Float4 All(float v) {
    return Float4{v, v, v, v};
}
// With a NaN in either place the comparison is false and b comes out: Least(NaN, 3) is 3, Least(3,
// NaN) is NaN. Most behaves the same way.
inline Float4 Least(Float4 a, Float4 b) {
    return a < b ? a : b;
}
inline Float4 Most(Float4 a, Float4 b) {
    return a > b ? a : b;
}
inline Float4 SquareRoot(Float4 v) {
    return Float4{std::sqrt(v[0]), std::sqrt(v[1]), std::sqrt(v[2]), std::sqrt(v[3])};
}
// Endless minus endless and NaN minus NaN are both NaN, which equals nothing, so those lanes fall
// to 0. This needs a compiler that keeps to the IEEE rules.
inline Float4 Sound(Float4 v) {  // 0 for what is endless or no number
    return v - v == 0 ? v : Float4{};
}
inline float Sum(Float4 v) {
    return (v[0] + v[1]) + (v[2] + v[3]);
}
// A true lane has all its bits set, so the four can be read as two halves of 64 bits; lane 2 alone
// being true makes halves[1] other than 0.
inline bool IsAny(Int4 isTrue) {
    using Halves = long long __attribute__((vector_size(16)));
    const Halves halves = reinterpret_cast<Halves>(isTrue);
    return (halves[0] | halves[1]) != 0;
}

// Four vectors sorted by axis: lane 2 of x, y and z together is the third vector.
struct Vec3x4 {
    Float4 x, y, z;

    void Set(size_t lane, Vec3 v) {
        x[lane] = v.x;
        y[lane] = v.y;
        z[lane] = v.z;
    }
    Vec3 Get(size_t lane) const { return {x[lane], y[lane], z[lane]}; }
    Vec3x4& operator+=(const Vec3x4& v) { return *this = *this + v; }
    Vec3x4& operator-=(const Vec3x4& v) { return *this = *this - v; }

    friend Vec3x4 operator+(const Vec3x4& a, const Vec3x4& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vec3x4 operator-(const Vec3x4& a, const Vec3x4& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vec3x4 operator*(const Vec3x4& a, const Vec3x4& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    friend Vec3x4 operator*(const Vec3x4& v, Float4 by) { return {v.x * by, v.y * by, v.z * by}; }
};

// The parts are judged one by one: a vector with an endless x gets 0 there and keeps its y and z.
inline Vec3x4 Sound(const Vec3x4& v) {
    return {Sound(v.x), Sound(v.y), Sound(v.z)};
}
inline Float4 Dot(const Vec3x4& a, const Vec3x4& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline Vec3x4 Cross(const Vec3x4& a, const Vec3x4& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

struct SymmetricMatrix4 {
    Float4 xx, yy, zz, xy, xz, yz;

    // Reads six of the nine numbers and lets those off the diagonal stand for their mirror images
    // too, so m must be symmetric.
    void Set(size_t lane, const glm::mat3& m) {
        xx[lane] = m[0][0];
        yy[lane] = m[1][1];
        zz[lane] = m[2][2];
        xy[lane] = m[0][1];
        xz[lane] = m[0][2];
        yz[lane] = m[1][2];
    }
    friend SymmetricMatrix4 operator+(const SymmetricMatrix4& a, const SymmetricMatrix4& b) {
        return {a.xx + b.xx, a.yy + b.yy, a.zz + b.zz, a.xy + b.xy, a.xz + b.xz, a.yz + b.yz};
    }
    friend SymmetricMatrix4 operator*(const SymmetricMatrix4& m, Float4 by) {
        return {m.xx * by, m.yy * by, m.zz * by, m.xy * by, m.xz * by, m.yz * by};
    }
    friend Vec3x4 operator*(const SymmetricMatrix4& m, const Vec3x4& v) {
        return {m.xx * v.x + m.xy * v.y + m.xz * v.z, m.xy * v.x + m.yy * v.y + m.yz * v.z,
                m.xz * v.x + m.yz * v.y + m.zz * v.z};
    }
};

// Vectors by themselves: the fourth part is 0 or of no account.
inline Float4 ToFloat4(Vec3 v) {
    // The 0 keeps the fourth lane out of Box::Overlaps: 0 > 0 is false, so it cannot hold two
    // boxes apart.
    return Float4{v.x, v.y, v.z, 0};
}
inline Vec3 ToVec3(Float4 v) {
    return {v[0], v[1], v[2]};
}
// Turns rows into columns: ab becomes a0 b0 a1 b1, cd likewise, and their first halves make x = a0
// b0 c0 d0, their second halves y. The fourth parts are dropped.
inline Vec3x4 SideBySide(Float4 a, Float4 b, Float4 c, Float4 d) {
    const Float4 ab = __builtin_shufflevector(a, b, 0, 4, 1, 5), cd = __builtin_shufflevector(c, d, 0, 4, 1, 5);
    const Float4 abZ = __builtin_shufflevector(a, b, 2, 6, 3, 7), cdZ = __builtin_shufflevector(c, d, 2, 6, 3, 7);
    return {__builtin_shufflevector(ab, cd, 0, 1, 4, 5), __builtin_shufflevector(ab, cd, 2, 3, 6, 7),
            __builtin_shufflevector(abZ, cdZ, 0, 1, 4, 5)};
}
// The way back from SideBySide. The fourth part comes out as a copy of z, not as 0: a is x0 y0 z0
// z0.
inline void TakeApart(const Vec3x4& v, Float4& a, Float4& b, Float4& c, Float4& d) {
    const Float4 ab = __builtin_shufflevector(v.x, v.y, 0, 4, 1, 5), cd = __builtin_shufflevector(v.x, v.y, 2, 6, 3, 7);
    a = __builtin_shufflevector(ab, v.z, 0, 1, 4, 4);
    b = __builtin_shufflevector(ab, v.z, 2, 3, 5, 5);
    c = __builtin_shufflevector(cd, v.z, 0, 1, 6, 6);
    d = __builtin_shufflevector(cd, v.z, 2, 3, 7, 7);
}

}  // namespace engine
