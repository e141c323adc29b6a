/*
 * Four independent followers that run after the frame and copy a place, a rotation or both from
 * another object. Without a target they leave their own object where it is.
 */
#include "game/character/followers.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/follow_animation.h"

namespace game {

void FollowAtOffset::OnCreate() {
    // A target that is set already wins; the bone is looked for only without one.
    if (!followTransform && followDummy) followTransform = FindBone(*followDummy, Name());
    if (sameOffsetAs) offset = sameOffsetAs->offset;
}

void FollowAtOffset::OnAfterFrame() {
    if (followTransform) Owner().SetPlace(followTransform->Position() + offset, followTransform->Rotation());
    else Log::Info(" no followTransform " + Name());
}

void FollowRigidbody::OnAfterFrame() {
    if (_followBody) {
        Owner().SetPlace(_followBody->Owner().Position(), _followBody->Owner().Rotation());
    } else if (_destroyIfFollowerDestroyed) {
        // Runs only while there is no body, so with a delay of 2 the object outlives it by about
        // two seconds.
        if (delay > 0) delay -= Time::Delta();
        if (delay <= 0) Destroy(&Owner());
    }
}

void FollowRotation::OnAfterFrame() {
    if (_followTransform) Owner().SetRotation(_followTransform->Rotation());
}

void FollowTransform::OnAfterFrame() {
    if (!_followTransform) return;
    Owner().SetPosition(_followTransform->Position());
    if (_followRotation) Owner().SetRotation(_followTransform->Rotation());
}

}  // namespace game
