/*
 * Copies rotation only, and leaves its object alone without a target.
 */
#include "game/character/follow/follow_rotation.h"

namespace game {

void FollowRotation::OnAfterFrame() {
    if (_followTransform) Owner().SetRotation(_followTransform->Rotation());
}

}  // namespace game
