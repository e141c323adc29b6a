/*
 * Draws a fan of triangles around the middle of a rectangle, one for every second step of a
 * circle.
 */
#include "engine/ui/rays.h"

namespace engine {

void Rays::Draw(FlatBatch& batch) {
    const Rect rect = GetRect().LocalRect();
    const Colour ink = Ink();
    const float length = std::min(rect.width, rect.height) / 2;
    const uint32_t middle = AddCorner(batch, rect.Centre(), ink);
    const auto corner = [&](int i) {
        // With a count of 20 a step is 9 degrees, and 40 of them close the circle.
        const float angle = Pi * static_cast<float>(i) / static_cast<float>(count);
        return AddCorner(batch, rect.Centre() + Vec2(std::cos(angle), std::sin(angle)) * length, ink);
    };
    for (int i = 0; i < count * 2; i += 2) {  // as wide as the gaps between them
        const uint32_t from = corner(i + 1), to = corner(i);
        AddTriangle(batch, middle, from, to);
    }
}

}  // namespace engine
