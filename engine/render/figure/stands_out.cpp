#include "engine/render/figure/stands_out.h"

#include <algorithm>

#include "engine/render/mesh_renderer.h"

namespace engine {

void StandsOut::OnStart() {
    for (MeshRenderer* const renderer : GetComponentsInChildren<MeshRenderer>(/*includeInactive*/ true))
        _renderers.emplace_back(renderer);
}

void StandsOut::OnAfterFrame() {
    if (!body) return;
    // Only among fighters: who steps back through a door is to go behind it.
    constexpr float depthOfFight = 0.5f;
    const float nearer = by * std::clamp(2 - body->Position().z / depthOfFight, 0.0f, 1.0f);
    if (nearer == _shown) return;
    _shown = nearer;
    for (const Ref<MeshRenderer>& renderer : _renderers)
        if (renderer) renderer->SetNearer(nearer);
}

}  // namespace engine
