// Turns its object part of the way from its parent's direction towards the viewer: faces must read.
#pragma once

#include "engine/core/component.h"

namespace engine {

class TurnsToViewer final : public Component {
    DESIGNED(TurnsToViewer, share)
public:
    float share = 0.45f;  // 0: as the body looks; 1: straight out of the screen

    void OnAfterFrame() override;
};

}  // namespace engine
