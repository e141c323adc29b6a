// From a least to a greatest value, as designers set it for everything that varies.
#pragma once

#include <optional>

#include "engine/core/designed.h"
#include "engine/core/random.h"

namespace game {

class FloatRange {
    DESIGNED(FloatRange, _min, _max)
public:
    FloatRange() = default;
    FloatRange(float min, float max) : _min(min), _max(max) {}  // the ends are kept as given, also the wrong way round

    float Min() const { return _min; }
    float Max() const { return _max; }
    void SetMin(float value) { *this = FloatRange(value, _max); }
    void SetMax(float value) { *this = FloatRange(_min, value); }
    float AverageValue() const { return (_min + _max) * 0.5f; }
    float Length() const { return _max - _min; }

    float ChooseRandom() const { return engine::Random::Range(_min, _max); }  // both ends possible
    // Drawn at the first read and kept until an end is set. It belongs to the range that is read, not to its copies:
    // read an asset's range in place.
    float ChosenValue() const {
        if (!_chosenValue) _chosenValue = ChooseRandom();
        return *_chosenValue;
    }

    bool InRange(float value) const { return value >= _min && value <= _max; }
    bool Contains(float value) const { return InRange(value); }
    float GetProportion(float value) const {
        return _min == _max ? 0 : engine::Clamp01((value - _min) / (_max - _min));
    }
    float GetValue(float proportion) const { return _min + engine::Clamp01(proportion) * (_max - _min); }
    float Clamp(float value) const { return engine::Clamp(value, _min, _max); }
    int Clamp(int value) const {  // cut off after the point, so it may fall below the least
        return engine::RoundToInt(std::trunc(Clamp(static_cast<float>(value))));
    }

private:
    float _min = 0, _max = 0;
    mutable std::optional<float> _chosenValue;
};

}  // namespace game
