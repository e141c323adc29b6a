// The sound of a place: beds that loop all the time, and single sounds that chance scatters around.
#pragma once

#include "game/audio/clip_or_bank.h"
#include "game/audio/sound_bank.h"
#include "game/maths/float_range.h"

namespace game {

class AmbienceSoundInstance;

class AmbienceSoundBank : public SoundBank {
    DESIGNED(AmbienceSoundBank, _outputMixer, _loops, _effects)
public:
    struct LoopData {
        DESIGNED(LoopData, Sound, RolloffDistance, VolumeVariationRange, VaritaionFrequency)
        ClipOrBank Sound{/*isBank*/ false};
        FloatRange RolloffDistance{1, 10};            // for a clip; banks have their own
        FloatRange VolumeVariationRange{0.5f, 0.5f};  // its volume drifts in here...
        float VaritaionFrequency = 0.1f;              // ...so fast
    };
    enum class SpatialMode { XZHemisphere, XZCircle, XYCircle, Sphere };
    struct EffectData {
        DESIGNED(EffectData, Sound, SpawnMode, SpawnDistance, Cooldown)
        ClipOrBank Sound{/*isBank*/ true};
        SpatialMode SpawnMode = SpatialMode::XZHemisphere;
        FloatRange SpawnDistance{5, 10};  // how far away at most; for a clip also its rolloff distances
        FloatRange Cooldown{1, 5};        // seconds from one to the next, drawn anew each time
    };

    void ApplyDefaultValues() override;
    bool IsPlayable() const;
    AmbienceSoundInstance* Fetch(ISoundPool& soundPool);  // none when no entry has a sound

private:
    Ref<AudioGroup> _outputMixer;  // none: each sound keeps its own
    std::vector<LoopData> _loops;
    std::vector<EffectData> _effects;
};
ENUM_NAMES(AmbienceSoundBank::SpatialMode, XZHemisphere, XZCircle, XYCircle, Sphere)

}  // namespace game
