// More of RectTransformExtensions: between which anchors a rectangle is held.
#pragma once

#include "engine/ui/rect_transform.h"
#include "game/maths/float_range.h"

namespace game::RectTransformExtensions {

inline FloatRange GetHorizontalAnchor(const engine::RectTransform& rectTransform) {
    return {rectTransform.AnchorMin().x, rectTransform.AnchorMax().x};
}
inline FloatRange GetVerticalAnchor(const engine::RectTransform& rectTransform) {
    return {rectTransform.AnchorMin().y, rectTransform.AnchorMax().y};
}

}  // namespace game::RectTransformExtensions
