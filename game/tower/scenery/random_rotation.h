// Lies about as it fell.
#pragma once

#include "engine/core/random.h"
#include "game/names.h"

namespace game {

class RandomRotation : public Component {
    DESIGNED(RandomRotation)
public:
    void OnCreate() override {
        // Replaces the designed local rotation: 0 to 300 degrees about y and -30 to 30 about z.
        const float turn = 300 * Random::Unit();
        const float tilt = 60 * Random::Unit() - 30;
        Owner().SetLocalRotation(Euler(0, turn, tilt));
    }
};

}  // namespace game
