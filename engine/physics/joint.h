// Holds the body on its object to another one, or to the world. A body may carry several. With an angular drive it is
// what makes a limp figure a fighter: it pulls towards a target rotation like a spring, and stays calm however strong.
#pragma once

#include "engine/core/component.h"
#include "engine/physics/rigid_body.h"

namespace engine {

struct JointDrive {
    DESIGNED(JointDrive, spring, damper, maxForce)
    float spring = 0;
    float damper = 0;
    float maxForce = Infinity;
};

enum class JointMotion { Locked, Limited, Free };
ENUM_NAMES(JointMotion, Locked, Limited, Free)

// The two bodies do not collide with each other. Bodies that data joins are one figure: none of them collide. When
// either body is destroyed the joint is too. Two figures have no friction between them, so none stands on another.
class Joint : public Component {
    DESIGNED(Joint, connectedBody, anchor, automaticConnectedAnchor, connectedAnchor, xMotion, yMotion, zMotion,
             linearLimit, angularXMotion, angularYMotion, angularZMotion, xDrive, yDrive, zDrive, angularDrive,
             targetRotation, breakForce)
    Ref<RigidBody> connectedBody;  // none: the world
    Vec3 anchor = Zero;
    bool automaticConnectedAnchor = true;  // where the anchor is when they are joined
    Vec3 connectedAnchor = Zero;
    JointMotion xMotion = JointMotion::Locked, yMotion = JointMotion::Locked, zMotion = JointMotion::Locked;
    float linearLimit = 0;  // how far limited axes let the anchors part
    JointMotion angularXMotion = JointMotion::Free, angularYMotion = JointMotion::Free,
                angularZMotion = JointMotion::Free;  // locked or free
    JointDrive xDrive, yDrive, zDrive;               // pull the anchors together
    JointDrive angularDrive;
    Quat targetRotation = Quat(1, 0, 0, 0);
    float breakForce = Infinity;  // tells OnJointBreak and is gone

public:
    RigidBody* Body() const { return _body.Get(); }  // on the same object
    RigidBody* ConnectedBody() const { return connectedBody.Get(); }
    // The rotation between the two bodies at this moment becomes the one that target rotations start from.
    void SetConnectedBody(RigidBody* body);

    // In the axes of either body and units of the world: the scale of an object counts once, when the joint is first
    // used. Without a connected body, the connected anchor is a point of the world.
    Vec3 Anchor() const;
    void SetAnchor(Vec3 value);
    Vec3 ConnectedAnchor() const;
    void SetConnectedAnchor(Vec3 value);  // automatic no longer
    // The same two, given as points of the world.
    void SetAnchorAt(Vec3 worldPoint);
    void SetConnectedAnchorAt(Vec3 worldPoint);
    Vec3 WorldAnchor() const;
    Vec3 WorldConnectedAnchor() const;  // apart from the other only as far as the joint gives way

    void SetLinearMotion(JointMotion all) { SetLinearMotion(all, all, all); }
    void SetLinearMotion(JointMotion x, JointMotion y, JointMotion z);
    void SetLinearLimit(float value);
    void SetAngularMotion(JointMotion x, JointMotion y, JointMotion z);

    const JointDrive& XDrive() const { return xDrive; }
    void SetXDrive(const JointDrive& drive);
    const JointDrive& YDrive() const { return yDrive; }
    void SetYDrive(const JointDrive& drive);
    void SetZDrive(const JointDrive& drive);
    const JointDrive& AngularDrive() const { return angularDrive; }
    void SetAngularDrive(const JointDrive& drive);
    // With R0 the rotation of this body relative to the connected one when they were joined: seeks
    // R0 * Inverse(target).
    void SetTargetRotation(Quat rotation);

    float BreakForce() const { return breakForce; }
    void SetBreakForce(float value) { breakForce = value; }
    float CarriedForce() const { return _carriedForce; }  // in the last step

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class RigidBody;
    friend class Simulation;

    void Join();    // the bodies as they are now
    void Settle();  // the scales of the objects count no more
    void Attach();
    void Detach();
    void Refilter();
    void Rouse();  // the bodies: something new pulls at them
    Vec3 Scale() const;
    Vec3 ConnectedScale() const;

    Ref<RigidBody> _body;
    bool _isToWorld = true;    // else it goes with the connected body
    bool _isOfFigure = false;  // joined by data
    bool _isAttached = false;
    Quat _reference = Quat(1, 0, 0, 0);  // of this body against the connected one when they were joined
    bool _isSettled = false;
    Vec3 _scale = One, _connectedScale = One;
    Vec3 _impulse = Zero, _driveImpulse = Zero;  // of the last step
    float _carriedForce = 0;
    float _openTime = 0;                             // that something has kept the anchors apart
    int _number = -1, _firstRow = 0, _rowCount = 0;  // in the solver
};

}  // namespace engine
