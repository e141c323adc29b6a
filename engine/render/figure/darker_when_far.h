// Dims the limb on the far side of a body, so that crossing limbs stay apart.
#pragma once

#include "engine/core/component.h"

namespace engine {

class MeshRenderer;

class DarkerWhenFar final : public Component {
    DESIGNED(DarkerWhenFar, limb, twin, shade)
public:
    Ref<SceneObject> limb, twin;  // whichever lies farther from the viewer is dimmed
    float shade = 0.8f;

    void OnStart() override;
    void OnAfterFrame() override;

private:
    std::vector<Ref<MeshRenderer>> _renderers;  // on this object and below
};

}  // namespace engine
