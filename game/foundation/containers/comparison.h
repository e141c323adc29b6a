// Which of two comes first, as a number: below 0 the first one, above 0 the second, 0 neither.
#pragma once

#include <algorithm>
#include <cmath>
#include <functional>
#include <span>

#include "engine/core/errors.h"

namespace game {

// A reference of any kind, which may be empty.
template <class T>
concept Nullable = requires(const T& value) {
    *value;
    value == nullptr;
};

template <class T>
using Comparison = std::function<int(const T&, const T&)>;

// The values' own order. What is no number comes before every number.
template <class T>
int CompareTo(const T& a, const T& b) {
    if constexpr (requires { a.CompareTo(b); }) {
        return a.CompareTo(b);
    } else {
        if constexpr (std::is_floating_point_v<T>)
            if (std::isnan(a) || std::isnan(b))
                return static_cast<int>(std::isnan(b)) - static_cast<int>(std::isnan(a));
        return a < b ? -1 : b < a ? 1 : 0;
    }
}

// Where the item belongs in a sorted list: at the first tie that the search meets, which need not be the first of them.
template <class List, class T, class Compare>
std::ptrdiff_t FindPlace(const List& list, const T& item, Compare&& compare) {
    std::ptrdiff_t low = 0, high = static_cast<std::ptrdiff_t>(list.size()) - 1;
    while (high >= low) {
        const std::ptrdiff_t middle = low + (high - low) / 2;
        const int order = compare(item, list[static_cast<size_t>(middle)]);
        if (order == 0) return middle;
        if (order < 0)
            high = middle - 1;
        else
            low = middle + 1;
    }
    return low;
}

// ---- what the containers answer to wrong indices

template <class List>
size_t CheckedIndex(const List& list, int index) {
    if (index < 0 || static_cast<size_t>(index) >= list.size()) throw engine::ArgumentOutOfRangeError("index");
    return static_cast<size_t>(index);
}

// All or nothing.
template <class List, class T>
void CopyElements(const List& from, std::span<T> array, int arrayIndex) {
    if (arrayIndex < 0) throw engine::ArgumentOutOfRangeError("arrayIndex");
    const size_t begin = static_cast<size_t>(arrayIndex);
    if (begin > array.size() || array.size() - begin < from.size())
        throw engine::ArgumentError("The array has too little room", "array");
    std::copy(from.begin(), from.end(), array.begin() + arrayIndex);
}

}  // namespace game
