// What the main camera sees of the plane that the fight is on. Many things only happen on the screen.
#pragma once

#include "engine/render/camera.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class CameraManager : public SingletonBehaviour<CameraManager> {
    DESIGNED(CameraManager, _mainCamera, _effectsCamera)
public:
    static constexpr int CallOrder = 110;  // after the shake

    // A buffer widens the view on both sides, or narrows it below 0.
    bool IsOnScreen(Vec3 worldPosition, float xBuffer, float yBuffer) const {
        return _minX < worldPosition.x + xBuffer && _maxX > worldPosition.x - xBuffer &&
               _minY < worldPosition.y + yBuffer && worldPosition.y - yBuffer < _maxY;
    }
    // Beside that place, so that something of this width is all in the picture.
    Vec3 MoveIntoPicture(Vec3 worldPosition, float halfWidth) const;
    // Where on the plane of the fight somebody is who is seen right in front of that place.
    Vec3 InFrontOf(Vec3 worldPosition) const;
    float MinY() const { return _minY; }
    float MaxY() const { return _maxY; }
    float HalfHeight() const { return (_maxY - _minY) / 2; }
    const Ref<Camera>& MainCamera() const { return _mainCamera; }
    const Ref<Camera>& EffectsCamera() const { return _effectsCamera; }

    void OnAfterFrame() override;

private:
    Ref<Camera> _mainCamera, _effectsCamera;
    float _minX = -100, _maxX = 100, _minY = -100, _maxY = 200;  // until it has looked
};

}  // namespace game
