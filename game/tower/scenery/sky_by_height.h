// The sky over a tower, from the street up: the higher the heroes have come, the fewer roofs are left in the windows.
#pragma once

#include "engine/core/component.h"
#include "engine/render/environment.h"
#include "game/names.h"

namespace game {

class SkyByHeight : public Component {
    DESIGNED(SkyByHeight, skies)
public:
    void OnFrame() override;

private:
    std::vector<Ref<Environment>> skies;  // each over an equal share of the floors
    size_t _shown = 0;                    // the scene begins with the first
};

}  // namespace game
