// Questions about an enumeration that has ENUM_NAMES. Counting and stepping take its values to run 0, 1, 2 and so on.
#pragma once

#include <charconv>
#include <set>

#include "engine/core/designed.h"
#include "game/foundation/containers/indices.h"

namespace game::EnumUtils {

template <class T>
int GetCount() {
    return static_cast<int>(engine::EnumNames<T>().size());
}

// The last value is followed by the first, and the first preceded by the last.
template <class T>
T GetNextValueWrapped(T currentValue) {
    return static_cast<T>(WrappedIndex(static_cast<int64_t>(currentValue) + 1, GetCount<T>()));
}
template <class T>
T GetPreviousValueWrapped(T currentValue) {
    return static_cast<T>(WrappedIndex(static_cast<int64_t>(currentValue) - 1, GetCount<T>()));
}

template <class T>
int CountPositive() {  // 0 counts too
    int count = 0;
    for (const auto& known : engine::EnumNames<T>()) count += static_cast<int>(known.value) >= 0;
    return count;
}
template <class T>
int CountUnique() {  // two names may stand for one value
    std::set<T> values;
    for (const auto& known : engine::EnumNames<T>()) values.insert(known.value);
    return static_cast<int>(values.size());
}

// From a value's name, or its number as text. Leaves the value alone when it answers false.
template <class T>
bool TryParse(std::string_view enumName, T& value) {
    for (const auto& known : engine::EnumNames<T>())
        if (known.name == enumName) {
            value = known.value;
            return true;
        }
    std::underlying_type_t<T> number;
    const auto read = std::from_chars(enumName.data(), enumName.data() + enumName.size(), number);
    if (read.ec != std::errc() || read.ptr != enumName.data() + enumName.size()) return false;
    value = static_cast<T>(number);
    return true;
}

}  // namespace game::EnumUtils
