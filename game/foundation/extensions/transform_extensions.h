// Short operations on the place of a scene object.
#pragma once

#include "engine/core/scene_object.h"

namespace game::TransformExtensions {

using engine::Mat4;
using engine::Quat;
using engine::SceneObject;
using engine::Vec3;

// Sets local values, so the object lands on its parent's origin with its parent's turn, not on the
// world's.
inline void Reset(SceneObject& transform) {
    transform.SetLocal(engine::Zero, engine::QuatXYZW(0, 0, 0, 1));
    transform.SetLocalScale(engine::One);
}
// This is the local scale on all three axes; a parent's scale still multiplies it.
inline void SetScale(SceneObject& transform, float value) {
    transform.SetLocalScale(Vec3(value, value, value));
}
void DestroyChildren(SceneObject& transform);

// ---- one axis at a time

inline Vec3 WithAxis(Vec3 v, int axis, float value) {
    // The vector came by value, so only this copy changes. The axis must be 0, 1 or 2, for x, y or
    // z.
    v[axis] = value;
    return v;
}
// Moves along the world's x axis, whichever way the object or its parent is turned.
inline void AddX(SceneObject& transform, float amount) {
    transform.SetPosition(transform.Position() + Vec3(amount, 0, 0));
}
inline void AddY(SceneObject& transform, float amount) {
    transform.SetPosition(transform.Position() + Vec3(0, amount, 0));
}
inline void AddZ(SceneObject& transform, float amount) {
    transform.SetPosition(transform.Position() + Vec3(0, 0, amount));
}
// Reads the whole world position, exchanges one coordinate and writes all three back: (1, 2, 3)
// with value 9 becomes (9, 2, 3).
inline void SetX(SceneObject& transform, float value) {
    transform.SetPosition(WithAxis(transform.Position(), 0, value));
}
inline void SetY(SceneObject& transform, float value) {
    transform.SetPosition(WithAxis(transform.Position(), 1, value));
}
inline void SetZ(SceneObject& transform, float value) {
    transform.SetPosition(WithAxis(transform.Position(), 2, value));
}
// Counts from the parent: below one at x = 10, neither turned nor scaled, a value of 2 means world
// x = 12.
inline void SetLocalX(SceneObject& transform, float value) {
    transform.SetLocalPosition(WithAxis(transform.LocalPosition(), 0, value));
}
inline void SetLocalY(SceneObject& transform, float value) {
    transform.SetLocalPosition(WithAxis(transform.LocalPosition(), 1, value));
}
inline void SetLocalZ(SceneObject& transform, float value) {
    transform.SetLocalPosition(WithAxis(transform.LocalPosition(), 2, value));
}
inline void SetScaleX(SceneObject& transform, float value) {
    transform.SetLocalScale(WithAxis(transform.LocalScale(), 0, value));
}
inline void SetScaleY(SceneObject& transform, float value) {
    transform.SetLocalScale(WithAxis(transform.LocalScale(), 1, value));
}
inline void SetScaleZ(SceneObject& transform, float value) {
    transform.SetLocalScale(WithAxis(transform.LocalScale(), 2, value));
}

// ---- as a whole

void SetTRS(SceneObject& transform, const Mat4& matrix);  // the scale becomes the local one
// Holds the world scale, while SetTRS writes a matrix's scale as the local one. Below a parent
// scaled by 2, a local scale of 3 reads here as 6, and handing that to SetTRS would make the world
// scale 12.
inline Mat4 GetTRSMatrix(const SceneObject& transform) {
    return engine::TRS(transform.Position(), transform.Rotation(), transform.LossyScale());
}
inline Mat4 GetLocalTRSMatrix(const SceneObject& transform) {
    return engine::TRS(transform.LocalPosition(), transform.LocalRotation(), transform.LocalScale());
}

// When children are not to change, a turn still swings them around this object; they only keep facing where they did.
void SetPositionAndRotation(SceneObject& transform, Vec3 position, Quat rotation, bool dontChangeChildren);

}  // namespace game::TransformExtensions
