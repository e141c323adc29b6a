/*
 * Gathers the sticky parts below its object once, at the start, and makes those that still exist a
 * little less sticky in every frame.
 */
#include "game/character/contact/reduce_stickiness_over_time.h"

#include "game/character/contact/consider_sticking_body_part.h"

namespace game {

void ReduceStickinessOverTime::OnStart() {
    for (ConsiderStickingBodyPart* const part : GetComponentsInChildren<ConsiderStickingBodyPart>())
        stickyParts.emplace_back(part);
}

void ReduceStickinessOverTime::OnFrame() {
    for (const Ref<ConsiderStickingBodyPart>& part : stickyParts)
        if (part) part->BecomeLessSticky(reduceSpeed);
}

}  // namespace game
