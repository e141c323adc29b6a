/*
 * AddTorque puts a new turn on the object with every call, so several may run at once. Each waits
 * out its delay, then turns the body about one of the object's own axes in every physics step
 * until its time is up, and may leave the joint with another spring.
 */
#include "game/character/forces/add_torque_for_time.h"

#include "engine/core/time.h"
#include "engine/physics/joint.h"
#include "game/character/forces/body_forces.h"

namespace game {

AddTorqueForTime& AddTorqueForTime::AddTorque(SceneObject& object, SnapAxis axis, float torque, float time,
                                              float delay) {
    AddTorqueForTime& turn = object.AddComponent<AddTorqueForTime>();
    turn.axis = axis;
    turn.torque = torque;
    turn.time = time;
    turn.delay = delay;
    return turn;
}

void AddTorqueForTime::OnStart() {
    _body = GetComponent<RigidBody>();
    if (_body) _body->SetMaxAngularVelocity(190);  // stays when the turn is over
}

void AddTorqueForTime::OnPhysicsStep() {
    const float step = Time::Delta();
    if (delay > 0) {
        delay -= step;
        return;
    }
    time -= step;
    if (time <= 0) {
        if (Joint* const joint = strengthenJointOnDeath ? GetComponent<Joint>() : nullptr) {
            // Only the spring is replaced; the drive's other values are written back as they were.
            JointDrive drive = joint->AngularDrive();
            drive.spring = jointStrengthOnDeath;
            joint->SetAngularDrive(drive);
        }
        Destroy(this);  // this step still turns
    }
    // Taken before the leaning extras, which count from the next step and pile up: 100 with an
    // extra of 5 gives 100, 105, 110 while he leans. Nearly upright, the torque stays as it has
    // become.
    const float now = torque;
    const float lean = Owner().UpAxis().x;
    if (lean < -0.4f) torque += extraAdaptiveTorqueLeaningLeft;
    if (lean > 0.4f) torque += extraAdaptiveTorqueLeaningRight;
    if (_body) _body->AddTorque(Owner().DirectionToWorld(DirectionOf(axis)) * (now * step), ForceMode::Impulse);
}

}  // namespace game
