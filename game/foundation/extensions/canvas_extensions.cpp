#include "game/foundation/extensions/canvas_extensions.h"

#include "engine/core/errors.h"
#include "game/foundation/scene_utils.h"

namespace game::CanvasExtensions {

// None for an overlay, whose world is the screen.
static engine::Ref<engine::Camera> CameraOf(const Canvas& canvas) {
    switch (canvas.mode) {
        case Canvas::Mode::Overlay:
            return nullptr;
        case Canvas::Mode::Camera:
            return *engine::Ref<engine::Camera>(canvas.GetCamera());
        case Canvas::Mode::World:
            return *SceneUtils::MainCamera();
    }
    throw engine::NotImplementedError("");
}

Vec3 ScreenSpaceToWorldSpace(const Canvas& canvas, Vec2 screenPosition) {
    const engine::Ref<engine::Camera> camera = CameraOf(canvas);
    if (!camera) return Vec3(screenPosition, 0);
    const float distance = canvas.mode == Canvas::Mode::Camera ? canvas.planeDistance : 0;
    return camera->ScreenToWorld(Vec3(screenPosition, distance));
}

Vec2 WorldSpaceToScreenSpace(const Canvas& canvas, Vec3 worldPosition) {
    const engine::Ref<engine::Camera> camera = CameraOf(canvas);
    return Vec2(camera ? camera->WorldToScreen(worldPosition) : worldPosition);
}

}  // namespace game::CanvasExtensions
