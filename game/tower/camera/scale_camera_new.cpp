/*
 * Multiplies the field of view once, at the start; a later change of scaleCamera does nothing
 * here.
 */
#include "game/tower/camera/scale_camera_new.h"

#include "game/save/data_manager.h"

namespace game {

void ScaleCameraNew::OnStart() {
    camera = GetComponent<Camera>();
    constexpr float narrow = 14;  // degrees
    if (camera && camera->fieldOfView < narrow && DataManager::Find())
        camera->fieldOfView *= DataManager::Instance()->scaleCamera;
}

}  // namespace game
