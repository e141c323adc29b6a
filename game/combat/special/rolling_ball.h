// A hidden ball on a fighter. A clip rolls him up in it for a while, and it goes forward until something stands in its
// way.
#pragma once

#include "engine/physics/joint.h"
#include "game/names.h"

namespace game {

class AnimationMessageData;
class CharacterMovement;

class RollingBall : public Component {
    DESIGNED(RollingBall, _targetXSpeed, _targetAngularSpeed)
public:
    void BecomeBallForTime(const AnimationMessageData& data);
    void Release();

    void OnCreate() override;
    void OnPhysicsStep() override;

private:
    void CarryHim();
    bool IsWayFree(float facing) const;

    float _targetXSpeed = 5;
    float _targetAngularSpeed = 5;  // degrees a second

    Ref<RigidBody> _rigidbody;
    Ref<CharacterMovement> _movement;
    Ref<Joint> _hold;  // its middle on his torso
    float _lockedTime = 0;
    bool _isLocked = false;
};

}  // namespace game
