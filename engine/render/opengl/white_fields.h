// Where a picture is all white, in fields of some pixels: what shows nothing else needs no look at the picture.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/maths.h"

namespace engine {

class WhiteFields {
public:
    WhiteFields() = default;  // nothing is
    WhiteFields(std::span<const uint8_t> bytes, Vec2Int size);

    bool AreAllFrom(Vec2 low, Vec2 high) const;  // texture coordinates

private:
    static constexpr int side = 8;
    Vec2Int _size{0, 0};
    size_t _columns = 0;
    std::vector<bool> _fields;  // row by row
};

}  // namespace engine
