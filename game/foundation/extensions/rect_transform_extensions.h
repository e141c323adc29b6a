// Sizes, margins and screen places of rectangles on a canvas.
//
// Setting a width or height sets what there is beyond the anchors; reading one gives what it really is. Only where the
// anchors of that side are one point are the two the same.
#pragma once

#include "engine/ui/canvas.h"

namespace game {

// The first three tie both anchors of the axis to one point; Stretch spreads them from 0 to 1, so
// that the width follows the parent's.
enum class RectTransformHorizontalAnchor { Left, Middle, Right, Stretch };
enum class RectTransformVerticalAnchor { Top, Middle, Bottom, Stretch };

namespace RectTransformExtensions {

using engine::Rect;
using engine::RectTransform;
using engine::Vec2;
using engine::Vec4;
using engine::ui::Canvas;

// ---- size and place

inline void SetLocalWidth(RectTransform& rectTransform, float width) {
    // In a parent 800 wide with anchors at 0 and 1, a width of 100 makes the rectangle 900 wide.
    // The height beyond the anchors goes back in unchanged.
    rectTransform.SetSizeDelta({width, rectTransform.SizeDelta().y});
}
inline void SetLocalHeight(RectTransform& rectTransform, float height) {
    rectTransform.SetSizeDelta({rectTransform.SizeDelta().x, height});
}
inline void SetLocalDimensions(RectTransform& rectTransform, Vec2 dimensions) {
    rectTransform.SetSizeDelta(dimensions);
}
// After SetLocalDimensions this gives other numbers wherever the anchors are spread.
inline Vec2 GetLocalDimensions(const RectTransform& rectTransform) {
    return rectTransform.Size();
}
inline float GetLocalWidth(const RectTransform& rectTransform) {
    return rectTransform.Size().x;
}
inline float GetLocalHeight(const RectTransform& rectTransform) {
    return rectTransform.Size().y;
}
inline Vec2 GetLocalPosition(const RectTransform& rectTransform) {  // the lower left corner, as if it were not turned
    // The local position is that of the pivot. At (10, 20) with a size of (200, 100) and the pivot
    // in the middle, the corner is at (-90, -30).
    return Vec2(rectTransform.Owner().LocalPosition()) - rectTransform.Size() * rectTransform.Pivot();
}

// Counts from the anchors to the pivot, whereas GetLocalPosition gives the corner in the parent's
// space.
inline Vec2 GetLocalOffset(const RectTransform& rectTransform) {
    return rectTransform.AnchoredPosition();
}
inline float GetLocalOffsetX(const RectTransform& rectTransform) {
    return rectTransform.AnchoredPosition().x;
}
inline float GetLocalOffsetY(const RectTransform& rectTransform) {
    return rectTransform.AnchoredPosition().y;
}
inline void SetLocalOffset(RectTransform& rectTransform, Vec2 offset) {
    rectTransform.SetAnchoredPosition(offset);
}
inline void SetLocalOffsetX(RectTransform& rectTransform, float offset) {
    // The offset is set as a whole pair, so the other axis is read and written back.
    rectTransform.SetAnchoredPosition({offset, rectTransform.AnchoredPosition().y});
}
inline void SetLocalOffsetY(RectTransform& rectTransform, float offset) {
    rectTransform.SetAnchoredPosition({rectTransform.AnchoredPosition().x, offset});
}

// ---- anchors. To read them as ranges: game/maths/rect_transform_extensions_ranges.h

void SetHorizontalAnchor(RectTransform& rectTransform, RectTransformHorizontalAnchor anchorMode);
void SetVerticalAnchor(RectTransform& rectTransform, RectTransformVerticalAnchor anchorMode);
// Fractions of the parent, 0 at its left edge and 1 at its right: 0.25 and 0.75 tie the sides to
// its middle half.
void SetHorizontalAnchor(RectTransform& rectTransform, float min, float max);
void SetVerticalAnchor(RectTransform& rectTransform, float min, float max);
// Each of the two calls keeps the other axis, so their order does not matter.
inline void SetAnchors(RectTransform& rectTransform, RectTransformHorizontalAnchor horizontalAnchor,
                       RectTransformVerticalAnchor verticalAnchor) {
    SetHorizontalAnchor(rectTransform, horizontalAnchor);
    SetVerticalAnchor(rectTransform, verticalAnchor);
}
inline bool IsStretchedHorizontally(const RectTransform& rectTransform) {
    // Any spread counts, not just 0 to 1: anchors at 0.2 and 0.8 are stretched. The comparison is
    // exact.
    return rectTransform.AnchorMin().x != rectTransform.AnchorMax().x;
}
inline bool IsStretchedVertically(const RectTransform& rectTransform) {
    return rectTransform.AnchorMin().y != rectTransform.AnchorMax().y;
}

// ---- margins: how far the edges lie within the anchors

inline float GetLeftMargin(const RectTransform& rectTransform) {
    return rectTransform.OffsetMin().x;
}
inline float GetRightMargin(const RectTransform& rectTransform) {
    // The upper right offset points outwards, so an edge 20 inside its anchor has -20 there and a
    // margin of 20. A negative margin means that the edge lies beyond the anchor.
    return -rectTransform.OffsetMax().x;
}
inline float GetTopMargin(const RectTransform& rectTransform) {
    return -rectTransform.OffsetMax().y;
}
inline float GetBottomMargin(const RectTransform& rectTransform) {
    return rectTransform.OffsetMin().y;
}
inline Vec4 GetMargins(const RectTransform& rectTransform) {  // left, right, top, bottom
    return {GetLeftMargin(rectTransform), GetRightMargin(rectTransform), GetTopMargin(rectTransform),
            GetBottomMargin(rectTransform)};
}
inline void SetLeftMargin(RectTransform& rectTransform, float margin) {
    // The lower left offset holds the bottom margin as well, which must go back in as it was.
    rectTransform.SetOffsetMin({margin, rectTransform.OffsetMin().y});
}
inline void SetRightMargin(RectTransform& rectTransform, float margin) {
    rectTransform.SetOffsetMax({-margin, rectTransform.OffsetMax().y});
}
inline void SetTopMargin(RectTransform& rectTransform, float margin) {
    rectTransform.SetOffsetMax({rectTransform.OffsetMax().x, -margin});
}
inline void SetBottomMargin(RectTransform& rectTransform, float margin) {
    rectTransform.SetOffsetMin({rectTransform.OffsetMin().x, margin});
}
inline void SetMargins(RectTransform& rectTransform, float left, float right, float top, float bottom) {
    // Left 10, right 20, top 30 and bottom 40 become a lower left offset of (10, 40) and an upper
    // right one of (-20, -30).
    rectTransform.SetOffsetMin({left, bottom});
    rectTransform.SetOffsetMax({-right, -top});
}
// Takes the order of GetMargins, so what that returned can be handed back.
inline void SetMargins(RectTransform& rectTransform, Vec4 margins) {
    SetMargins(rectTransform, margins.x, margins.y, margins.z, margins.w);
}

// ---- on the screen, in pixels from the lower left

Rect GetScreenSpaceRect(const RectTransform& rectTransform, const Canvas& canvas);
// For more than one of these values call GetScreenSpaceRect once: each getter here works the
// corners out anew.
inline Vec2 GetScreenSpacePosition(const RectTransform& rectTransform, const Canvas& canvas) {
    const Rect rect = GetScreenSpaceRect(rectTransform, canvas);
    return {rect.x, rect.y};
}
inline Vec2 GetScreenSpaceDimensions(const RectTransform& rectTransform, const Canvas& canvas) {
    const Rect rect = GetScreenSpaceRect(rectTransform, canvas);
    return {rect.width, rect.height};
}
inline float GetScreenSpaceWidth(const RectTransform& rectTransform, const Canvas& canvas) {
    return GetScreenSpaceRect(rectTransform, canvas).width;
}
inline float GetScreenSpaceHeight(const RectTransform& rectTransform, const Canvas& canvas) {
    return GetScreenSpaceRect(rectTransform, canvas).height;
}
// Tests the upright rectangle between two opposite corners, not the outline of a turned one.
inline bool ContainsScreenSpacePoint(const RectTransform& rectTransform, const Canvas& canvas, Vec2 point) {
    return GetScreenSpaceRect(rectTransform, canvas).Contains(point);
}
Vec2 GetNormalizedPositionOfScreenSpacePoint(const RectTransform& rectTransform, const Canvas& canvas, Vec2 point);

// Heights are worked out by the canvas' width too.
void SetScreenSpaceDimensions(RectTransform& rectTransform, const Canvas& canvas, Vec2 dimensions);
void SetScreenSpaceWidth(RectTransform& rectTransform, const Canvas& canvas, float width);
void SetScreenSpaceHeight(RectTransform& rectTransform, const Canvas& canvas, float height);

}  // namespace RectTransformExtensions
}  // namespace game
