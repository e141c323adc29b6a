// Freezes chosen axes of the torso's position for a while: a kick in the air stays at its height.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class AnimationMessageData;

class LockTorsoHeight : public Component {
    DESIGNED(LockTorsoHeight, _alwaysLockZ)
public:
    void LockForTime(float time);  // its height
    void LockForTime(const AnimationMessageData& messageData);
    void Release();
    void ReleaseZLock();  // for good: the torso may then move in depth

    void OnStart() override;
    void OnFrame() override;

private:
    void Lock(int axes, float time);

    bool _alwaysLockZ = true;
    Ref<RigidBody> _rigidbody;
    float _lockedTime = 0;
    bool _isLocked = false;
    int _added = 0;  // the axes that this lock froze; others were frozen before and stay so
};

}  // namespace game
