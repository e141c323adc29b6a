// Beside a camera whose picture gets the last touch (FastMobileBloom): what moves leaves a trace of the pictures
// before.
#pragma once

#include <algorithm>
#include <cmath>

#include "engine/core/component.h"
#include "engine/core/maths.h"

namespace engine {

class MotionBlur final : public Component {
    DESIGNED(MotionBlur, strength)
public:
    float strength = 0.1f;  // how much of a picture is still seen a sixtieth of a second later; more is a second figure

    // After less time no more is left, either: a single short frame would show nearly all of it.
    float TraceAfter(float seconds) const { return std::pow(Clamp01(strength), std::max(60 * seconds, 1.0f)); }
};

}  // namespace engine
