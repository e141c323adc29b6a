// Layers that play together; a parameter from 0 to 1 says how loud each is.
#pragma once

#include "game/audio/clip_or_bank.h"
#include "game/audio/sound_bank.h"
#include "game/maths/float_range.h"

namespace game {

class BlendSoundInstance;

class BlendSoundBank : public SoundBank {
    DESIGNED(BlendSoundBank, _outputMixer, _layers)
public:
    struct LayerData {
        DESIGNED(LayerData, Sound, BlendCurve, RolloffDistance, Loop)
        ClipOrBank Sound{/*isBank*/ true};
        Curve BlendCurve;                   // volume by blend parameter
        FloatRange RolloffDistance{1, 10};  // for a clip
        bool Loop = false;                  // never asked: all layers loop
    };

    void ApplyDefaultValues() override;
    bool IsPlayable() const;
    BlendSoundInstance* Fetch(ISoundPool& soundPool);

private:
    Ref<AudioGroup> _outputMixer;
    std::vector<LayerData> _layers;
};

}  // namespace game
