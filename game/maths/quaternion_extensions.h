// Rotations and transform matrices taken apart and put together.
#pragma once

#include "engine/core/maths.h"

namespace game {

namespace QuaternionExtensions {

using engine::Quat;
using engine::Vec3;

inline Quat AddRotation(Quat q, Quat rotation) {  // turns by `rotation` first
    return q * rotation;
}
inline Quat SubtractRotation(Quat q, Quat rotation) {
    return q * engine::Inverse(rotation);
}
inline Vec3 GetForwardVector(Quat q) {
    return q * engine::Forward;
}
inline Vec3 GetBackVector(Quat q) {
    return q * -engine::Forward;
}
inline Vec3 GetUpVector(Quat q) {
    return q * engine::Up;
}
inline Vec3 GetDownVector(Quat q) {
    return q * -engine::Up;
}
inline Vec3 GetRightVector(Quat q) {
    return q * engine::Right;
}
inline Vec3 GetLeftVector(Quat q) {
    return q * -engine::Right;
}
inline float Magnitude(Quat q) {
    return std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
}
inline Quat Normalized(Quat q) {  // no number for one without length
    return q * (1 / Magnitude(q));
}
inline bool IsValid(Quat q) {  // a rotation: of length 1
    return engine::Approximately(1, Magnitude(q));
}
Quat Reflect(Quat rotation, Vec3 normal);  // in the mirror that stands across the normal

}  // namespace QuaternionExtensions

namespace MatrixExtensions {

inline engine::Vec3 GetTranslation(const engine::Mat4& m) {
    return engine::Vec3(m[3]);
}
inline engine::Quat GetRotation(const engine::Mat4& m) {
    return engine::LookRotation(engine::Vec3(m[2]), engine::Vec3(m[1]));
}
engine::Vec3 GetScale(const engine::Mat4& m);

}  // namespace MatrixExtensions

using QuaternionExtensions::AddRotation;

}  // namespace game
