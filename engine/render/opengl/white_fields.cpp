/*
 * Cuts a picture into squares of 8 by 8 pixels and notes which hold nothing but bytes of 255, so
 * that a later question about texture coordinates reads flags and not pixels.
 */
#include "engine/render/opengl/white_fields.h"

#include <algorithm>

namespace engine {

WhiteFields::WhiteFields(std::span<const uint8_t> bytes, Vec2Int size)
    : _size(size),
      _columns(static_cast<size_t>((size.x + side - 1) / side)),
      _fields(_columns * static_cast<size_t>((size.y + side - 1) / side), true) {
    const size_t row = static_cast<size_t>(size.x) * 4, field = side * 4;
    for (size_t y = 0; y < static_cast<size_t>(size.y); ++y)
        for (size_t column = 0; column < _columns; ++column) {
            const size_t at = y / side * _columns + column;
            // The last field of a row may be narrower: 20 pixels make three columns, the third
            // only 16 bytes wide.
            const auto part = bytes.subspan(y * row + column * field, std::min(field, row - column * field));
            if (_fields[at])
                _fields[at] = std::all_of(part.begin(), part.end(), [](uint8_t byte) { return byte == 255; });
        }
}

bool WhiteFields::AreAllFrom(Vec2 low, Vec2 high) const {
    if (_fields.empty()) return false;
    // From coordinate to field: of 20 pixels, 0.5 is pixel 10, field 1. The clamp keeps 1.0 on the
    // last pixel.
    const auto at = [](float place, int pixels) {
        return static_cast<size_t>(Clamp(static_cast<int>(place * static_cast<float>(pixels)), 0, pixels - 1) / side);
    };
    for (size_t y = at(low.y, _size.y); y <= at(high.y, _size.y); ++y)
        for (size_t x = at(low.x, _size.x); x <= at(high.x, _size.x); ++x)
            if (!_fields[y * _columns + x]) return false;
    return true;
}

}  // namespace engine
