// Changed copies of a rectangle.
#pragma once

#include <vector>

#include "engine/core/maths.h"

namespace game::RectExtensions {

using engine::Rect;
using engine::Vec2;

inline Rect WithPosition(const Rect& rect, float x, float y) {
    return {x, y, rect.width, rect.height};
}
inline Rect WithPosition(const Rect& rect, Vec2 position) {
    return WithPosition(rect, position.x, position.y);
}
inline Rect WithX(const Rect& rect, float x) {
    return WithPosition(rect, x, rect.y);
}
inline Rect WithY(const Rect& rect, float y) {
    return WithPosition(rect, rect.x, y);
}
inline Rect WithSize(const Rect& rect, float x, float y) {
    return {rect.x, rect.y, x, y};
}
inline Rect WithSize(const Rect& rect, Vec2 size) {
    return WithSize(rect, size.x, size.y);
}
inline Rect WithWidth(const Rect& rect, float width) {
    return WithSize(rect, width, rect.height);
}
inline Rect WithHeight(const Rect& rect, float height) {
    return WithSize(rect, rect.width, height);
}
inline Rect WithCenter(const Rect& rect, float x, float y) {
    return WithPosition(rect, x - rect.width / 2, y - rect.height / 2);
}
inline Rect WithCenter(const Rect& rect, Vec2 center) {
    return WithCenter(rect, center.x, center.y);
}

// Columns from left to right, as wide as asked: they may leave room or go beyond the rectangle.
inline std::vector<Rect> DivideHorizontally(const Rect& rect, const std::vector<float>& widths) {
    std::vector<Rect> columns;
    float x = rect.x;
    for (const float width : widths) {
        columns.push_back({x, rect.y, width, rect.height});
        x += width;
    }
    return columns;
}

// Edges may touch.
inline bool Contains(const Rect& rect, const Rect& other, bool includeEqual) {
    if (includeEqual && rect == other) return true;  // also where the sums below round differently
    return !(other.x < rect.x || other.y < rect.y || other.XMax() > rect.XMax() || other.YMax() > rect.YMax());
}

}  // namespace game::RectExtensions
