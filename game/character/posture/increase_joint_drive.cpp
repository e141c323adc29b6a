/*
 * Sets the joint's Y spring to 1 at the start and moves it a little each frame until it equals
 * _targetForce.
 */
#include "game/character/posture/increase_joint_drive.h"

#include "engine/core/time.h"

namespace game {

void IncreaseJointDrive::OnStart() {
    _joint = GetComponent<Joint>();
    if (!_joint) return;
    _drive = _joint->YDrive();
    _drive.spring = 1;
    _joint->SetYDrive(_drive);
}

void IncreaseJointDrive::OnFrame() {
    if (!_joint) return;
    // A long frame counts as 0.0334 seconds at most: at speed 50 the spring then gains no more
    // than 1.67.
    const float step = _increaseSpeed * Clamp(Time::Delta(), 0.0f, 0.0334f);
    _drive.spring += Clamp(_targetForce - _drive.spring, -step, step);
    _joint->SetYDrive(_drive);
}

}  // namespace game
