// How the containers take an index: those that lead nowhere throw instead of reading foreign memory.
#pragma once

#include <algorithm>
#include <cstdint>
#include <span>

#include "engine/core/errors.h"

namespace game {

template <class List>
size_t CheckedIndex(const List& list, int index) {
    if (index < 0 || static_cast<size_t>(index) >= list.size()) throw engine::ArgumentOutOfRangeError("index");
    return static_cast<size_t>(index);
}

// Any index, brought into 0 to count - 1: -1 is the last, the count itself the first again. Throws when there are none.
inline size_t WrappedIndex(int64_t index, int64_t count) {
    if (count <= 0) throw engine::ArgumentOutOfRangeError("index");
    const int64_t above = index % count;
    return static_cast<size_t>(above < 0 ? above + count : above);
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
