/*
 * Each frame compares the depth of two limbs and shades the renderers gathered at the start while
 * the limb lies more than 0.02 behind its twin; nearly level limbs keep a shade of 1.
 */
#include "engine/render/figure/darker_when_far.h"

#include "engine/render/mesh_renderer.h"

namespace engine {

void DarkerWhenFar::OnStart() {
    for (MeshRenderer* const renderer : GetComponentsInChildren<MeshRenderer>(/*includeInactive*/ true))
        _renderers.emplace_back(renderer);
}

void DarkerWhenFar::OnAfterFrame() {
    if (!limb || !twin) return;
    constexpr float clearly = 0.02f;
    const bool isFar = limb->Position().z > twin->Position().z + clearly;
    for (const Ref<MeshRenderer>& renderer : _renderers)
        if (renderer) renderer->SetShade(isFar ? shade : 1);
}

}  // namespace engine
