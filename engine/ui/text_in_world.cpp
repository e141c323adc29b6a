/*
 * Draws a label straight into the world through a painter of its own, which exists only while the
 * component is enabled. Enabling also enters it in the shared list of shown texts, and disabling
 * takes it out. Paint needs that painter and hands it the current place and sorting each time.
 */
#include "engine/ui/text_in_world.h"

#include "engine/ui/painter.h"

namespace engine {

// Defined here, where Painter is complete, as the unique_ptr needs.
TextInWorld::TextInWorld() = default;
TextInWorld::~TextInWorld() = default;

std::vector<TextInWorld*>& TextInWorld::Shown() {
    static std::vector<TextInWorld*> shown;
    return shown;
}

void TextInWorld::OnMade(const Component* original) {
    if (!GetComponent<RectTransform>()) RectTransform::Of(Owner()).SetSizeDelta({0, 0});
    Label::OnMade(original);
}

void TextInWorld::OnEnable() {
    Label::OnEnable();
    _painter = std::make_unique<Painter>();
    FlatLists::Add(_painter->list);
    Shown().push_back(this);
}

void TextInWorld::OnDisable() {
    Label::OnDisable();
    _painter.reset();
    std::erase(Shown(), this);
}

void TextInWorld::Paint() {
    FlatList& list = _painter->list;
    list.isOverlay = false;
    list.isOnTop = isOnTop;
    list.layer = Owner().Layer();
    list.sortingOrder = sortingOrder;
    list.toWorld = Owner().LocalToWorld();
    _painter->Paint(*this);
}

Bounds TextInWorld::WorldBounds() const {
    const Rect rect = WrittenRect();
    const Mat4& place = Owner().LocalToWorld();
    // Starts at a point of the text, since starting at the origin would stretch the bounds to
    // there.
    Bounds bounds{TransformPoint(place, Vec3(rect.Centre(), 0)), Zero};
    for (const Vec2& corner :
         {Vec2(rect.x, rect.y), Vec2(rect.XMax(), rect.y), Vec2(rect.x, rect.YMax()), Vec2(rect.XMax(), rect.YMax())})
        bounds.Encapsulate(TransformPoint(place, Vec3(corner, 0)));
    return bounds;
}

}  // namespace engine
