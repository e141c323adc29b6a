/*
 * Moves a fighter along by a kinematic ball to which his torso is jointed. BecomeBallForTime
 * places and wakes the ball and hangs him on it, OnPhysicsStep drives and turns it while the time
 * lasts, and Release lets him go and hides it again. The clip's data sets duration, speed and spin
 * anew for each roll.
 */
#include "game/combat/special/rolling_ball.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/contact/ignore_collider_groups.h"
#include "game/character/layer_masks.h"
#include "game/moves/clips/animation_message_data.h"

namespace game {

void RollingBall::OnCreate() {
    _rigidbody = GetComponent<RigidBody>();
    _movement = GetComponentInParents<CharacterMovement>();
    // Directly under the object with the movement, not under some limb whose motion would carry
    // the ball along.
    if (_movement && Owner().Parent() != &_movement->Owner()) Owner().SetParent(&_movement->Owner());
}

void RollingBall::BecomeBallForTime(const AnimationMessageData& data) {
    _isLocked = true;
    _lockedTime = data.time;
    if (!_movement) _movement = GetComponentInParents<CharacterMovement>();
    if (!_movement) return;
    // The ball sits inside his own body, so their colliders must not push each other apart.
    IgnoreColliderGroups::IgnoreColliders(Owner(), _movement->Owner(), true);

    RigidBody& torso = *_movement->Torso();
    const Vec3 ahead = torso.Owner().ForwardAxis();
    torso.SetVelocity(Normalized({ahead.x, ahead.y, 0}));
    Vec3 place = torso.Owner().Position();
    place.z = 0;
    place += ahead * 0.22f;
    // Near the ground the ball starts 0.4 higher; in the air it stays level with the torso.
    if (_movement->GetHeightOffGround() < 1) place.y += 0.4f;
    Owner().SetPlace(place, LookRotation(Forward, _movement->FacingDirection() > 0 ? Up : -Up));
    Owner().SetActive(true);
    _rigidbody->SetKinematic(true);  // after a teleport all bodies of a fighter are loose
    CarryHim();
    Log::Debug("12313");
    _targetXSpeed = data.forwardForce;
    _targetAngularSpeed = data.speed;
}

void RollingBall::CarryHim() {
    // A roll may begin before the last one was released; the old joint has to go, or two would
    // hold him.
    Destroy(_hold);
    _hold = Owner().AddComponent<Joint>();
    _hold->SetLinearMotion(JointMotion::Locked);
    _hold->SetConnectedBody(_movement->Torso().Get());
    _hold->SetConnectedAnchor(Zero);
}

bool RollingBall::IsWayFree(float facing) const {
    const RayHit ahead =
        Physics::SphereCast(Owner().Position(), 0.2f, Right * facing, 1.2f, LayerMasks::Default | LayerMasks::Ground);
    // Only a collider without a body stops the ball. Whatever has a rigid body counts as free way.
    return !ahead || ahead.collider->Body();
}

void RollingBall::OnPhysicsStep() {
    if (_lockedTime <= 0 || !_movement) return;
    const float seconds = Time::Delta();
    _lockedTime -= seconds;
    const float facing = static_cast<float>(_movement->FacingDirection());
    // Blocked, he stays in place but goes on turning until the time is up. At speed 5 and a step
    // of 0.01 s a free ball moves 0.05.
    if (IsWayFree(facing)) Owner().SetPosition(Owner().Position() + Right * (_targetXSpeed * facing * seconds));
    if (_lockedTime <= 0) return Release();
    Owner().SetLocalRotation(Owner().LocalRotation() * AngleAxis(seconds * _targetAngularSpeed * facing, Forward));
}

void RollingBall::Release() {
    // Does nothing unless a roll is on, so it may be called at any time and more than once.
    if (!std::exchange(_isLocked, false)) return;
    _lockedTime = 0;
    Destroy(_hold);
    Owner().SetActive(false);
}

}  // namespace game
