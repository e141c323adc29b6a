// For what only designers should see.
#pragma once

#include "engine/render/renderer.h"
#include "game/names.h"

namespace game {

class HideRenderer : public Component {
    DESIGNED(HideRenderer)
public:
    void OnStart() override {
        if (Renderer* const renderer = GetComponent<Renderer>()) renderer->SetEnabled(false);
    }
};

}  // namespace game
