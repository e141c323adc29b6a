// Small questions about plain values.
#pragma once

#include <algorithm>
#include <array>
#include <span>
#include <string>

#include "engine/core/maths.h"
#include "game/foundation/containers/comparison.h"

namespace game::MiscExtensions {

inline float Squared(float f) {
    return f * f;
}
// The lower bound belongs to the range, the upper does not: 5 is not between 1 and 5. T comes from
// actual alone, so the bounds are converted to it.
template <class T>
bool IsBetween(const T& actual, const std::type_identity_t<T>& lower, const std::type_identity_t<T>& upper) {
    return CompareTo(actual, lower) >= 0 && CompareTo(actual, upper) < 0;
}
inline engine::Vec2 GetNormalizedPosition(const engine::Rect& rect, engine::Vec2 position) {  // 0 to 1 inside
    // Points outside give less than 0 or more than 1; the sides must not be 0.
    return {(position.x - rect.x) / rect.width, (position.y - rect.y) / rect.height};
}
inline bool AreBytesTheSame(std::span<const uint8_t> bytes, std::span<const uint8_t> otherBytes) {
    // Different lengths are never equal.
    return std::ranges::equal(bytes, otherBytes);
}
std::string ToStringUnformatted(const std::array<uint8_t, 16>& guid);  // 32 small hexadecimal digits
bool ContainsCaseInsensitive(std::string_view s, std::string_view substring);

}  // namespace game::MiscExtensions
