// A bank that plays one of its clips at a time.
#pragma once

#include "engine/audio/audio_clip.h"
#include "game/audio/sound_bank.h"
#include "game/maths/float_range.h"
#include "game/maths/random/shuffle_bag.h"

namespace game {

struct EffectSoundBankData;

class SingleSoundBank : public SoundBank {
    DESIGNED(SingleSoundBank, _volumeRange, _pitchRange, _rolloffDistance, _cooldown, _outputMixer, _clipSelection,
             _audioClips, audioText)
public:
    enum class ClipSelectionMode {
        Random,
        Shuffle,          // each clip once before any comes again
        ClampedSequence,  // in order, then the last one for ever
        LoopingSequence,
    };

    void OnLoad() override;

    float Cooldown() const { return _cooldown; }
    virtual Ref<AudioClip> GetNextClip();                                         // none when no clip is set
    virtual Ref<AudioClip> ChooseClip(const std::vector<Ref<AudioClip>>& clips);  // one draw; may be an unset entry
    void ResetClipIndex() { _clipIndex = 0; }
    void SetClips(std::vector<Ref<AudioClip>> audioClips);  // the shuffle bag keeps the old ones
    const std::vector<Ref<AudioClip>>& AudioClips() const { return _audioClips; }

    std::vector<std::string> audioText;  // what is said in each clip; for designers only

protected:
    void Prepare(EffectSoundInstance& sound);  // clip, distances and mixer group
    void Apply(const EffectSoundBankData& values);

    FloatRange _volumeRange{0.5f, 0.5f};
    FloatRange _pitchRange{1, 1};
    FloatRange _rolloffDistance{1, 100};  // full volume up to the first, silent from the second on
    float _cooldown = 0;                  // seconds of real time, for all who play this bank together
    Ref<AudioGroup> _outputMixer;
    ClipSelectionMode _clipSelection = ClipSelectionMode::Random;
    std::vector<Ref<AudioClip>> _audioClips;

private:
    std::optional<ShuffleBag<Ref<AudioClip>>> _shuffleBag;  // made with the first shuffled draw
    int _clipIndex = 0;                                     // of the two sequences
};
ENUM_NAMES(SingleSoundBank::ClipSelectionMode, Random, Shuffle, ClampedSequence, LoopingSequence)

}  // namespace game
