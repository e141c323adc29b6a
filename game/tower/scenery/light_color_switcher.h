// A light that goes through its colours: a disco.
#pragma once

#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "game/names.h"

namespace game {

class LightColorSwitcher : public Component {
    DESIGNED(LightColorSwitcher, _colours, _switchDelay, _switchDelayLeft, _colorIndex, _colourOffset, _bulb)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    std::vector<Colour> _colours;
    float _switchDelay = 0, _switchDelayLeft = 0;
    int _colorIndex = 0;
    int _colourOffset = 0;  // lets several lights differ
    Ref<MeshRenderer> _bulb;
    Ref<Light> _light;  // on its object
};

}  // namespace game
