/*
 * Ties the sides of a rectangle to its parent and converts between canvas units and screen pixels.
 * Named anchors become a pair of fractions for the overload that takes numbers, which changes one
 * axis and keeps the other. Reading from the screen goes through GetScreenSpaceRect; writing turns
 * pixels into canvas units and then sets the size beyond the anchors.
 */
#include "game/foundation/extensions/rect_transform_extensions.h"

#include "game/foundation/extensions/canvas_extensions.h"
#include "game/foundation/extensions/misc_extensions_values.h"

namespace game::RectTransformExtensions {

void SetHorizontalAnchor(RectTransform& rectTransform, float min, float max) {
    // Both corners are handed over together, with the vertical anchors read back in as they were.
    rectTransform.SetAnchors({{min, rectTransform.AnchorMin().y}, {max, rectTransform.AnchorMax().y}});
}
void SetVerticalAnchor(RectTransform& rectTransform, float min, float max) {
    rectTransform.SetAnchors({{rectTransform.AnchorMin().x, min}, {rectTransform.AnchorMax().x, max}});
}

void SetHorizontalAnchor(RectTransform& rectTransform, RectTransformHorizontalAnchor anchorMode) {
    switch (anchorMode) {
        case RectTransformHorizontalAnchor::Left:
            return SetHorizontalAnchor(rectTransform, 0, 0);
        case RectTransformHorizontalAnchor::Middle:
            return SetHorizontalAnchor(rectTransform, 0.5f, 0.5f);
        case RectTransformHorizontalAnchor::Right:
            return SetHorizontalAnchor(rectTransform, 1, 1);
        case RectTransformHorizontalAnchor::Stretch:
            return SetHorizontalAnchor(rectTransform, 0, 1);
    }
}
void SetVerticalAnchor(RectTransform& rectTransform, RectTransformVerticalAnchor anchorMode) {
    switch (anchorMode) {
        case RectTransformVerticalAnchor::Top:
            // Heights count upwards, so the top is 1 and the bottom 0.
            return SetVerticalAnchor(rectTransform, 1, 1);
        case RectTransformVerticalAnchor::Middle:
            return SetVerticalAnchor(rectTransform, 0.5f, 0.5f);
        case RectTransformVerticalAnchor::Bottom:
            return SetVerticalAnchor(rectTransform, 0, 0);
        case RectTransformVerticalAnchor::Stretch:
            return SetVerticalAnchor(rectTransform, 0, 1);
    }
}

Rect GetScreenSpaceRect(const RectTransform& rectTransform, const Canvas& canvas) {
    const auto corners = rectTransform.WorldCorners();
    const Vec2 lowerLeft = CanvasExtensions::WorldSpaceToScreenSpace(canvas, corners[0]);
    // Corners 0 and 2 are opposite ones, so two conversions are enough. Seen at (100, 50) and
    // (300, 150) they give a size of 200 by 100; the absolute value keeps the size from going
    // negative.
    const Vec2 size = glm::abs(CanvasExtensions::WorldSpaceToScreenSpace(canvas, corners[2]) - lowerLeft);
    return {lowerLeft.x, lowerLeft.y, size.x, size.y};
}

Vec2 GetNormalizedPositionOfScreenSpacePoint(const RectTransform& rectTransform, const Canvas& canvas, Vec2 point) {
    // Not held to 0 to 1: a point left of the rectangle gives a negative x.
    return MiscExtensions::GetNormalizedPosition(GetScreenSpaceRect(rectTransform, canvas), point);
}

void SetScreenSpaceDimensions(RectTransform& rectTransform, const Canvas& canvas, Vec2 dimensions) {
    // One pixel in canvas units is the factor for both axes.
    rectTransform.SetSizeDelta(dimensions * CanvasExtensions::PixelsToCanvasUnits(canvas, 1));
}
void SetScreenSpaceWidth(RectTransform& rectTransform, const Canvas& canvas, float width) {
    SetLocalWidth(rectTransform, CanvasExtensions::PixelsToCanvasUnits(canvas, width));
}
void SetScreenSpaceHeight(RectTransform& rectTransform, const Canvas& canvas, float height) {
    SetLocalHeight(rectTransform, CanvasExtensions::PixelsToCanvasUnits(canvas, height));
}

}  // namespace game::RectTransformExtensions
