// Which of two comes first, as a number: below 0 the first one, above 0 the second, 0 neither.
#pragma once

#include <cmath>
#include <cstddef>
#include <functional>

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

}  // namespace game
