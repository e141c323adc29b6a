/*
 * Picks the clip a bank plays next and sets up a sound instance with it. Prepare asks GetNextClip,
 * which draws through ChooseClip until a set entry turns up, then falls back on a direct search.
 * The shuffle bag and the running index belong to the bank, so all who play it advance the same
 * order; OnLoad starts both afresh.
 */
#include "game/audio/single_sound_bank.h"

#include "game/audio/default_sound_bank_values.h"
#include "game/audio/effect_sound_instance.h"
#include "game/maths/math_utils.h"
#include "game/maths/random/random_utils.h"

namespace game {

void SingleSoundBank::OnLoad() {
    SoundBank::OnLoad();
    _shuffleBag.reset();
    ResetClipIndex();
}

void SingleSoundBank::SetClips(std::vector<Ref<AudioClip>> audioClips) {
    _audioClips = std::move(audioClips);
}

Ref<AudioClip> SingleSoundBank::GetNextClip() {
    const auto isSet = [](const Ref<AudioClip>& clip) { return static_cast<bool>(clip); };
    // From here on at least one entry is set, so the fallback below can dereference what it finds.
    if (std::none_of(_audioClips.begin(), _audioClips.end(), isSet)) return nullptr;
    // Unset entries are drawn again. Some draws never give another one, like the end of a clamped sequence.
    for (size_t tries = 2 * _audioClips.size(); tries > 0; --tries)
        if (const Ref<AudioClip> clip = ChooseClip(_audioClips)) return clip;
    // Reached when every draw gave an unset entry. With the clips {A, unset} in a clamped sequence
    // the first call returns A; the second draws entry 1 four times, then gets A here as the last
    // set one.
    switch (_clipSelection) {
        case ClipSelectionMode::Random: {
            std::vector<Ref<AudioClip>> set;
            std::copy_if(_audioClips.begin(), _audioClips.end(), std::back_inserter(set), isSet);
            return RandomUtils::Choose(set);
        }
        case ClipSelectionMode::Shuffle:
        case ClipSelectionMode::ClampedSequence:
        case ClipSelectionMode::LoopingSequence:
            return *std::find_if(_audioClips.rbegin(), _audioClips.rend(), isSet);
    }
    return nullptr;
}

Ref<AudioClip> SingleSoundBank::ChooseClip(const std::vector<Ref<AudioClip>>& clips) {
    if (clips.empty()) return nullptr;
    const int count = static_cast<int>(clips.size());
    switch (_clipSelection) {
        case ClipSelectionMode::Random:
            return RandomUtils::Choose(clips);
        case ClipSelectionMode::Shuffle:
            if (!_shuffleBag) _shuffleBag.emplace(clips);
            return _shuffleBag->GetNext();
        case ClipSelectionMode::ClampedSequence:
            // The index itself runs on past the end, only its use is clamped: three clips give 0,
            // 1, 2, 2, 2.
            return clips[static_cast<size_t>(std::min(_clipIndex++, count - 1))];
        case ClipSelectionMode::LoopingSequence:
            return clips[static_cast<size_t>(MathUtils::WrapIndex(_clipIndex++, count))];
    }
    return nullptr;
}

void SingleSoundBank::Prepare(EffectSoundInstance& sound) {
    sound.SetClip(GetNextClip());
    sound.SetRolloffDistance(_rolloffDistance.Min(), _rolloffDistance.Max());
    sound.SetMixerGroup(_outputMixer);
}

void SingleSoundBank::Apply(const EffectSoundBankData& values) {
    _volumeRange = values.VolumeRange;
    _pitchRange = values.PitchRange;
    _rolloffDistance = values.RolloffDistance;
    _cooldown = values.Cooldown;
    _outputMixer = values.OutputMixer;
    _clipSelection = values.ClipSelection;
}

}  // namespace game
