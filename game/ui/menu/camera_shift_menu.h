// Slides a camera into the next room once somebody has gone past a line, and takes a sound away behind him.
#pragma once

#include "engine/audio/audio_source.h"
#include "game/names.h"

namespace game {

class CameraShiftMenu : public Component {
    DESIGNED(CameraShiftMenu, _trackingTransform, _triggerX, _shiftX, _fadeOutX, _audio)
public:
    void OnFrame() override;

private:
    Ref<SceneObject> _trackingTransform;
    float _triggerX = 6, _shiftX = 12, _fadeOutX = 16;
    bool _hasTriggered = false;
    Vec3 _targetPosition{0, 0, 0};
    bool _hasFaded = false;
    Ref<AudioSource> _audio;
};

}  // namespace game
