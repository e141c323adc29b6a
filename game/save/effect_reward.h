// A coin or a hammer on its way to the counter that shows how many there are.
#pragma once

#include "game/names.h"

namespace game {

class EffectReward : public Component {
    DESIGNED(EffectReward, num, time)
public:
    int num = 0;  // which of the menu's counters
    float time = 0.6f;

    void EffectMove(float seconds);

    void OnStart() override { EffectMove(time); }
};

}  // namespace game
