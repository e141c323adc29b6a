// The signs at the lower edge that tell two players at one device where the one has gone who fell out of the picture.
#pragma once

#include "engine/ui/rect_transform.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class PlayerIndicators : public SingletonBehaviour<PlayerIndicators> {
    DESIGNED(PlayerIndicators, indicators)
public:
    std::vector<Ref<RectTransform>> indicators;  // by player number
};

}  // namespace game
