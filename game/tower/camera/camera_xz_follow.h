// Shifts a camera sideways while something has gone past a line, into a room beside the first.
#pragma once

#include "game/names.h"

namespace game {

class CameraXZFollow : public Component {
    DESIGNED(CameraXZFollow, _trackingTransform, _triggerMaxX, _shiftX)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    Ref<SceneObject> _trackingTransform;
    float _triggerMaxX = 6, _shiftX = 12;
    Vec3 _targetPosition{0, 0, 0}, _originPosition{0, 0, 0};
};

}  // namespace game
