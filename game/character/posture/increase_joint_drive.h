// A joint that pulls upwards hardly at all in the beginning, and then harder and harder.
#pragma once

#include "engine/physics/joint.h"
#include "game/names.h"

namespace game {

class IncreaseJointDrive : public Component {
    DESIGNED(IncreaseJointDrive, _targetForce, _increaseSpeed)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    float _targetForce = 300;
    float _increaseSpeed = 50;  // a second

    Ref<Joint> _joint;
    JointDrive _drive;
};

}  // namespace game
