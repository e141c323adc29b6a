/*
 * Turns forces, torques and settings into a body's velocity and spin, and works out its balance
 * from its colliders. Nothing is moved here: forces end in SetVelocity or SetAngularVelocity,
 * which strip frozen axes, do nothing on a kinematic body and wake a sleeping one, and the
 * simulation carries the result on in its next step. Centre of mass and inertia are found by Weigh
 * when somebody asks, and are forgotten by ChangeBalance. Bodies joined as one figure share a
 * number that spreads along their joints.
 */
#include "engine/physics/rigid_body.h"

#include "engine/core/errors.h"
#include "engine/core/time.h"
#include "engine/physics/joint.h"
#include "engine/physics/simulation.h"

namespace engine {

// One value that is no number would spread to everything that touches it, so it is refused where it comes from.
static void Check(Vec3 v, const char* what) {
    // One sum tests all three axes: a NaN or an infinity in one of them leaves it not finite, and
    // infinities of opposite sign make a NaN.
    if (!std::isfinite(v.x + v.y + v.z)) throw ArgumentError(std::string("A body was given no number as its ") + what);
}

void RigidBody::OnCreate() {
    // The mass goes back to 1 before SetMass judges the loaded value, so a refused one throws and
    // leaves a usable mass behind.
    SetMass(std::exchange(mass, 1.0f));  // data may have given any
}

void RigidBody::OnEnable() {
    if (Simulation* const simulation = Simulation::Current()) simulation->Add(*this);
    Follow(Owner());
}

void RigidBody::OnDisable() {
    Unfollow(Owner());
    if (Simulation* const simulation = Simulation::Current()) simulation->Remove(*this);
}

void RigidBody::OnDestroy() {
    // Walks a copy, so that _joints may change while the joints are being destroyed.
    for (Joint* const joint : std::vector<Joint*>(_joints)) Destroy(joint);
}

void RigidBody::OwnerMoved() {
    if (Simulation* const simulation = Simulation::Current()) simulation->Queue(*this);
}

// ---- motion

// The axes of a kind follow one another in the set of bits.
Vec3 RigidBody::WithoutFrozen(Vec3 velocity, int firstAxis) const {
    // The shift leads from the bit of X to the next axes: PositionX is 2, which gives 4 for Y and
    // 8 for Z.
    for (int i = 0; i < 3; ++i)
        if (constraints & (firstAxis << i)) velocity[i] = 0;
    return velocity;
}

void RigidBody::SetVelocity(Vec3 velocity) {
    Check(velocity, "velocity");
    velocity = WithoutFrozen(velocity, Freeze::PositionX);
    // Returning before Rouse lets a body sleep on when it is told to stand still, since asleep its
    // velocity is zero already.
    if (isKinematic || velocity == _velocity) return;
    _velocity = velocity;
    Rouse();
}

void RigidBody::SetAngularVelocity(Vec3 velocity) {
    Check(velocity, "angular velocity");
    velocity = WithoutFrozen(velocity, Freeze::RotationX);
    const float speed = Length(velocity);
    if (speed > maxAngularVelocity) velocity *= maxAngularVelocity / speed;
    if (isKinematic || velocity == _angularVelocity) return;
    _angularVelocity = velocity;
    Rouse();
}

void RigidBody::Rouse() {
    _isAsleep = false;
    _restTime = 0;
}

// ---- forces

static bool IsPerStep(ForceMode mode) {
    return mode == ForceMode::Force || mode == ForceMode::Acceleration;
}
static bool IsByMass(ForceMode mode) {
    return mode == ForceMode::Force || mode == ForceMode::Impulse;
}

void RigidBody::AddForce(Vec3 force, ForceMode mode) {
    // With a step of 0.02 s, a Force of 100 on a mass of 4 adds 100 * 0.02 / 4 = 0.5 to the
    // velocity; an Impulse of 100 adds 25.
    if (IsPerStep(mode)) force *= Time::Step();
    SetVelocity(_velocity + (IsByMass(mode) ? force / mass : force));
}

void RigidBody::AddForceAt(Vec3 force, Vec3 worldPoint, ForceMode mode) {
    AddForce(force, mode);
    // AddTorque divides by an inertia that includes the mass, so for the modes that ignore the
    // mass it is multiplied in first and cancels out. The step's length is left to AddTorque;
    // AddForce scaled only its own copy.
    AddTorque(Cross(worldPoint - WorldCentreOfMass(), IsByMass(mode) ? force : force * mass),
              IsPerStep(mode) ? ForceMode::Force : ForceMode::Impulse);
}

void RigidBody::AddForceAtLocal(Vec3 force, Vec3 localPoint, ForceMode mode) {
    AddForceAt(force, Owner().ToWorld(localPoint), mode);
}

void RigidBody::AddTorque(Vec3 torque, ForceMode mode) {
    if (IsPerStep(mode)) torque *= Time::Step();
    if (IsByMass(mode)) torque = InverseInertia(Owner().Rotation()) * torque;
    SetAngularVelocity(_angularVelocity + torque);
}

void RigidBody::AddLocalTorque(Vec3 torque, ForceMode mode) {
    AddTorque(Owner().Rotation() * torque, mode);
}

void RigidBody::AddExplosionForce(float force, Vec3 centre, float radius, float upwards, ForceMode mode) {
    const Vec3 middle = WorldCentreOfMass();
    Vec3 nearest = middle;
    float distance = Infinity;
    for (const Collider* const collider : SolidColliders()) {
        const Vec3 point = collider->ClosestPoint(centre);
        if (Distance(point, centre) >= distance) continue;
        distance = Distance(point, centre);
        nearest = point;
    }
    // Without a solid collider the distance is still infinite, and the centre of mass serves as
    // the nearest point.
    if (distance == Infinity) distance = Distance(nearest, centre);
    // At 4 units and a radius of 10 the strength is 1 - 0.4 = 0.6; from 10 units on nothing
    // happens.
    const float strength = radius > 0 ? 1 - distance / radius : 1;
    if (strength <= 0) return;
    Vec3 away = Normalized(nearest - (centre - Up * upwards));
    if (away == Zero) away = Normalized(middle - centre);  // it went off inside the body
    AddForceAt(away * (force * strength), nearest, mode);
}

// ---- mass

void RigidBody::SetMass(float value) {
    // Written as a negation so that a NaN is refused too. The inertia is kept for a mass of 1, so
    // a new mass needs no new weighing.
    if (!(value > 0)) throw ArgumentError("A body needs a mass above 0", "mass");
    mass = Clamp(value, 1e-6f, 1e9f);  // the solver's numbers end somewhere
}

// Whether switched on or not: a body must not change its balance in the middle of a fight.
const std::vector<Collider*>& RigidBody::SolidColliders() const {
    // One list serves all bodies, so a caller must be done with it before this runs again, even
    // for another body. Colliders that belong to a body further down are left out.
    static std::vector<Collider*> colliders;
    colliders.clear();
    Owner().CollectInChildren(colliders);
    std::erase_if(colliders, [this](const Collider* c) { return c->IsTrigger() || c->Body() != this; });
    return colliders;
}

void RigidBody::Weigh() const {
    const Vec3 scale = Owner().LossyScale();
    if (_isWeighed && _scale == scale) return;
    _isWeighed = true;
    _scale = scale;

    struct Part {
        Vec3 centre;
        Mat3 inertia;
        float volume;  // each has its share of the mass by this
    };
    static std::vector<Part> parts;
    parts.clear();
    const Vec3 origin = Owner().Position();
    const Quat back = Inverse(Owner().Rotation());
    float volume = 0;
    Vec3 centre = Zero;
    for (const Collider* const collider : SolidColliders()) {
        const SceneObject& object = collider->Owner();
        const ColliderShape shape = collider->ShapeAt(object.Position(), object.Rotation());
        const Mat3 turn = glm::mat3_cast(back * object.Rotation());
        parts.push_back({back * (shape.GetBounds().centre - origin), turn * shape.Inertia() * glm::transpose(turn),
                         std::max(shape.Volume(), 1e-9f)});
        volume += parts.back().volume;
        centre += parts.back().centre * parts.back().volume;
    }
    _centre = _hasOwnCentre ? _ownCentre * scale : volume > 0 ? centre / volume : Zero;
    _inertia = Mat3(parts.empty() ? 1.0f : 1e-6f);  // even of what is scaled down to nothing
    for (const Part& part : parts) {
        // Moves each part's inertia from its own centre to the body's. A part with half the
        // volume, 2 units off along X, adds 0.5 * 4 = 2 about Y and Z and nothing about X.
        const Vec3 d = part.centre - _centre;
        _inertia += (part.inertia + Mat3(1) * Dot(d, d) - glm::outerProduct(d, d)) * (part.volume / volume);
    }
    _inverseInertia = glm::inverse(_inertia);
}

void RigidBody::SetCentreOfMass(Vec3 local) {
    Check(local, "centre of mass");
    _hasOwnCentre = true;
    _ownCentre = local;
    ChangeBalance();
}

void RigidBody::ChangeBalance() {
    _isWeighed = false;
    // The simulation keeps the place of the centre of mass, so it has to take that over again; a
    // body that is switched off gets queued by Simulation::Add later.
    if (IsActiveAndEnabled()) OwnerMoved();
}

Vec3 RigidBody::WorldCentreOfMass() const {
    Weigh();
    return Owner().Position() + Owner().Rotation() * _centre;
}

// The axes about which the body turns like a wheel, in balance, and its inertia about each.
static void FindPrincipalAxes(const Mat3& inertia, Vec3& about, Quat& axes) {
    btMatrix3x3 rest = ToBullet(inertia), turn;
    rest.diagonalize(turn, 1e-5f, 20);
    about = Vec3(rest[0][0], rest[1][1], rest[2][2]);
    btQuaternion q;
    turn.getRotation(q);
    axes = QuatXYZW(q.x(), q.y(), q.z(), q.w());
}

Vec3 RigidBody::InertiaTensor() const {
    Weigh();
    Vec3 about;
    Quat axes;
    FindPrincipalAxes(_inertia, about, axes);
    return about * mass;
}

Quat RigidBody::InertiaTensorRotation() const {
    Weigh();
    Vec3 about;
    Quat axes;
    FindPrincipalAxes(_inertia, about, axes);
    return axes;
}

glm::mat3 RigidBody::InverseInertia(Quat rotation) const {
    Weigh();
    const Mat3 turn = glm::mat3_cast(rotation);
    const int frozen = constraints & Freeze::Rotation;
    if (frozen == 0) return turn * _inverseInertia * glm::transpose(turn) * (1 / mass);
    // What is frozen takes up every torque about its axis, also what turning about the free axes would need there.
    Mat3 inertia = turn * _inertia * glm::transpose(turn) * mass;
    // Clearing the frozen rows and columns uncouples those axes, and the 1 on the diagonal keeps
    // the matrix invertible. After the inversion that 1 becomes 0, so no torque turns the body
    // there. Done in world axes, because that is what the Freeze bits mean.
    for (int i = 0; i < 3; ++i)
        if (frozen & (Freeze::RotationX << i))
            for (int k = 0; k < 3; ++k) inertia[i][k] = inertia[k][i] = i == k ? 1.0f : 0.0f;
    inertia = glm::inverse(inertia);
    for (int i = 0; i < 3; ++i)
        if (frozen & (Freeze::RotationX << i)) inertia[i][i] = 0;
    return inertia;
}

void RigidBody::SetFigure(int figure) {
    _figure = figure;
    if (Simulation* const simulation = Simulation::Current())
        for (const PlacedCollider* const placed : _colliders) simulation->Refilter(placed->collider);
}

void RigidBody::UniteFigures(RigidBody& a, RigidBody& b) {
    static int last = 0;
    // Two loners get a new number; a loner takes over the number of the other. If a has 2 and b
    // has 3, b becomes 2 and passes that on through its joints. It is renumbered before the
    // recursion, which therefore ends even where joints form a ring.
    if (a._figure == 0) a.SetFigure(b._figure != 0 ? b._figure : ++last);
    if (b._figure == a._figure) return;
    b.SetFigure(a._figure);
    for (const Joint* const joint : b._joints)  // b brings its own along
        for (RigidBody* const other : {joint->Body(), joint->ConnectedBody()})
            if (joint->_isOfFigure && other && other->_figure != a._figure) UniteFigures(a, *other);
}

// ---- switches

void RigidBody::SetUseGravity(bool value) {
    useGravity = value;
    Rouse();
}

void RigidBody::SetKinematic(bool value) {
    // Written directly, since SetVelocity does nothing on a body that is kinematic already.
    _velocity = _angularVelocity = Zero;
    isKinematic = value;
    Rouse();
}

void RigidBody::SetConstraints(int axes) {
    constraints = axes;
    // Speed it already has along newly frozen axes must go here: LetMove does not strip the spin
    // again.
    _velocity = WithoutFrozen(_velocity, Freeze::PositionX);
    _angularVelocity = WithoutFrozen(_angularVelocity, Freeze::RotationX);
    Rouse();
}

int RigidBody::SolverIterations() const {
    return solverIterations > 0 ? solverIterations : Physics::SolverIterations();
}

}  // namespace engine
