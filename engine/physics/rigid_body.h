// Makes its object, with all colliders on it and below it, one body that falls, is pushed and collides.
#pragma once

#include <glm/mat3x3.hpp>

#include "engine/core/component.h"
#include "engine/physics/follower.h"

namespace engine {

class Collider;
class Joint;
struct PlacedCollider;

// World axes along or about which a body cannot move, as one set of bits.
struct Freeze {
    enum Axes : int {
        None = 0,
        PositionX = 2,
        PositionY = 4,
        PositionZ = 8,
        RotationX = 16,
        RotationY = 32,
        RotationZ = 64,
        Position = PositionX | PositionY | PositionZ,
        Rotation = RotationX | RotationY | RotationZ,
        All = Position | Rotation,
    };
};

enum class ForceMode {
    Force,           // for the length of this step, divided by the mass
    Acceleration,    // for the length of this step, whatever the mass
    Impulse,         // at once, divided by the mass
    VelocityChange,  // at once, whatever the mass
};

class RigidBody : public Component, private Follower {
    DESIGNED(RigidBody, mass, useGravity, isKinematic, constraints, linearDamping, angularDamping, maxAngularVelocity,
             solverIterations)
    float mass = 1;
    bool useGravity = true;
    bool isKinematic = false;  // goes only where its object is put; nothing pushes it
    int constraints = Freeze::None;
    float linearDamping = 0;  // the velocity loses this share of itself a second; more than 1 is normal
    float angularDamping = 0;
    float maxAngularVelocity = 50;  // radians a second; too low, and knocked fighters' joints open
    int solverIterations = 0;       // 0: those of the world (see Physics::SolverIterations)

public:
    // To move a body at once, move its object or one above it; it keeps its velocity. Everything here and all queries
    // see the new place before the next step.

    // World axes, units and radians a second. Writing them is lost on a kinematic body; frozen parts stay 0.
    Vec3 Velocity() const { return _velocity; }
    void SetVelocity(Vec3 velocity);
    Vec3 AngularVelocity() const { return _angularVelocity; }
    void SetAngularVelocity(Vec3 velocity);

    // Force and point are in world axes unless an operation says otherwise. The point may lie far outside the body.
    void AddForce(Vec3 force, ForceMode mode);  // at the centre of mass
    void AddForceAt(Vec3 force, Vec3 worldPoint, ForceMode mode);
    void AddForceAtLocal(Vec3 force, Vec3 localPoint, ForceMode mode);
    void AddTorque(Vec3 torque, ForceMode mode);
    void AddLocalTorque(Vec3 torque, ForceMode mode);  // about the body's own axes
    // Away from the centre lowered by `upwards`, at the body's nearest point; weaker with distance and nothing outside
    // the radius. Radius 0: the same everywhere. A negative force pulls.
    void AddExplosionForce(float force, Vec3 centre, float radius, float upwards, ForceMode mode);

    float Mass() const { return mass; }
    void SetMass(float value);
    Vec3 WorldCentreOfMass() const;
    void SetCentreOfMass(Vec3 local);  // in the object's own space; else it follows from the colliders
    // About the body's principal axes, and how these are turned against the object's.
    Vec3 InertiaTensor() const;
    Quat InertiaTensorRotation() const;

    bool UseGravity() const { return useGravity; }
    void SetUseGravity(bool value);
    bool IsKinematic() const { return isKinematic; }
    bool IsAsleep() const { return _isAsleep; }
    void SetKinematic(bool value);  // either way it stands still at first
    int Constraints() const { return constraints; }
    void SetConstraints(int axes);  // the whole set of Freeze bits
    void SetLinearDamping(float value) { linearDamping = value; }
    void SetMaxAngularVelocity(float value) { maxAngularVelocity = value; }
    int SolverIterations() const;
    void SetSolverIterations(int value) { solverIterations = value; }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    friend class Collider;
    friend class Joint;
    friend class Neighbours;
    friend struct PlacedCollider;
    friend class Simulation;

    void OwnerMoved() override;
    static void UniteFigures(RigidBody& a, RigidBody& b);
    void SetFigure(int figure);
    void Rouse();                                          // it may have fallen asleep
    void ChangeBalance();                                  // what it weighs where is no longer known
    const std::vector<Collider*>& SolidColliders() const;  // valid until the next call
    void Weigh() const;  // finds the centre of mass and the inertia when they may have changed
    glm::mat3 InverseInertia(Quat rotation) const;  // in the world, 0 about frozen axes
    Vec3 WithoutFrozen(Vec3 velocity, int firstAxis) const;

    Vec3 _velocity = Zero, _angularVelocity = Zero;
    bool _hasOwnCentre = false;
    Vec3 _ownCentre = Zero;  // in the object's own space
    mutable bool _isWeighed = false;
    mutable Vec3 _scale = One;                          // that it was weighed at
    mutable Vec3 _centre = Zero;                        // of mass, in the object's axes and the world's units
    mutable glm::mat3 _inertia{1}, _inverseInertia{1};  // in the object's axes, for a mass of 1

    // What the simulation keeps with it.
    Vec3 _position = Zero;  // of the centre of mass
    Quat _rotation = Quat(1, 0, 0, 0);
    Vec3 _lastPosition = Zero;  // before the last step
    Quat _lastRotation = Quat(1, 0, 0, 0);
    std::vector<PlacedCollider*> _colliders;
    std::vector<Joint*> _joints;              // that hold it, from either side
    int _figure = 0;                          // the same number: joined by data, and never touching; 0: alone
    const RigidBody* _strayedFrom = nullptr;  // in this step: the part of its figure that a wall keeps it from
    bool _isWalledOff = false;                // and it still touches that wall
    int _depth = 0;                           // of its object in the scene
    int _number = 0;                          // in the solver; 0 while nothing moves it
    float _restTime = 0;
    bool _isAsleep = false;
    bool _isQueued = false;
};

}  // namespace engine
