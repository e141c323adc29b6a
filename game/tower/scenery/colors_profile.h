// How the world looks at a turn of the fight: light and air, and whether a storm breaks.
#pragma once

#include "engine/render/environment.h"
#include "game/names.h"

namespace game {

class ColorsProfile : public Asset {
    DESIGNED(ColorsProfile, environment, activateStorm)
public:
    Ref<Environment> environment;  // none: as it was before the first turn
    bool activateStorm = false;
};

}  // namespace game
