/*
 * Combines the enabled fade groups from the root down to an object: alphas multiply, and one false
 * switch holds for all below.
 */
#include "engine/ui/fade_group.h"

namespace engine {

void Fade::Add(const FadeGroup& group) {
    if (!group.IsEnabled()) return;
    // Parents were added before, so this drops what they set.
    if (group.ignoresAbove) *this = {};
    alpha *= group.alpha;
    acceptsInput = acceptsInput && group.acceptsInput;
    blocksTouches = blocksTouches && group.blocksTouches;
}

Fade Fade::At(const SceneObject& object) {
    Fade fade = object.Parent() ? At(*object.Parent()) : Fade();
    if (const FadeGroup* const group = object.GetComponent<FadeGroup>()) fade.Add(*group);
    return fade;
}

}  // namespace engine
