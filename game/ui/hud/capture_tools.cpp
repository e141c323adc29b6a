/*
 * On F12 in debug builds, swaps the effects camera's layers between those it had at the start and
 * a mask without layers 0 and 2.
 */
#include "game/ui/hud/capture_tools.h"

#include "engine/input/input.h"
#include "game/foundation/runtime.h"
#include "game/tower/camera/camera_manager.h"

namespace game {

static Camera* EffectsCamera() {
    const CameraManager* const cameras = CameraManager::Find();
    return cameras ? cameras->EffectsCamera().Get() : nullptr;
}

void GIFControls::OnStart() {
    // Read before anything is hidden, because the second press puts this mask back.
    if (const Camera* const camera = EffectsCamera()) _cullingMaskDefault = camera->layers;
    _cullingMaskNoUI = _cullingMaskNoUI & ~(LayerMask::Of(0) | LayerMask::Of(2));
}

void GIFControls::OnFrame() {
    if (!Runtime::IsDebug() || !Input::WasPressed(Key::F12)) return;
    _hideUI = !_hideUI;
    if (Camera* const camera = EffectsCamera()) camera->layers = _hideUI ? _cullingMaskNoUI : _cullingMaskDefault;
}

}  // namespace game
