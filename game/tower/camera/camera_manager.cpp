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

}  // namespace game
