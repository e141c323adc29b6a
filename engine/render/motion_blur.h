// Beside a camera whose picture gets the last touch (FastMobileBloom): what moves leaves a trace of the pictures
// before.
#pragma once

#include <cmath>

#include "engine/core/component.h"
#include "engine/core/maths.h"

namespace engine {

class MotionBlur final : public Component {
    DESIGNED(MotionBlur, strength)
public:
    float strength = 0.2f;  // how much of a picture is still seen a sixtieth of a second later

    float TraceAfter(float seconds) const { return std::pow(Clamp01(strength), 60 * seconds); }
};

}  // namespace engine
