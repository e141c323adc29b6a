/*
 * Pushes bodies by torque and velocity, and asks the physics engine what colliders contain, touch
 * or ignore. Both alignment calls take their turn from one helper, which weighs it by the body's
 * inertia, and keep results that are not numbers away from the body. The two velocity calls share
 * one calculation and differ only in the point they measure from.
 */
#include "game/foundation/extensions/misc_extensions_physics.h"

#include <algorithm>

#include "engine/core/errors.h"

namespace game::MiscExtensions {

using engine::Quat;
using engine::RigidBody;
using engine::Vec3;

static bool IsNumber(Vec3 v) {
    return !std::isnan(v.x) && !std::isnan(v.y) && !std::isnan(v.z);
}

static Vec3 TorqueTowards(const RigidBody& rigidbody, Vec3 targetDirection) {
    const Vec3 across = engine::Cross(rigidbody.Owner().ForwardAxis(), engine::Normalized(targetDirection));
    const float sine = std::min(engine::Length(across), 1.0f);  // rounding leads past 1 at a right angle
    // The length of the cross product is the sine of the angle, so the turn becomes an axis as
    // long as the angle in radians: 30 degrees give about 0.52.
    const Vec3 turn = engine::Normalized(across) * std::asin(sine);
    const Quat inertiaAxes = rigidbody.Owner().Rotation() * rigidbody.InertiaTensorRotation();
    // The tensor holds for the body's principal axes, so the turn goes into their frame, is scaled
    // there axis by axis, and comes back to the world.
    return inertiaAxes * (rigidbody.InertiaTensor() * (engine::Inverse(inertiaAxes) * turn));
}

void AddAlignmentTorque(RigidBody& rigidbody, Vec3 targetDirection, float alignmentTorque,
                        engine::ForceMode forceMode) {
    const Vec3 torque = TorqueTowards(rigidbody, targetDirection);
    if (IsNumber(torque)) rigidbody.AddTorque(torque * alignmentTorque, forceMode);
}

void AddAlignmentTorque(RigidBody& rigidbody, Vec3 targetDirection, float alignmentTorque, float uprightingTorque,
                        engine::ForceMode forceMode) {
    Vec3 torque = TorqueTowards(rigidbody, targetDirection);
    float roll = engine::EulerAngles(rigidbody.Owner().Rotation()).z;
    // 350 becomes -10, so the body rolls the short way, by 10 / 90, instead of almost four the
    // other way.
    if (roll > 180) roll -= 360;
    Vec3 upright = rigidbody.Owner().ForwardAxis() * (-roll / 90);
    // Each part is dropped by itself, so that a bad one does not spoil the other.
    if (!IsNumber(torque)) torque = engine::Zero;
    if (!IsNumber(upright)) upright = engine::Zero;
    rigidbody.AddTorque(torque * alignmentTorque + upright * uprightingTorque, forceMode);
}

bool LerpTowards(RigidBody& rigidbody, Vec3 target, float speed, float maxDistance) {
    return LerpTowards(rigidbody, target, rigidbody.WorldCentreOfMass(), speed, maxDistance);
}

bool LerpTowards(RigidBody& rigidbody, Vec3 target, Vec3 worldPosition, float speed, float maxDistance) {
    const Vec3 offset = target - worldPosition;
    const Vec3 velocity = rigidbody.Velocity(), change = offset * speed - velocity;
    const float size = engine::Length(change);
    // A size of 0 must count as reached, or the division below yields NaN. With an offset of 10, a
    // speed of 2, a velocity of 5 and a maxDistance of 3, the wanted 20 is too far off and the
    // body gets 8.
    const bool isReached = size == 0 || (maxDistance >= 0 && size <= maxDistance);
    rigidbody.SetVelocity(isReached ? offset * speed : velocity + change / size * maxDistance);
    return engine::LengthSquared(rigidbody.Velocity()) >= engine::LengthSquared(offset);
}

void IgnoreCollisions(const Colliders& colliders, const Colliders& otherColliders, bool ignore) {
    // Pairs every collider of one list with every one of the other; the pointers must not be null.
    for (engine::Collider* const collider : colliders)
        for (engine::Collider* const other : otherColliders)
            engine::Physics::IgnoreCollision(*collider, *other, ignore);
}

bool ContainsPoint(const engine::Collider& collider, Vec3 point) {
    const engine::Type& kind = collider.GetType();
    // These shapes give back the point itself when it lies inside, hence the exact comparison.
    if (&kind == &engine::TypeOf<engine::BoxCollider>() || &kind == &engine::TypeOf<engine::SphereCollider>() ||
        &kind == &engine::TypeOf<engine::CapsuleCollider>())
        return collider.ClosestPoint(point) == point;
    if (&kind != &engine::TypeOf<engine::MeshCollider>()) throw engine::NotImplementedError("");
    // The bounds are a cheap first test. Past them, a tiny sphere at the point asks the engine
    // which colliders of the same layer are there.
    if (!collider.GetBounds().Contains(point)) return false;
    const auto there = engine::Physics::OverlapSphere(point, 0.001f, engine::LayerMask::Of(collider.Owner().Layer()),
                                                      engine::Triggers::Include);
    return std::find(there.begin(), there.end(), &collider) != there.end();
}

bool IsColliding(const engine::Collider& collider, const engine::Collider& otherCollider) {
    const auto here = [](const engine::Collider& one) {
        return engine::Physics::Placed{one, one.Owner().Position(), one.Owner().Rotation()};
    };
    return engine::Physics::Penetrate(here(collider), here(otherCollider));
}

}  // namespace game::MiscExtensions
