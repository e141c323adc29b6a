// Slides a camera aside once somebody has walked past a line, and lets a sound fade when he has gone on.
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
    float _triggerX = 6;
    float _shiftX = 12;    // how far the camera goes
    float _fadeOutX = 16;  // only after that
    bool _hasTriggered = false;
    float _targetX = 0;
    bool _hasFaded = false;
    Ref<AudioSource> _audio;
};

}  // namespace game
