// The size of a canvas, and the ways between its units, the world's and the screen's pixels.
#pragma once

#include "engine/ui/canvas.h"
#include "engine/window/screen.h"

namespace game::CanvasExtensions {

using engine::Rect;
using engine::Vec2;
using engine::Vec3;
using engine::ui::Canvas;

inline Vec2 GetDimensions(const Canvas& canvas) {  // in the world
    return canvas.GetRect().Size() * Vec2(canvas.Owner().LossyScale());
}
inline float GetWidth(const Canvas& canvas) {
    return GetDimensions(canvas).x;
}
inline float GetHeight(const Canvas& canvas) {
    return GetDimensions(canvas).y;
}
inline Rect GetCanvasRect(const Canvas& canvas) {  // around the place of its object
    const Vec2 size = GetDimensions(canvas), centre(canvas.Owner().LocalPosition());
    return {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
}

// Pixels are counted by the canvas' width.
inline float PixelsToCanvasUnits(const Canvas& canvas, float pixels) {
    return canvas.GetRect().Size().x / static_cast<float>(engine::Screen::Size().x) * pixels;
}
inline float CanvasUnitsToPixels(const Canvas& canvas, float canvasUnits) {
    return canvasUnits / PixelsToCanvasUnits(canvas, 1);
}
inline float PixelsToWorldUnits(const Canvas& canvas, float pixels) {
    return PixelsToCanvasUnits(canvas, pixels) * canvas.Owner().LossyScale().x;
}
inline float WorldUnitsToPixels(const Canvas& canvas, float worldUnits) {
    return worldUnits / PixelsToWorldUnits(canvas, 1);
}
inline float CanvasUnitsToWorldUnits(const Canvas& canvas, float canvasUnits) {
    return canvasUnits * canvas.Owner().LocalScale().x;
}
inline float WorldUnitsToCanvasUnits(const Canvas& canvas, float worldUnits) {
    return worldUnits / canvas.Owner().LocalScale().x;
}

Vec3 ScreenSpaceToWorldSpace(const Canvas& canvas, Vec2 screenPosition);
Vec2 WorldSpaceToScreenSpace(const Canvas& canvas, Vec3 worldPosition);

}  // namespace game::CanvasExtensions
