/*
 * Turns the strokes of one letter into bytes that tell how far each pixel is from its edge. Each
 * stroke does two things: it notes which rows cross it, to tell inside from outside, and it lowers
 * the distance of the pixels near it. A last pass over the rows joins both. The contours must be
 * closed, as a gap would let the inside run on along its row.
 */
#include "engine/text/distance_field.h"

#include <algorithm>

namespace engine {

DistanceField::DistanceField(std::span<const OutlineStroke> outline, float pixelsAtSizeOne, int reach) {
    // A space has no strokes: size and pixels stay empty, which the atlas takes as nothing to
    // draw.
    if (outline.empty()) return;
    Vec2 low = outline[0].from, high = low;
    for (const OutlineStroke& stroke : outline) {
        low = glm::min(low, stroke.to);
        high = glm::max(high, stroke.to);
    }
    const Vec2 first = glm::floor(low * pixelsAtSizeOne) - Vec2(reach);
    size = Vec2Int(glm::ceil(high * pixelsAtSizeOne) + Vec2(reach) - first);
    corner = first / pixelsAtSizeOne;

    const int width = size.x, height = size.y;
    const float most = static_cast<float>(reach);
    // Nothing counts as farther than the reach, so the last pass cannot leave the range of a byte.
    std::vector<float> squares(static_cast<size_t>(width) * height, most * most);
    std::vector<int> turns(squares.size() + 1);  // how the outline winds round a pixel, as changes along the row
    for (const OutlineStroke& stroke : outline) {
        const Vec2 from = stroke.from * pixelsAtSizeOne - first, to = stroke.to * pixelsAtSizeOne - first;
        const Vec2 way = to - from;

        // Rows whose middle the stroke crosses.
        const float foot = std::min(from.y, to.y), top = std::max(from.y, to.y);
        // Takes middles from foot up to, but not at, top: 1.2 to 3.5 gives rows 1 and 2. So a
        // corner shared by two strokes counts once, and a level stroke leaves the loop before the
        // division by way.y.
        for (int y = std::max(static_cast<int>(std::ceil(foot - 0.5f)), 0); y < height; ++y) {
            const float middle = static_cast<float>(y) + 0.5f;
            if (middle >= top) break;
            const float x = from.x + way.x * (middle - from.y) / way.y;
            const int column = Clamp(static_cast<int>(std::ceil(x - 0.5f)), 0, width);
            turns[static_cast<size_t>(y) * width + column] += way.y > 0 ? 1 : -1;
        }

        // Only what is near can be nearest.
        const int left = std::max(static_cast<int>(std::min(from.x, to.x) - most), 0);
        const int right = std::min(static_cast<int>(std::max(from.x, to.x) + most) + 1, width);
        const int lowest = std::max(static_cast<int>(foot - most), 0);
        const int highest = std::min(static_cast<int>(top + most) + 1, height);
        // The lower bound keeps a stroke without length from dividing by 0.
        const float oneByLength = 1 / std::max(LengthSquared(way), 1e-12f);
        for (int y = lowest; y < highest; ++y) {
            float* const row = &squares[static_cast<size_t>(y) * width];
            const float dy = static_cast<float>(y) + 0.5f - from.y;
            for (int x = left; x < right; ++x) {
                const float dx = static_cast<float>(x) + 0.5f - from.x;
                const float along = (dx * way.x + dy * way.y) * oneByLength;
                const float t = along < 0 ? 0 : along > 1 ? 1 : along;
                const float awayX = dx - way.x * t, awayY = dy - way.y * t;
                const float square = awayX * awayX + awayY * awayY;
                row[x] = square < row[x] ? square : row[x];
            }
        }
    }

    pixels.resize(squares.size());
    for (int y = 0; y < height; ++y) {
        // y grows upwards in the outline, while the rows are stored from the top.
        uint8_t* const row = &pixels[static_cast<size_t>(height - 1 - y) * width];
        int winding = 0;
        for (int x = 0; x < width; ++x) {
            const size_t at = static_cast<size_t>(y) * width + x;
            winding += turns[at];
            const float distance = std::sqrt(squares[at]) / most * 127.5f;
            // With a reach of 10, a pixel 2 inside gives 127.5 + 25.5 + 0.5, cut to 153; one 2
            // outside gives 102.
            row[x] = static_cast<uint8_t>(127.5f + (winding != 0 ? distance : -distance) + 0.5f * (winding != 0));
        }
    }
}

}  // namespace engine
