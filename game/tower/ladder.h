// A ladder: the parent of colliders on the ladder layer.
#pragma once

#include "game/names.h"

namespace game {

class Ladder : public Component {
    DESIGNED(Ladder, rungs, height)
public:
    std::vector<Ref<SceneObject>> rungs;  // from the bottom up
    float height = 0;
};

}  // namespace game
