// A rectangle on a canvas: where it hangs on the one above it, and how large it is. All of the operations below are
// views of one state, and right when they are read straight after a change, on inactive objects too. So is the place of
// the object itself, which may as well be moved by its own operations and by tweens.
#pragma once

#include <array>

#include "engine/core/component.h"

namespace engine {

// Two points of the rectangle above, as shares of its size from its lower left corner: the lower and the upper edges
// hang on them. In data two numbers stand for both, four for each: [0, 1] is the upper left corner, [0, 0, 1, 1] all.
struct Anchors {
    Vec2 min{0.5f, 0.5f}, max{0.5f, 0.5f};
    bool operator==(const Anchors&) const = default;
};
void ReadValue(const Data& data, Anchors& value);

enum class Fits { Nothing, Width, Height, Both };  // what of a rectangle follows its contents
ENUM_NAMES(Fits, Nothing, Width, Height, Both)

class RectTransform final : public Component {
    DESIGNED(RectTransform, anchor, pivot, position, size, inset)
public:
    // As in data: `position` goes from the point between the anchors to the pivot, `size` is what there is beyond the
    // space between the anchors. `inset` moves the edges inwards besides: left, bottom, right, top.
    Vec2 AnchorMin() const { return Current().anchor.min; }
    Vec2 AnchorMax() const { return Current().anchor.max; }
    Vec2 Pivot() const { return Current().pivot; }
    Vec2 AnchoredPosition() const;
    Vec2 SizeDelta() const { return Current().size; }
    Vec2 OffsetMin() const;  // from the lower anchor to the lower left corner
    Vec2 OffsetMax() const;

    void SetAnchorMin(Vec2 value) { SetAnchors({value, AnchorMax()}); }
    void SetAnchorMax(Vec2 value) { SetAnchors({AnchorMin(), value}); }
    void SetAnchors(const Anchors& value);  // this one and the next keep the anchored position
    void SetPivot(Vec2 value);
    void SetAnchoredPosition(Vec2 value);
    void SetSizeDelta(Vec2 value);
    void SetOffsetMin(Vec2 value);  // the other corner stays
    void SetOffsetMax(Vec2 value);
    void Stretch(Vec4 insets = Vec4(0));  // over all that is above: left, bottom, right, top

    // ---- the result, in its own units, seen from the pivot
    Vec2 Size() const;
    Rect LocalRect() const;
    void SetSize(Vec2 value);                  // whatever the anchors
    std::array<Vec3, 4> WorldCorners() const;  // bottom left, top left, top right, bottom right
    Vec2 ToLocal(Vec3 world) const { return Vec2(Owner().ToLocal(world)); }

    RectTransform* Parent() const;  // the one on the object above, if there is any

    static RectTransform& Of(SceneObject& object);  // added when it has none yet

    double ShownSince() const { return _shownSince; }  // in unscaled time

    void OnMade(const Component* original) override;
    void OnEnable() override;
    void OnParentChange(bool keptWorldPlace) override;

private:
    const RectTransform& Current() const;  // placed, when it can be
    void WorkInInset();
    void Place();
    Vec2 Reference() const;  // the point between the anchors, as seen from the pivot above
    Vec2 WorkOutSize() const;
    void Refresh();  // something above or here has changed
    void RefreshBelow();

    Anchors anchor;
    Vec2 pivot{0.5f, 0.5f};
    Vec2 position{0, 0};  // until it is placed; then the object's own place says it
    Vec2 size{100, 100};
    Vec4 inset{0, 0, 0, 0};  // likewise

    bool _isPlaced = false;
    Vec2 _reference{0, 0}, _size{0, 0};  // as worked out last
    double _shownSince = 0;
};

}  // namespace engine
