// A car in the street that comes by again and again, and is heard while the camera is near.
#pragma once

#include "engine/audio/audio_source.h"
#include "game/names.h"

namespace game {

class LoopingCar : public Component {
    DESIGNED(LoopingCar, _loopEndZ, _zSpeed, _zLoopLength)
public:
    void OnStart() override { _audio = GetComponent<AudioSource>(); }
    void OnFrame() override;

private:
    float _loopEndZ = -2;  // where it jumps back by the length of its way
    float _zSpeed = -10;
    float _zLoopLength = 7;
    Ref<AudioSource> _audio;
};

}  // namespace game
