// Takes its object away after a while: for effects that nobody looks after.
#pragma once

#include "engine/core/time.h"
#include "game/names.h"

namespace game {

class DestroyAfterTime : public Component {
    DESIGNED(DestroyAfterTime, time)
public:
    float time = 2;

    void OnFrame() override {
        time -= Time::Delta();
        if (time <= 0) Destroy(&Owner());
    }
};

}  // namespace game
