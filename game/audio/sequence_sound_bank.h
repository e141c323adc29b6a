// Sounds that play one after another.
#pragma once

#include "game/audio/clip_or_bank.h"
#include "game/audio/sound_bank.h"
#include "game/maths/float_range.h"

namespace game {

class SequenceSoundInstance;

class SequenceSoundBank : public SoundBank {
    DESIGNED(SequenceSoundBank, _outputMixer, _sections)
public:
    struct SectionData {
        DESIGNED(SectionData, Sound, RolloffDistance, Loop, Repititions, Delay)
        ClipOrBank Sound{/*isBank*/ true};
        FloatRange RolloffDistance{1, 10};  // for a clip
        bool Loop = false;                  // until somebody asks for the next section
        int Repititions = 1;
        float Delay = 0;  // seconds; negative: begins so long before the last section ends

        int EffectiveRepititions() const { return Loop ? 1 : Repititions; }
    };

    void ApplyDefaultValues() override;
    bool IsPlayable() const;
    SequenceSoundInstance* Fetch(ISoundPool& soundPool);

private:
    Ref<AudioGroup> _outputMixer;
    std::vector<SectionData> _sections;
};

}  // namespace game
