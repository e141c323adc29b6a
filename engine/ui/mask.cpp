/*
 * Turns the rectangle of an object, with its corners rounded where asked, into the shape that the
 * painter cuts graphics with, and keeps it until the place, rectangle or corners change.
 */
#include "engine/ui/mask.h"

#include "engine/ui/cut.h"

namespace engine {

void Mask::OnMade(const Component*) {
    RectTransform::Of(Owner());
}

std::shared_ptr<const Cut> Mask::GetCut(const Mat4& place) const {
    const Shape shape{place, GetComponent<RectTransform>()->LocalRect(), corners};
    if (!_cut || _cutFor != shape) {
        std::vector<Vec2> outline = Outline(shape.rect);
        for (Vec2& corner : outline) corner = Vec2(TransformPoint(place, Vec3(corner, 0)));
        // The cut is shared with those who asked before, so a change makes a new one and leaves
        // theirs alone.
        _cut = std::make_shared<Cut>(outline);
        _cutFor = shape;
    }
    return _cut;
}

std::vector<Vec2> Mask::Outline(const Rect& rect) const {
    const float radius = std::min({corners, rect.width / 2, rect.height / 2});
    if (radius <= 0)
        return {{rect.x, rect.y}, {rect.x, rect.YMax()}, {rect.XMax(), rect.YMax()}, {rect.XMax(), rect.y}};
    constexpr int steps = 6;
    std::vector<Vec2> outline;
    for (int corner = 0; corner < 4; ++corner) {  // lower left, upper left, upper right, lower right
        const Vec2 middle(corner < 2 ? rect.x + radius : rect.XMax() - radius,
                          corner == 1 || corner == 2 ? rect.YMax() - radius : rect.y + radius);
        for (int i = 0; i <= steps; ++i) {
            // Each corner turns a quarter clockwise in steps of 15 degrees: the lower left one
            // from 270 to 180, the upper left one from 180 to 90.
            const float angle = Pi * 1.5f - Pi / 2 * (static_cast<float>(corner) + static_cast<float>(i) / steps);
            outline.push_back(middle + Vec2(std::cos(angle), std::sin(angle)) * radius);
        }
    }
    return outline;
}

}  // namespace engine
