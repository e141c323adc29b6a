/*
 * Adds frozen axes to the body's constraints and counts the time down each frame until Release
 * takes them off again. A new lock replaces the time that was left, but its axes join those
 * already held, and all of them go together.
 */
#include "game/character/posture/lock_torso_height.h"

#include "engine/core/time.h"
#include "game/moves/clips/animation_message_data.h"

namespace game {

void LockTorsoHeight::OnStart() {
    _rigidbody = GetComponent<RigidBody>();
}

void LockTorsoHeight::Lock(int axes, float time) {
    if (!_rigidbody) return;
    _isLocked = true;
    _lockedTime = time;
    // Must come before the constraints change, as only axes still free now are noted. Locking Y
    // twice notes it once, and an axis frozen by others is not noted at all.
    _added |= axes & ~_rigidbody->Constraints();
    _rigidbody->SetConstraints(_rigidbody->Constraints() | axes);
}

void LockTorsoHeight::LockForTime(float time) {
    Lock(Freeze::PositionY, time);
}

void LockTorsoHeight::LockForTime(const AnimationMessageData& messageData) {
    int axes = 0;
    for (const SnapAxis axis : messageData.snapAxises)
        axes |= axis == SnapAxis::X ? Freeze::PositionX : axis == SnapAxis::Y ? Freeze::PositionY : Freeze::PositionZ;
    Lock(axes, messageData.time);
}

void LockTorsoHeight::OnFrame() {
    // A lock given no time above 0 is not counted down and holds until Release is called.
    if (_lockedTime <= 0) return;
    _lockedTime -= Time::Delta();
    if (_lockedTime <= 0) Release();
}

void LockTorsoHeight::Release() {
    if (!_isLocked) return;
    _isLocked = false;
    _lockedTime = 0;
    // Only what the lock added goes: a hero's torso has its turns frozen as well, and must not tip over now.
    int left = _rigidbody->Constraints() & ~std::exchange(_added, 0);
    if (_alwaysLockZ) left |= Freeze::PositionZ;
    _rigidbody->SetConstraints(left);
}

void LockTorsoHeight::ReleaseZLock() {
    _alwaysLockZ = false;
    if (_rigidbody) _rigidbody->SetConstraints(Freeze::None);
}

}  // namespace game
