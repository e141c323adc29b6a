/*
 * Finds what to follow once, when created, and then takes over its place and rotation after every
 * frame, shifted by the offset.
 */
#include "game/character/follow/follow_at_offset.h"

#include "engine/core/log.h"
#include "game/character/follow/follow_animation.h"

namespace game {

void FollowAtOffset::OnCreate() {
    if (!followTransform && followDummy) followTransform = FindBone(*followDummy, Name());
    // Copied once: later changes of the other's offset do not arrive here.
    if (sameOffsetAs) offset = sameOffsetAs->offset;
}

void FollowAtOffset::OnAfterFrame() {
    if (followTransform)
        Owner().SetPlace(followTransform->Position() + offset, followTransform->Rotation());
    else
        Log::Info(" no followTransform " + Name());
}

}  // namespace game
