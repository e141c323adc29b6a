/*
 * Two pulls in each physics step, one on the forward axis and one on the up axis, fix the whole
 * attitude, as one axis alone would leave the body free to spin about it. SnapFacing sets the
 * rotation directly instead.
 */
#include "game/character/follow/follow_animation_facing.h"

#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/forces/body_forces.h"

namespace game {

void FollowAnimationFacing::OnStart() {
    _movement = GetComponentInParents<CharacterMovement>();
    _rigidbody = GetComponent<RigidBody>();
    if (_rigidbody) _rigidbody->SetMaxAngularVelocity(100);
}

Vec3 FollowAnimationFacing::Mirrored(Vec3 axis, bool flipDepth) const {
    // Facing -1 gives 1 and leaves the clip as it is; facing 1 gives -1 and flips x, and with the
    // depth flipped too that is a half turn about the vertical.
    const float side = -static_cast<float>(_movement->FacingDirection());
    return {axis.x * side, axis.y, flipDepth ? axis.z * side : axis.z};
}

void FollowAnimationFacing::OnPhysicsStep() {
    if (!_movement || !_rigidbody || !animationTarget) return;
    const float strength = Time::Delta() * force1;
    TurnAxisTowards(*_rigidbody, forwardOffset, Mirrored(animationTarget->ForwardAxis(), !simpleFlip) * strength);
    TurnAxisTowards(*_rigidbody, upwardOffset, Mirrored(animationTarget->UpAxis(), !simpleFlip) * strength);
}

bool FollowAnimationFacing::SnapFacing() {
    if (!_movement || !animationTarget || animationTarget->ForwardAxis().z >= 0.99f) return false;
    Owner().SetRotation(LookRotation(Mirrored(animationTarget->ForwardAxis(), false), animationTarget->UpAxis()));
    return true;
}

}  // namespace game
