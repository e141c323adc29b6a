// The mark of an enemy that a pacifist left behind, with what he gained by it and loses when he comes back.
#pragma once

#include "game/names.h"

namespace game {

class SkippedEnemy : public Component {
    DESIGNED(SkippedEnemy)
public:
    int xpGained = 0;
    float healthGained = 0;
};

}  // namespace game
