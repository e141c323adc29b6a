/*
 * Joins a body to another or to the world: measures how the two lie when they are joined, enters
 * the joint with both bodies, and rouses them when its anchors, motions, limit or drives change.
 * Join measures, Attach and Detach enter and strike out, and a change of body runs Detach, Join
 * and Attach in that order. Anchors are stored without scale and multiplied by it when read.
 */
#include "engine/physics/joint.h"

#include "engine/core/errors.h"
#include "engine/physics/simulation.h"

namespace engine {

void Joint::OnCreate() {
    Join();
    _isOfFigure = !_isToWorld;
}

void Joint::OnEnable() {
    // _isToWorld tells a joint that was given no body from one whose body is gone; with it true,
    // an empty connectedBody is as it should be.
    if (!_isToWorld && !connectedBody) {  // destroyed while this was switched off
        Destroy(this);
        return;
    }
    Attach();
    if (Simulation* const simulation = Simulation::Current()) simulation->Add(*this);
}

void Joint::OnDisable() {
    Detach();
    _impulse = _driveImpulse = Zero;
    if (Simulation* const simulation = Simulation::Current()) simulation->Remove(*this);
}

void Joint::SetConnectedBody(RigidBody* body) {
    const bool wasAttached = _isAttached;
    // Detach finds the bodies through connectedBody, so it has to run before the field changes, or
    // the old body would keep this in its _joints.
    Detach();
    connectedBody = body;
    Join();
    if (wasAttached) Attach();
}

void Joint::Join() {
    _body = GetComponent<RigidBody>();
    _isToWorld = !connectedBody;
    const Quat rotation = Owner().Rotation();
    // Bodies turned 50 and 30 degrees about the same axis give 20: this one's rotation as seen
    // from the other.
    _reference = _isToWorld ? rotation : Inverse(connectedBody->Owner().Rotation()) * rotation;
    _isSettled = false;
    if (!automaticConnectedAnchor) return;
    const Vec3 point = Owner().ToWorld(anchor);
    connectedAnchor = _isToWorld ? point : connectedBody->Owner().ToLocal(point);
}

// ---- anchors; the fields hold them in the objects' own spaces

Vec3 Joint::Scale() const {
    return _isSettled ? _scale : Owner().LossyScale();
}

Vec3 Joint::ConnectedScale() const {
    if (_isSettled) return _connectedScale;
    return connectedBody ? connectedBody->Owner().LossyScale() : One;
}

void Joint::Settle() {
    if (_isSettled) return;
    // Scale and ConnectedScale read the live objects until the flag is set, so it is set last.
    _scale = Scale();
    _connectedScale = ConnectedScale();
    _isSettled = true;
}

Vec3 Joint::Anchor() const {
    return anchor * Scale();
}

static void Check(Vec3 anchor) {
    // One test for three numbers: an endless part or a NaN spoils the sum too, and so does a part
    // so large that its square overflows.
    if (!std::isfinite(LengthSquared(anchor)))
        throw ArgumentError("A joint was given no number as its anchor", "value");
}

void Joint::SetAnchor(Vec3 value) {
    Check(value);
    Settle();
    // At a scale of 2 a value of 3 is stored as 1.5, and Anchor gives 3 again.
    anchor = value / _scale;
    Rouse();
    if (!automaticConnectedAnchor) return;
    SetConnectedAnchorAt(WorldAnchor());
    // SetConnectedAnchor, reached through the call above, has just switched this off.
    automaticConnectedAnchor = true;
}

Vec3 Joint::ConnectedAnchor() const {
    return connectedAnchor * ConnectedScale();
}

void Joint::SetConnectedAnchor(Vec3 value) {
    Check(value);
    Settle();
    connectedAnchor = value / _connectedScale;
    Rouse();
    automaticConnectedAnchor = false;
}

void Joint::SetAnchorAt(Vec3 worldPoint) {
    // Position and rotation are undone here but not scale, which SetAnchor divides out.
    SetAnchor(Inverse(Owner().Rotation()) * (worldPoint - Owner().Position()));
}

void Joint::SetConnectedAnchorAt(Vec3 worldPoint) {
    if (connectedBody) {
        const SceneObject& other = connectedBody->Owner();
        worldPoint = Inverse(other.Rotation()) * (worldPoint - other.Position());
    }
    SetConnectedAnchor(worldPoint);
}

Vec3 Joint::WorldAnchor() const {
    return Owner().Position() + Owner().Rotation() * Anchor();
}

Vec3 Joint::WorldConnectedAnchor() const {
    if (!connectedBody) return ConnectedAnchor();
    const SceneObject& other = connectedBody->Owner();
    return other.Position() + other.Rotation() * ConnectedAnchor();
}

void Joint::Rouse() {
    for (RigidBody* const body : {_body.Get(), connectedBody.Get()})
        if (body) body->Rouse();
}

void Joint::SetLinearMotion(JointMotion x, JointMotion y, JointMotion z) {
    xMotion = x;
    yMotion = y;
    zMotion = z;
    Rouse();
}
void Joint::SetLinearLimit(float value) {
    linearLimit = value;
    Rouse();
}
void Joint::SetAngularMotion(JointMotion x, JointMotion y, JointMotion z) {
    angularXMotion = x;
    angularYMotion = y;
    angularZMotion = z;
    Rouse();
}
void Joint::SetXDrive(const JointDrive& drive) {
    xDrive = drive;
    Rouse();
}
void Joint::SetYDrive(const JointDrive& drive) {
    yDrive = drive;
    Rouse();
}
void Joint::SetZDrive(const JointDrive& drive) {
    zDrive = drive;
    Rouse();
}
void Joint::SetAngularDrive(const JointDrive& drive) {
    angularDrive = drive;
    Rouse();
}
void Joint::SetTargetRotation(Quat rotation) {
    targetRotation = rotation;
    Rouse();
}

// ---- what it means to the bodies: they know their joints, do not touch, and go together

void Joint::Attach() {
    if (_isAttached) return;
    _isAttached = true;
    for (RigidBody* const body : {_body.Get(), connectedBody.Get()})
        if (body) body->_joints.push_back(this);
    // _isOfFigure is decided in OnCreate, so a joint created without a body and given one later
    // does not unite figures.
    if (_isOfFigure && _body && connectedBody) RigidBody::UniteFigures(*_body, *connectedBody);
    Refilter();
    Rouse();
}

void Joint::Detach() {
    if (!_isAttached) return;
    _isAttached = false;
    for (RigidBody* const body : {_body.Get(), connectedBody.Get()})
        if (body) std::erase(body->_joints, this);
    Refilter();
    Rouse();
}

void Joint::Refilter() {
    Simulation* const simulation = Simulation::Current();
    if (!simulation || !_body || !connectedBody) return;
    // One side is enough: a pair between the two bodies contains a collider of _body.
    for (const PlacedCollider* const placed : _body->_colliders) simulation->Refilter(placed->collider);
}

}  // namespace engine
