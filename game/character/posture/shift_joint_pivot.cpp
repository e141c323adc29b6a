/*
 * Blends the joint's connected anchor between its starting point and the target with a counter,
 * and leaves the joint alone once the counter has reached its end.
 */
#include "game/character/posture/shift_joint_pivot.h"

#include "engine/core/time.h"

namespace game {

void ShiftJointPivot::OnStart() {
    _joint = GetComponent<Joint>();
    if (_joint) _startingConnectedAnchor = _joint->ConnectedAnchor();
    _startingScale = Owner().LocalScale().x;
}

void ShiftJointPivot::OnFrame() {
    if (!_joint || _shiftCounter == (_shifted ? 1.0f : 0.0f)) return;
    _shiftCounter = Clamp01(_shiftCounter + (_shifted ? _shiftSpeed : -_shiftSpeed) * Time::Delta());
    // Both ends are valid for the starting scale, so a limb grown from 1 to 1.2 since then needs
    // them times 1.2.
    const float growth = Owner().LocalScale().x / _startingScale;
    const Vec3 target = _targetConnectedAnchor * _startingScale;
    _joint->SetConnectedAnchor(Lerp(_startingConnectedAnchor, target, _shiftCounter) * growth);
}

}  // namespace game
