// What is far from the view is not even considered for drawing. What others have hidden stays hidden.
#pragma once

#include "engine/render/renderer.h"
#include "game/names.h"

namespace game {

class DisableRenderersOffScreen : public Component {
    DESIGNED(DisableRenderersOffScreen, delay, _extraSize, _centerTransform)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    void MakeVisible();
    void MakeInvisible();

    float delay = 0.33f;
    float _extraSize = 0;               // how much larger than a point it is
    Ref<SceneObject> _centerTransform;  // none: its first body, else itself

    float counter = 0;
    std::vector<Ref<Renderer>> _renderers;
    std::vector<Ref<Renderer>> _frozenRenderers;  // that it has switched off
    bool _renderersAreVisible = true;
};

}  // namespace game
