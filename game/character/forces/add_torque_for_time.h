// Turns the body on its object about one of its own axes for a while, then removes itself.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/character/place/snap_axis.h"

namespace game {

class AddTorqueForTime : public Component {
    DESIGNED(AddTorqueForTime, axis, delay, torque, time, strengthenJointOnDeath, jointStrengthOnDeath,
             extraAdaptiveTorqueLeaningLeft, extraAdaptiveTorqueLeaningRight)
public:
    SnapAxis axis = SnapAxis::Z;
    float delay = 0;
    float torque = 20;  // a second
    float time = 0.3f;
    bool strengthenJointOnDeath = false;
    float jointStrengthOnDeath = 300;
    // Added to the torque in every step in which the object leans that way: it grows while the lean lasts.
    float extraAdaptiveTorqueLeaningLeft = 0;
    float extraAdaptiveTorqueLeaningRight = 0;

    static AddTorqueForTime& AddTorque(SceneObject& object, SnapAxis axis, float torque, float time, float delay);

    void OnStart() override;
    void OnPhysicsStep() override;

private:
    Ref<RigidBody> _body;
};

}  // namespace game
