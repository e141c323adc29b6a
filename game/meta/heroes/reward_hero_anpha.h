// Lets who plays as himself try the golden cloak until the level is done: he walks into it, and sees a video first
// unless it is free. He only looks like that hero.
#pragma once

#include "game/names.h"

namespace game {

class RewardHeroAnpha : public Component {
    DESIGNED(RewardHeroAnpha, free)
    OPERATIONS(RewardHeroAnpha, SetReward)
public:
    bool free = false;
    bool isReward = true;  // not while a video is asked for

    void SetReward() { isReward = true; }

    void OnStart() override;
    void OnTriggerEnter(const Contact& contact) override;

private:
    void TakeOn();
};

}  // namespace game
