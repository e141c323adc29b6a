// Hands out its elements in random order: each one once in a cycle, and never the same one at the end of one cycle and
// the beginning of the next.
#pragma once

#include <algorithm>
#include <span>
#include <vector>

#include "engine/core/designed.h"
#include "engine/core/errors.h"
#include "engine/core/random.h"

namespace game {

template <class T = void>
class ShuffleBag;

template <class T>
class ShuffleBag {
public:
    ShuffleBag() = default;
    explicit ShuffleBag(std::vector<T> choices) : _elements(std::move(choices)), _cursor(NumChoices() - 1) {}

    int NumChoices() const { return static_cast<int>(_elements.size()); }

    T GetNext() {
        if (_elements.empty()) throw engine::Error("ShuffleBag has no choices!");
        if (_cursor <= 0) {  // the last one of a cycle needs no chance
            _cursor = NumChoices() - 1;
            return _elements.front();
        }
        const float chance = engine::Random::Unit();
        const bool isFirst = _cursor == NumChoices() - 1;  // the element in front ended the cycle before
        const int drawn = std::min(isFirst ? engine::FloorToInt(chance * static_cast<float>(_cursor)) + 1
                                           : engine::FloorToInt(chance * static_cast<float>(_cursor + 1)),
                                   _cursor);
        std::iter_swap(_elements.begin() + drawn, _elements.begin() + _cursor);
        return _elements[static_cast<size_t>(_cursor--)];
    }

    // Anywhere but at the end, so it may or may not come in this cycle.
    void Add(T item) { _elements.insert(_elements.begin() + engine::Random::Range(0, NumChoices()), std::move(item)); }
    template <class Range>
    void AddRange(const Range& items) {
        for (const T& item : items) Add(item);
    }

private:
    std::vector<T> _elements;  // up to the cursor those that are still to come, behind it those that have come
    int _cursor = -1;
};

// Of whole numbers, both ends included.
template <>
class ShuffleBag<void> : public ShuffleBag<int> {
public:
    ShuffleBag(int min, int max) : ShuffleBag<int>(Numbers(min, max)) {}

private:
    static std::vector<int> Numbers(int min, int max) {
        std::vector<int> numbers;
        for (int64_t number = min; number <= max; ++number) numbers.push_back(static_cast<int>(number));
        return numbers;
    }
};

// The values of an enumeration by their numbers, each once a name.
template <class T>
std::vector<T> EnumValuesInOrder() {
    std::vector<T> values;
    for (const engine::EnumName<T>& known : engine::EnumNames<T>()) values.push_back(known.value);
    std::stable_sort(values.begin(), values.end());
    return values;
}

template <class T>
class EnumShuffleBag : public ShuffleBag<T> {
public:
    explicit EnumShuffleBag(std::span<const T> excludedValues = {}) : ShuffleBag<T>(AllBut(excludedValues)) {}
    EnumShuffleBag(std::initializer_list<T> excludedValues)
        : EnumShuffleBag(std::span(excludedValues.begin(), excludedValues.size())) {}

private:
    static std::vector<T> AllBut(std::span<const T> excluded) {
        std::vector<T> values = EnumValuesInOrder<T>();
        std::erase_if(values, [&](T value) { return std::ranges::find(excluded, value) != excluded.end(); });
        return values;
    }
};

}  // namespace game
