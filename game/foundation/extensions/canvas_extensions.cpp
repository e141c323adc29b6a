/*
 * Converts positions between the screen and the world through the camera that belongs to the
 * outermost canvas. Without a camera, both directions hand the coordinates through.
 */
#include "game/foundation/extensions/canvas_extensions.h"

#include "engine/core/errors.h"
#include "game/foundation/scene_utils.h"

namespace game::CanvasExtensions {

// None for an overlay, whose world is the screen. A canvas within another one is on the same sheet.
static engine::Ref<engine::Camera> CameraOf(const Canvas& sheet) {
    switch (sheet.mode) {
        case Canvas::Mode::Overlay:
            return nullptr;
        case Canvas::Mode::Camera:
            return *engine::Ref<engine::Camera>(sheet.GetCamera());
        case Canvas::Mode::World:
            return *SceneUtils::MainCamera();
    }
    // Reached only by a mode outside the cases above, as each of them returns.
    throw engine::NotImplementedError("");
}

Vec3 ScreenSpaceToWorldSpace(const Canvas& canvas, Vec2 screenPosition) {
    const Canvas& sheet = canvas.Outermost();
    const engine::Ref<engine::Camera> camera = CameraOf(sheet);
    if (!camera) return Vec3(screenPosition, 0);
    // The depth given to the camera: a sheet in camera mode lies planeDistance away from it, while
    // world mode passes 0.
    const float distance = sheet.mode == Canvas::Mode::Camera ? sheet.planeDistance : 0;
    return camera->ScreenToWorld(Vec3(screenPosition, distance));
}

Vec2 WorldSpaceToScreenSpace(const Canvas& canvas, Vec3 worldPosition) {
    const engine::Ref<engine::Camera> camera = CameraOf(canvas.Outermost());
    return Vec2(camera ? camera->WorldToScreen(worldPosition) : worldPosition);
}

}  // namespace game::CanvasExtensions
