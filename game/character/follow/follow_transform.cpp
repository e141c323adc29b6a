/*
 * Copies the position, and the rotation only if asked to; without a target nothing moves.
 */
#include "game/character/follow/follow_transform.h"

namespace game {

void FollowTransform::OnAfterFrame() {
    if (!_followTransform) return;
    Owner().SetPosition(_followTransform->Position());
    if (_followRotation) Owner().SetRotation(_followTransform->Rotation());
}

}  // namespace game
