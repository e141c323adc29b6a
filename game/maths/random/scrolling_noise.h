// Values that drift with the game's time, each index on a track of its own.
#pragma once

#include "engine/core/time.h"
#include "game/maths/random/noise.h"
#include "game/maths/random/seed_list.h"

namespace game {

class ScrollingNoise {
public:
    explicit ScrollingNoise(bool normalized) : _normalize(normalized) {}  // from 0, else from -1 to 1

    float GetValue(float scrollSpeed, float multiplier, int seedIndex = 0) {
        const float place = _seedList.GetValue(seedIndex) + static_cast<float>(engine::Time::Now()) * scrollSpeed;
        return (_normalize ? Noise::GetNormalizedPerlin(place) : Noise::GetPerlin(place)) * multiplier;
    }

private:
    SeedList _seedList{1000};
    bool _normalize;
};

}  // namespace game
