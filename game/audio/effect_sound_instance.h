// Plays one clip through an audio source on its own object.
#pragma once

#include "engine/audio/audio_source.h"
#include "game/audio/sound_instance.h"
#include "game/maths/float_range.h"

namespace game {

class EffectSoundInstance : public SoundInstance {
public:
    const Ref<AudioClip>& Clip() const { return _audioSource->clip; }
    EffectSoundInstance& SetClip(const Ref<AudioClip>& clip);
    bool IsLooping() const { return _audioSource->loop; }
    EffectSoundInstance& SetLooping(bool looping);
    FloatRange RolloffDistance() const { return {_audioSource->minDistance, _audioSource->maxDistance}; }
    EffectSoundInstance& SetRolloffDistance(float minDistance, float maxDistance);
    float BaseVolume() const { return _baseVolume; }
    EffectSoundInstance& SetBaseVolume(float volume);  // 0 to 1
    float BasePitch() const { return _basePitch; }
    EffectSoundInstance& SetBasePitch(float pitch);

    // All in seconds of real play time: the clip's seconds divided by the pitch. Positions are set in the clip's own
    // seconds, unless adjusted by the pitch.
    float Time() const;
    EffectSoundInstance& SetTime(float time, bool adjustByPitch = true);
    float Length() const;
    EffectSoundInstance& SetLength(float length);  // by the base pitch
    float NormalizedTime() const;
    EffectSoundInstance& SetNormalizedTime(float time, bool adjustByPitch = true);
    float TimeRemaining() const { return Length() - Time(); }
    EffectSoundInstance& SetTimeRemaining(float time, bool adjustByPitch = true);

    engine::AudioSource& AudioSource() const { return *_audioSource; }
    virtual float GetCurrentPitch() const;
    virtual float GetCurrentVolume() const;  // linear; the source gets its logarithmic mapping

    void Pause() override;
    void Resume() override;
    void Rewind() override;
    SoundInstance& SetMixerGroup(const Ref<AudioGroup>& mixerGroup) override;
    SoundInstance& SetVolumeMultiplier(float multiplier) override;
    SoundInstance& SetPitchMultiplier(float multiplier) override;
    void AddFilter(SoundBankFilter& filter) override;
    void RemoveFilters() override;
    std::string GetStatusString() const override;
    void UpdateSound(float deltaTime) override;

protected:
    void Reset() override;
    float SecondsToPlay() const override;

private:
    float SourcePitch() const;
    float ClipLength() const;  // in the clip's own seconds; 0 without a clip
    void ApplyPitch();
    void ApplyVolume();

    Ref<engine::AudioSource> _audioSource;
    float _baseVolume = 0.5f;
    float _basePitch = 1;
    bool _hasStartedPlaying = false;  // since the last fetch, pause or rewind
};

}  // namespace game
