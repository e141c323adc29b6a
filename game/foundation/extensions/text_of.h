// What stands for a value in a text: the text itself, a number or a place as people write it, the name of an object or
// of an enumeration's value, or what the value's own ToString says.
#pragma once

#include <string>

#include "engine/core/designed.h"

namespace game {

std::string TextOfNumber(double number);
std::string TextOfNumber(float number);  // the shortest that reads back as the same number

// What can be missing (a reference, a pointer) gives `whenMissing` when it is.
template <class T>
std::string TextOf(const T& value, const char* whenMissing = "") {
    if constexpr (std::is_same_v<T, std::nullptr_t>) {
        return whenMissing;
    } else if constexpr (std::is_same_v<T, const char*> || std::is_same_v<T, char*>) {
        return value ? value : whenMissing;
    } else if constexpr (std::is_constructible_v<std::string, const T&>) {
        return std::string(value);
    } else if constexpr (std::is_floating_point_v<T>) {
        return TextOfNumber(value);
    } else if constexpr (std::is_same_v<T, engine::Vec3>) {
        return "(" + TextOfNumber(value.x) + ", " + TextOfNumber(value.y) + ", " + TextOfNumber(value.z) + ")";
    } else if constexpr (engine::NamedEnum<T>) {
        for (const engine::EnumName<T>& known : engine::EnumNames<T>())
            if (known.value == value) return std::string(known.name);
        return std::to_string(static_cast<int64_t>(value));
    } else if constexpr (requires { value.ToString(); }) {
        return value.ToString();
    } else if constexpr (requires { value.Name(); }) {
        return value.Name();
    } else if constexpr (requires {
                             *value;
                             static_cast<bool>(value);
                         }) {
        return value ? TextOf(*value) : whenMissing;
    } else if constexpr (std::is_same_v<T, bool>) {
        return value ? "true" : "false";
    } else if constexpr (std::is_same_v<T, char>) {
        return {value};
    } else {
        return std::to_string(value);
    }
}

}  // namespace game
