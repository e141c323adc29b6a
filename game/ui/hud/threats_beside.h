// Tells that enemies stand beside the picture, and how many: on narrow screens the room is wider than it.
#pragma once

#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class ThreatsBeside : public Component {
    DESIGNED(ThreatsBeside, side, _sign, _count)
public:
    void OnFrame() override;

private:
    int side = 1;            // +1: to the right, -1: to the left
    Ref<SceneObject> _sign;  // shown while there are any
    Ref<Label> _count;
    int _shown = -1;
};

}  // namespace game
