/*
 * Measures once a frame which part of the fight's plane, at z 0, the main camera shows, and brings
 * places into that picture or onto that plane.
 */
#include "game/tower/camera/camera_manager.h"

namespace game {

void CameraManager::OnAfterFrame() {
    if (!_mainCamera) return;
    const float distance = -_mainCamera->Owner().Position().z;
    const Vec2Int screen = _mainCamera->PixelSize();
    const Vec3 low = _mainCamera->ScreenToWorld({0, 0, distance});
    const Vec3 high = _mainCamera->ScreenToWorld({screen.x, screen.y, distance});
    _minX = low.x;
    _minY = low.y;
    _maxX = high.x;
    _maxY = high.y;
}

Vec3 CameraManager::MoveIntoPicture(Vec3 worldPosition, float halfWidth) const {
    // Nearer to the eye than the fight's plane there is less to see.
    const float share = _mainCamera ? 1 - worldPosition.z / _mainCamera->Owner().Position().z : 1;
    const float middle = (_minX + _maxX) / 2;
    // The picture narrows towards the eye: halfway there share is 0.5 and half the width is left.
    // Something too wide for it lands in the middle.
    const float reach = std::max(0.0f, (_maxX - _minX) / 2 * share - halfWidth);
    worldPosition.x = Clamp(worldPosition.x, middle - reach, middle + reach);
    return worldPosition;
}

Vec3 CameraManager::InFrontOf(Vec3 worldPosition) const {
    if (!_mainCamera) return worldPosition;
    const Vec3 eye = _mainCamera->Owner().Position();
    // Stretches the ray from the eye until z is 0: with the eye at -18 and the place at -9, by 2.
    return eye + (worldPosition - eye) * (eye.z / (eye.z - worldPosition.z));
}

}  // namespace game
