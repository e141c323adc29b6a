// A text is cut off on an upright phone? Its screen says under "WhenUpright" what is larger or elsewhere there.
#include "engine/ui/screen_shape.h"

#include "engine/window/screen.h"

namespace engine {

void SafeArea::OnMade(const Component*) {
    RectTransform::Of(Owner());
    Fit();
}

void SafeArea::Fit() {
    const Vec2 screen = glm::max(Vec2(Screen::Size()), Vec2(1));
    const Rect area = Screen::SafeArea();
    const Anchors anchors{Vec2(area.x, area.y) / screen, Vec2(area.XMax(), area.YMax()) / screen};
    RectTransform& rect = *GetComponent<RectTransform>();
    if (anchors == Anchors{rect.AnchorMin(), rect.AnchorMax()} && rect.SizeDelta() == Vec2(0)) return;
    rect.SetAnchors(anchors);
    rect.SetSizeDelta({0, 0});
    rect.SetAnchoredPosition({0, 0});
}

void WhenUpright::OnMade(const Component*) {
    RectTransform::Of(Owner());
    Fit();
}

void WhenUpright::Fit() {
    const Vec2Int screen = Screen::Size();
    if ((screen.y > screen.x) == isUpright) return;
    isUpright = !isUpright;
    RectTransform& rect = *GetComponent<RectTransform>();
    // Each value changes places with the one in use.
    const Vec2 before = rect.AnchoredPosition();
    if (pivot) rect.SetPivot(std::exchange(*pivot, rect.Pivot()));
    if (anchor) {
        const Anchors now{rect.AnchorMin(), rect.AnchorMax()};
        rect.SetAnchors(std::exchange(*anchor, now));
    }
    if (size) rect.SetSizeDelta(std::exchange(*size, rect.SizeDelta()));
    if (position) rect.SetAnchoredPosition(std::exchange(*position, before));
    if (scale) {
        const float now = Owner().LocalScale().x;
        Owner().SetLocalScale(Vec3(std::exchange(*scale, now)));
    }
}

}  // namespace engine
