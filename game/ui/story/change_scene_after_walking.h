// Opens the next scene once somebody has walked far enough to the right.
#pragma once

#include "game/foundation/scene_reference.h"
#include "game/names.h"

namespace game {

class ChangeSceneAfterWalking : public Component {
    DESIGNED(ChangeSceneAfterWalking, _trackingTransform, _triggerX, _nextScene, _targetPosition)
public:
    void OnFrame() override {
        if (_hasTriggered || !_trackingTransform || _trackingTransform->Position().x <= _triggerX) return;
        _hasTriggered = true;
        _nextScene.Load();
    }

private:
    Ref<SceneObject> _trackingTransform;
    float _triggerX = 12;
    SceneReference _nextScene;
    bool _hasTriggered = false;
    Vec3 _targetPosition = Zero;
};

}  // namespace game
