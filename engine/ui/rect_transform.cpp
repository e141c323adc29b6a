/*
 * Places an object by anchors within the rectangle of its parent. Reference gives the point that
 * the anchored position counts from and WorkOutSize the size; both results are remembered, and
 * Refresh compares them with new ones and hands a change of size on to the children. Getters and
 * setters first go through Current, which works in the inset and, except in templates, places the
 * object when that has not happened yet. From then on the object's local position counts, and
 * AnchoredPosition is derived from it.
 */
#include "engine/ui/rect_transform.h"

#include "engine/core/errors.h"
#include "engine/core/time.h"

namespace engine {

void ReadValue(const Data& data, Anchors& value) {
    if (!data.ExpectList()) return;
    // Two numbers are one point for both anchors; four are min, then max.
    if (data.Size() == 2) {
        ReadValue(data, value.min);
        value.max = value.min;
    } else {
        Vec4 both(value.min, value.max);
        ReadValue(data, both);
        value = {{both.x, both.y}, {both.z, both.w}};
    }
}

RectTransform& RectTransform::Of(SceneObject& object) {
    RectTransform* const own = object.GetComponent<RectTransform>();
    return own ? *own : object.AddComponent<RectTransform>();
}

RectTransform* RectTransform::Parent() const {
    const SceneObject* const above = Owner().Parent();
    return above ? above->GetComponent<RectTransform>() : nullptr;
}

// ---- being placed

void RectTransform::WorkInInset() {
    // With a pivot of 0.5, insets of 10 on the left and 30 on the right move the position by 5 -
    // 15 = -10 and take 40 from the width. The inset is then zeroed, so that it is not counted
    // twice.
    position += Vec2(inset.x, inset.y) * (Vec2(1) - pivot) - Vec2(inset.z, inset.w) * pivot;
    size -= Vec2(inset.x + inset.z, inset.y + inset.w);
    inset = Vec4(0);
}

const RectTransform& RectTransform::Current() const {
    RectTransform& self = const_cast<RectTransform&>(*this);
    if (inset != Vec4(0)) self.WorkInInset();
    if (!_isPlaced && !Owner().IsTemplate()) self.Place();
    return *this;
}

void RectTransform::Place() {
    _isPlaced = true;
    WorkInInset();
    // Asking the parent for its size places the parent first, if it was not yet.
    _reference = Reference();
    _size = WorkOutSize();
    Owner().SetLocalPosition(Vec3(position + _reference, Owner().LocalPosition().z));
    RefreshBelow();  // what was there before this got a rectangle
}

void RectTransform::OnMade(const Component* original) {
    if (GetComponent<RectTransform>() != this) throw InvalidOperationError("It has a rectangle already: use Of");
    if (_isPlaced) return;
    if (original) {
        const RectTransform& other = static_cast<const RectTransform&>(*original).Current();
        position = other.AnchoredPosition();
        size = other.size;
        inset = Vec4(0);
    } else if (const Vec2 place(Owner().LocalPosition()); place != Vec2(0)) {
        position = place - Reference();  // the object stood somewhere before it got a rectangle
    }
    Place();
}

void RectTransform::OnEnable() {
    _shownSince = Time::UnscaledNow();
}
void RectTransform::OnParentChange(bool keptWorldPlace) {
    if (!_isPlaced) return;
    // When the world place was kept, the local position stays and only the point it counts from is
    // new. Otherwise Refresh moves the object by the difference, which keeps the anchored
    // position.
    if (keptWorldPlace) _reference = Reference();
    Refresh();
}

// ---- what it hangs on

Vec2 RectTransform::Reference() const {
    const RectTransform* const above = Parent();
    if (!above) return {0, 0};
    // In a parent 200 wide with a pivot of 0.5, anchors from 0 to 1 and an own pivot of 0 give (0
    // - 0.5) * 200 = -100, the parent's left edge.
    const Vec2 between = anchor.min + (anchor.max - anchor.min) * pivot;
    return (between - above->Pivot()) * above->Size();
}

Vec2 RectTransform::WorkOutSize() const {
    const RectTransform* const above = Parent();
    return above ? above->Size() * (anchor.max - anchor.min) + size : size;
}

void RectTransform::Refresh() {
    const Vec2 reference = Reference();
    if (reference != _reference) {
        Owner().SetLocalPosition(Owner().LocalPosition() + Vec3(reference - _reference, 0));
        _reference = reference;
    }
    const Vec2 now = WorkOutSize();
    // Children take only the size and pivot from here, so an unchanged size ends the walk.
    // SetPivot calls RefreshBelow itself for that reason.
    if (now == _size) return;
    _size = now;
    RefreshBelow();
}

void RectTransform::RefreshBelow() {
    for (const SceneObject* const child : Owner().Children())
        if (RectTransform* const rect = child->GetComponent<RectTransform>())
            if (rect->_isPlaced) rect->Refresh();
}

// ---- views

Vec2 RectTransform::AnchoredPosition() const {
    const RectTransform& self = Current();
    return _isPlaced ? Vec2(Owner().LocalPosition()) - self._reference : self.position;
}

Vec2 RectTransform::Size() const {
    const RectTransform& self = Current();
    return _isPlaced ? self._size : WorkOutSize();
}

Rect RectTransform::LocalRect() const {
    const Vec2 whole = Size(), low = -pivot * whole;
    return {low.x, low.y, whole.x, whole.y};
}

Vec2 RectTransform::OffsetMin() const {
    return AnchoredPosition() - size * pivot;
}
Vec2 RectTransform::OffsetMax() const {
    return AnchoredPosition() + size * (Vec2(1) - pivot);
}

std::array<Vec3, 4> RectTransform::WorldCorners() const {
    const Rect rect = LocalRect();
    const Mat4& place = Owner().LocalToWorld();
    const auto corner = [&](float x, float y) { return TransformPoint(place, Vec3(x, y, 0)); };
    return {corner(rect.x, rect.y), corner(rect.x, rect.YMax()), corner(rect.XMax(), rect.YMax()),
            corner(rect.XMax(), rect.y)};
}

void RectTransform::SetAnchors(const Anchors& value) {
    Current();
    anchor = value;
    if (_isPlaced) Refresh();
}

void RectTransform::SetPivot(Vec2 value) {
    Current();
    if (value == pivot) return;
    pivot = value;
    if (!_isPlaced) return;
    Refresh();
    RefreshBelow();  // what is below is seen from the pivot
}

void RectTransform::SetAnchoredPosition(Vec2 value) {
    Current();
    if (_isPlaced)
        Owner().SetLocalPosition(Vec3(value + _reference, Owner().LocalPosition().z));
    else
        position = value;
}

void RectTransform::SetSizeDelta(Vec2 value) {
    Current();
    size = value;
    if (_isPlaced) Refresh();
}

void RectTransform::SetOffsetMin(Vec2 value) {
    // The opposite corner stays where it is. A left edge moved by 20 takes 20 from the width, and
    // with a pivot of 0.5 the position moves by 10, since the size alone would shrink towards the
    // pivot.
    const Vec2 change = value - OffsetMin(), before = AnchoredPosition();
    SetSizeDelta(size - change);
    SetAnchoredPosition(before + change * (Vec2(1) - pivot));
}

void RectTransform::SetOffsetMax(Vec2 value) {
    const Vec2 change = value - OffsetMax(), before = AnchoredPosition();
    SetSizeDelta(size + change);
    SetAnchoredPosition(before + change * pivot);
}

void RectTransform::Stretch(Vec4 insets) {
    SetAnchors({{0, 0}, {1, 1}});
    SetOffsetMin({insets.x, insets.y});
    SetOffsetMax({-insets.z, -insets.w});
}

void RectTransform::SetSize(Vec2 value) {
    // Size() - size is the share that comes from the anchors: where that is 200, a wanted 180
    // becomes a delta of -20.
    SetSizeDelta(value - (Size() - size));
}

}  // namespace engine
