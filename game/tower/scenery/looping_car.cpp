/*
 * Moves the car along local z, sends it back at the loop's end, and fades its sound by the
 * camera's place.
 */
#include "game/tower/scenery/looping_car.h"

#include "engine/core/time.h"
#include "game/maths/math_utils.h"
#include "game/tower/camera/camera_manager.h"

namespace game {

void LoopingCar::OnFrame() {
    Vec3 place = Owner().LocalPosition();
    place.z += _zSpeed * Time::Delta();
    // Adding the length keeps the overshoot: -2.1 becomes 4.9 with the defaults.
    if (_zSpeed < 0 && place.z < _loopEndZ) place.z += _zLoopLength;
    if (_zSpeed > 0 && place.z > _loopEndZ) place.z -= _zLoopLength;
    Owner().SetLocalPosition(place);
    if (!_audio) return;
    const CameraManager* const cameras = CameraManager::Find();
    const Camera* const camera = cameras ? cameras->MainCamera().Get() : nullptr;
    // Only a camera more than 10 further along x counts as far; without a camera the sound fades
    // in.
    const bool isFar = camera && camera->Owner().Position().x > Owner().Position().x + 10;
    _audio->volume = MathUtils::MoveTowards(_audio->volume, isFar ? 0 : 0.11f, (isFar ? 0.02f : 0.07f) * Time::Delta());
}

}  // namespace game
