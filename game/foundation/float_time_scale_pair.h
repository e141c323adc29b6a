// A number of seconds that knows which clock it means.
#pragma once

#include "engine/core/designed.h"

namespace game {

class FloatTimeScalePair {
    DESIGNED(FloatTimeScalePair, _floatValue, _isUnscaled)
public:
    FloatTimeScalePair() = default;
    explicit FloatTimeScalePair(float value, bool useUnscaledTime = false)
        : _floatValue(value), _isUnscaled(useUnscaledTime) {}

    float FloatValue() const { return _floatValue; }
    bool UseUnscaledTime() const { return _isUnscaled; }
    operator float() const { return _floatValue; }

private:
    float _floatValue = 0;
    bool _isUnscaled = false;
};

}  // namespace game
