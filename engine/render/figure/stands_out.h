// Shows one figure before all others that stand in the same place, so that nobody loses him in a crowd.
#pragma once

#include "engine/core/component.h"

namespace engine {

class MeshRenderer;

class StandsOut final : public Component {
    DESIGNED(StandsOut, body, by)
public:
    Ref<SceneObject> body;
    float by = 0.8f;  // too little: large heads still hide him; too much: he shows through what stands before him

    void OnStart() override;
    void OnAfterFrame() override;

private:
    std::vector<Ref<MeshRenderer>> _renderers;  // on this object and below
    float _shown = 0;
};

}  // namespace engine
