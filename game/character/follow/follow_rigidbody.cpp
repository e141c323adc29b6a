/*
 * Copies the place of the followed body's object; with no body left, it may count down and destroy
 * its own object.
 */
#include "game/character/follow/follow_rigidbody.h"

#include "engine/core/time.h"

namespace game {

void FollowRigidbody::OnAfterFrame() {
    if (_followBody) {
        Owner().SetPlace(_followBody->Owner().Position(), _followBody->Owner().Rotation());
    } else if (_destroyIfFollowerDestroyed) {
        if (delay > 0) delay -= Time::Delta();
        if (delay <= 0) Destroy(&Owner());
    }
}

}  // namespace game
