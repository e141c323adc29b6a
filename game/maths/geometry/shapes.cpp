/*
 * Builds solids from matrices, objects and colliders, and finds what they contain and their
 * nearest points. A box answers in its own frame, where it is the cube from -1 to 1. A capsule
 * hands each question to one ball on its inner segment, and a cylinder splits a point into a part
 * along its axis and a part across it.
 */
#include "game/maths/geometry/shapes.h"

#include "engine/core/random.h"
#include "engine/physics/collider.h"
#include "game/maths/geometry/math_utils_geometry.h"
#include "game/maths/quaternion_extensions.h"

namespace game {

using engine::LengthSquared;
using engine::Normalized;
using engine::SceneObject;
using engine::Vec3;

// ---- box

Box3::Box3(const engine::Mat4& matrix)
    : Box3(MatrixExtensions::GetTranslation(matrix), MatrixExtensions::GetRotation(matrix),
           MatrixExtensions::GetScale(matrix) * 2.0f) {}
Box3::Box3(const SceneObject& transform) : Box3(transform.Position(), transform.Rotation(), transform.LossyScale()) {}
Box3::Box3(const engine::BoxCollider& boxCollider)
    : Box3(boxCollider.Owner().ToWorld(boxCollider.Centre()), boxCollider.Owner().Rotation(),
           boxCollider.Owner().LossyScale() * boxCollider.Size()) {}

std::array<Vec3, 8> Box3::GetCorners() const {
    std::array<Vec3, 8> corners;
    size_t corner = 0;
    for (const float y : {-1.0f, 1.0f})
        for (const auto& [x, z] : {std::pair(-1, 1), std::pair(1, 1), std::pair(1, -1), std::pair(-1, -1)})
            corners[corner++] = TransformPoint(Vec3(x, y, z));
    return corners;
}

Vec3 Box3::InverseTransformPoint(Vec3 point) const {
    Vec3 local = engine::Inverse(_rotation) * (point - _center);
    // With a dimension of 4, a local 3 becomes 1.5 and lies outside. A zero dimension cannot be
    // divided by; the signed infinity makes ContainsPoint fail, and ClosestPoint clamps it to 1 or
    // -1, which the zero extent turns back into the plane.
    for (int i = 0; i < 3; ++i)
        if (_dimensions[i] != 0)
            local[i] /= _dimensions[i] * 0.5f;
        else
            local[i] = std::fabs(local[i]) <= 0.00001f ? 0 : std::copysign(engine::Infinity, local[i]);
    return local;
}
bool Box3::ContainsPoint(Vec3 point) const {
    const Vec3 local = glm::abs(InverseTransformPoint(point));
    return local.x <= 1 && local.y <= 1 && local.z <= 1;
}
Vec3 Box3::ClosestPoint(Vec3 point) const {
    // Each axis can be clamped by itself because the box is straight in its own frame: (3, 0.5, 0)
    // becomes (1, 0.5, 0).
    return ContainsPoint(point) ? point : TransformPoint(glm::clamp(InverseTransformPoint(point), -1.0f, 1.0f));
}

void Box3::OnBeforeSerialize() {
    // A box with a valid rotation is written as it is, even when its dimensions are zero.
    if (QuaternionExtensions::IsValid(_rotation)) return;
    if (LengthSquared(_dimensions) < 9.9999994e-11f) _dimensions = engine::One;
    _rotation = Quat(1, 0, 0, 0);
}

Vec3 RandomUtils::InsideBox(const Box3& box) {
    Vec3 local;
    // Drawn in the box's own frame, so TransformPoint brings in its size and rotation.
    for (int i = 0; i < 3; ++i) local[i] = engine::Random::Range(-1.0f, 1.0f);
    return box.TransformPoint(local);
}

// ---- sphere

Sphere3::Sphere3(const engine::SphereCollider& sphereCollider)
    : _center(sphereCollider.Owner().ToWorld(sphereCollider.Centre())) {
    const Vec3 scale = glm::abs(sphereCollider.Owner().LossyScale());
    // A ball stays a ball under uneven scale, so the largest one counts: radius 0.5 at scale (1,
    // -3, 2) gives 1.5.
    _radius = sphereCollider.Radius() * std::max({scale.x, scale.y, scale.z});
}
float Sphere3::DistanceTo(Vec3 point) const {
    return std::max(engine::Distance(point, _center) - _radius, 0.0f);
}
Vec3 Sphere3::ClosestPoint(Vec3 point) const {
    // The centre counts as contained even at radius 0, so no zero vector is normalized here.
    return ContainsPoint(point) ? point : _center + Normalized(point - _center) * _radius;
}

// ---- capsule

static Capsule3 CapsuleOf(const engine::CapsuleCollider& collider) {
    const SceneObject& object = collider.Owner();
    const Vec3 scale = object.LossyScale(), size = glm::abs(scale);
    const int axis = collider.Axis();
    // The two axes across the capsule decide its radius, the larger scale winning.
    const float radius = collider.Radius() * std::max(size[(axis + 1) % 3], size[(axis + 2) % 3]);
    // The height includes both round ends: height 2 and radius 0.5 at scale 1 leave 1 between
    // their centres. One too low for its radius becomes a ball.
    const float length = std::max(collider.Height() * scale[axis] - 2 * radius, 0.0f);
    const Vec3 direction = axis == 0 ? engine::Right : axis == 1 ? engine::Up : engine::Forward;
    // The length of a Capsule3 runs along forward, so forward is first turned onto the collider's
    // axis and then with the object.
    return {object.ToWorld(collider.Centre()), object.Rotation() * engine::LookRotation(direction), length, radius};
}
Capsule3::Capsule3(const engine::CapsuleCollider& capsuleCollider) : Capsule3(CapsuleOf(capsuleCollider)) {}

Sphere3 Capsule3::NearestSphere(Vec3 point) const {
    return {MathUtils::ProjectPointOnLineSegment(Line3(InnerStartPoint(), InnerEndPoint()), point), Radius()};
}

// ---- cylinder

Vec3 Cylinder3::OnAxis(Vec3 point) const {
    // This may lie past either end, since a ray stands for its whole line; callers compare it with
    // the half length themselves.
    return MathUtils::ProjectPointOnRay(engine::Ray(Center(), Rotation() * engine::Forward), point);
}
bool Cylinder3::Contains(Vec3 point) const {
    const Vec3 onAxis = OnAxis(point);
    return LengthSquared(onAxis - Center()) < HalfLength() * HalfLength() &&
           LengthSquared(point - onAxis) < Radius() * Radius();
}
float Cylinder3::DistanceTo(Vec3 point) const {
    const Vec3 onAxis = OnAxis(point);
    const float beside = engine::Distance(point, onAxis) - Radius();
    const float beyond = engine::Distance(onAxis, Center()) - HalfLength();
    if (beyond < 0) return std::max(beside, 0.0f);
    // Past an end but within the radius, the flat end is nearest, otherwise its rim: 3 beside and
    // 4 beyond give 5.
    return beside < 0 ? beyond : std::sqrt(beyond * beyond + beside * beside);
}
Vec3 Cylinder3::ClosestPoint(Vec3 point) const {
    if (Contains(point)) return point;
    const Vec3 onAxis = OnAxis(point), sideways = point - onAxis;
    const bool isBeside = LengthSquared(onAxis - Center()) < HalfLength() * HalfLength();
    // Past an end, the axis point is pulled back to the centre of that end.
    const Vec3 nearest = isBeside ? onAxis : Center() + Normalized(onAxis - Center()) * HalfLength();
    const bool isWithinRadius = LengthSquared(sideways) < Radius() * Radius();
    // Keeping the sideways part lands on the flat end; cutting it to the radius lands on the wall
    // or the rim.
    return nearest + (isWithinRadius ? sideways : Normalized(sideways) * Radius());
}

}  // namespace game
