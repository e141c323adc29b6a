// Lets the three colours of a fireball take turns.
#pragma once

#include "engine/render/mesh_renderer.h"
#include "game/names.h"

namespace game {

class AnimateExplosion : public Component {
    DESIGNED(AnimateExplosion, loopduration, currentRender)
public:
    void OnFrame() override;

private:
    float loopduration = 1;
    Ref<MeshRenderer> currentRender;
};

}  // namespace game
