// How far each pixel is from the edge of a letter. For this folder only.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/text/face.h"

namespace engine {

struct DistanceField {
    Vec2Int size{0, 0};
    Vec2 corner{0, 0};            // its lower left one, as shares of the font size
    std::vector<uint8_t> pixels;  // rows from the top; 128 at the edge, more inside

    // `reach`: so many pixels from the edge it ends at 0 outside and at 255 inside.
    DistanceField(std::span<const OutlineStroke> outline, float pixelsAtSizeOne, int reach);
};

}  // namespace engine
