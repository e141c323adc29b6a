// From a least to a greatest whole number, both included.
#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "engine/core/designed.h"
#include "engine/core/errors.h"
#include "engine/core/random.h"

namespace game {

// The ends are stored as given, neither sorted nor checked. Questions about floats compare against
// the ends converted to float, which is exact only up to 2^24.
class IntRange {
    DESIGNED(IntRange, _min, _max)
public:
    IntRange() = default;
    IntRange(int min, int max) : _min(min), _max(max) {}

    int Min() const { return _min; }
    int Max() const { return _max; }
    // Assigning a whole new range also drops the chosen value, so ChosenValue draws again within
    // the new ends.
    void SetMin(int value) { *this = IntRange(value, _max); }
    void SetMax(int value) { *this = IntRange(_min, value); }
    // Added in 64 bits, because the sum of two large ends may not fit an int.
    float AverageValue() const { return static_cast<float>(static_cast<int64_t>(_min) + _max) * 0.5f; }
    int Length() const {  // one less than there are values; begins again below 0 for the very widest
        return static_cast<int>(static_cast<uint32_t>(_max) - static_cast<uint32_t>(_min));
    }

    int ChooseRandom() const {
        // The greatest value is capped before 1 is added, since the largest int plus 1 would
        // overflow.
        return engine::Random::Range(_min, std::min(_max, std::numeric_limits<int>::max() - 1) + 1);
    }
    int ChosenValue() const {  // see FloatRange
        // Drawn on the first call and then kept, so later calls agree until an end is set.
        if (!_chosenValue) _chosenValue = ChooseRandom();
        return *_chosenValue;
    }

    bool InRange(int value) const { return value >= _min && value <= _max; }
    bool InRange(float value) const { return AsFloats().first <= value && value <= AsFloats().second; }
    bool Contains(float value) const { return InRange(value); }
    float GetProportion(float value) const {
        const auto [min, max] = AsFloats();
        // A range of one value would divide by 0 and so gives 0. In 10 to 20, 15 gives 0.5.
        return _min == _max ? 0 : engine::Clamp01((value - min) / (max - min));
    }
    float GetProportion(int value) const { return GetProportion(static_cast<float>(value)); }
    int GetValue(float proportion) const {
        const auto [min, max] = AsFloats();
        return engine::RoundToInt(min + engine::Clamp01(proportion) * (max - min));
    }
    int Clamp(int value) const { return value < _min ? _min : value < _max ? value : _max; }
    int Clamp(float value) const {  // rounds down
        const auto [min, max] = AsFloats();
        // Clamped before rounding down: in 0 to 5, -0.5 gives 0 and 2.7 gives 2.
        return engine::FloorToInt(engine::Clamp(value, min, max));
    }
    std::vector<int> GetValues(bool inclusive) const {  // without the ends otherwise
        // Negative when the ends are the wrong way round or too far apart for an int.
        if (Length() < 0) throw engine::ArgumentOutOfRangeError("capacity");
        std::vector<int> values;
        values.reserve(static_cast<size_t>(Length()) + 1);
        // Counts in 64 bits so that stepping past the largest int ends the loop. Without the ends,
        // 1 to 4 gives 2 and 3.
        for (int64_t value = _min + int64_t{!inclusive}; value <= _max - int64_t{!inclusive}; ++value)
            values.push_back(static_cast<int>(value));
        return values;
    }

private:
    std::pair<float, float> AsFloats() const { return {static_cast<float>(_min), static_cast<float>(_max)}; }

    int _min = 0, _max = 0;
    // Mutable because ChosenValue is const and yet fills it.
    mutable std::optional<int> _chosenValue;
};

}  // namespace game
