/*
 * Tells the simulation and the body above of changes to a collider, and works out its shape in the
 * world. Enabling, moving and reshaping an active one queue it with the current simulation, if
 * there is one; disabling removes it. Each kind builds a scaled shape about its own centre in
 * MakeShape, and ShapeAt puts that in place.
 */
#include "engine/physics/collider.h"

#include "engine/core/errors.h"
#include "engine/physics/rigid_body.h"
#include "engine/physics/simulation.h"

namespace engine {

// Both are defined here because destroying the placed collider needs its full type, which the
// header only declares.
Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::OnEnable() {
    Follow(Owner());
    // Nothing has moved yet, so the first queueing is done by hand.
    OwnerMoved();
    if (RigidBody* const body = Body()) body->ChangeBalance();
}

void Collider::OnDisable() {
    Unfollow(Owner());
    if (Simulation* const simulation = Simulation::Current()) simulation->Remove(*this);
    if (RigidBody* const body = Body()) body->ChangeBalance();
}

void Collider::OnDestroy() {
    if (Simulation* const simulation = Simulation::Current()) simulation->Forget(*this);
}

void Collider::OwnerMoved() {
    if (Simulation* const simulation = Simulation::Current()) simulation->Queue(*this);
}

void Collider::ShapeChanged() {
    _isReshaped = true;
    if (RigidBody* const body = Body()) body->ChangeBalance();
    if (IsActiveAndEnabled()) OwnerMoved();
}

RigidBody* Collider::Body() const {
    return GetComponentInParents<RigidBody>();
}

ColliderShape Collider::ShapeAt(Vec3 position, Quat rotation) const {
    const Vec3 scale = Owner().LossyScale();
    ColliderShape shape = MakeShape(scale);
    // The centre is scaled before it is turned: (1, 0, 0) at scale 2 and a quarter turn about z
    // ends up at (0, 2, 0) from the object.
    shape.Place(position + rotation * (ShapeCentre() * scale), glm::mat3_cast(rotation));
    return shape;
}

Bounds Collider::GetBounds() const {
    return ShapeAt(Owner().Position(), Owner().Rotation()).GetBounds();
}

Vec3 Collider::ClosestPoint(Vec3 worldPoint) const {
    const Spot spot = NearestSpot(worldPoint, ShapeAt(Owner().Position(), Owner().Rotation()));
    return spot.separation > 0 ? spot.point : worldPoint;
}

void Collider::SetTrigger(bool value) {
    if (value == isTrigger) return;
    isTrigger = value;
    ShapeChanged();
}

// ---- kinds

static void CheckSize(float size) {
    // Zero is allowed. Negative sizes and NaN fail the first test, infinity the second.
    if (!(size >= 0) || !std::isfinite(size)) throw ArgumentError("No collider can be of size " + std::to_string(size));
}

void BoxCollider::SetCentre(Vec3 value) {
    centre = value;
    ShapeChanged();
}
void BoxCollider::SetSize(Vec3 value) {
    // All sides are checked first, so a bad one leaves the box as it was.
    for (int i = 0; i < 3; ++i) CheckSize(value[i]);
    size = value;
    ShapeChanged();
}
ColliderShape BoxCollider::MakeShape(Vec3 scale) const {
    return ColliderShape::MakeBlock(glm::abs(size * scale) * 0.5f);
}

void SphereCollider::SetCentre(Vec3 value) {
    centre = value;
    ShapeChanged();
}
void SphereCollider::SetRadius(float value) {
    CheckSize(value);
    radius = value;
    ShapeChanged();
}
ColliderShape SphereCollider::MakeShape(Vec3 scale) const {
    const Vec3 size = glm::abs(scale);
    // Stays round under uneven scale by taking the largest: radius 0.5 at (1, 3, 2) becomes 1.5.
    return ColliderShape::MakeRound(Zero, radius * std::max({size.x, size.y, size.z}));
}

void CapsuleCollider::SetCentre(Vec3 value) {
    centre = value;
    ShapeChanged();
}
void CapsuleCollider::SetRadius(float value) {
    CheckSize(value);
    radius = value;
    ShapeChanged();
}
void CapsuleCollider::SetHeight(float value) {
    CheckSize(value);
    height = value;
    ShapeChanged();
}
void CapsuleCollider::SetAxis(int value) {
    axis = value;
    ShapeChanged();
}
ColliderShape CapsuleCollider::MakeShape(Vec3 scale) const {
    const Vec3 size = glm::abs(scale);
    // The axis is stored as given and brought into range only here: 5 counts as z.
    const int along = Clamp(axis, 0, 2);
    const float thickness = radius * std::max(size[(along + 1) % 3], size[(along + 2) % 3]);
    Vec3 half = Zero;
    // Half the line between the centres of the round ends: height 2 and radius 0.5 give 0.5. A
    // height below twice the thickness leaves a sphere.
    half[along] = std::max(height * size[along] / 2 - thickness, 0.0f);
    return ColliderShape::MakeRound(half, thickness);
}

void MeshCollider::SetPoints(std::vector<Vec3> value) {
    points = std::move(value);
    ShapeChanged();
}
ColliderShape MeshCollider::MakeShape(Vec3 scale) const {
    std::vector<Vec3> scaled = points;
    // Signs are kept, so a negative scale mirrors the hull.
    for (Vec3& point : scaled) point *= scale;
    return ColliderShape::MakeHull(scaled);
}

}  // namespace engine
