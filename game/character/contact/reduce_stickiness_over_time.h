// The glue on an enemy's parts dries.
#pragma once

#include "game/names.h"

namespace game {

class ConsiderStickingBodyPart;

class ReduceStickinessOverTime : public Component {
    DESIGNED(ReduceStickinessOverTime, reduceSpeed)
public:
    float reduceSpeed = 0.1f;  // glue begins at 1.8

    void OnStart() override;
    void OnFrame() override;

private:
    std::vector<Ref<ConsiderStickingBodyPart>> stickyParts;
};

}  // namespace game
