// What colours the sounds of a bank. A bank has one filter of every kind, which serves all its sounds at once; only the
// enabled ones take part. In code, a filter made with values is enabled, one made without is not.
#pragma once

#include "engine/audio/audio_filters.h"
#include "engine/core/curve.h"
#include "game/names.h"

namespace game {

class EffectSoundInstance;

class SoundBankFilter {
    DESIGNED(SoundBankFilter, _isEnabled)
public:
    virtual ~SoundBankFilter() = default;
    bool IsEnabled() const { return _isEnabled; }

    virtual void OnAdded(EffectSoundInstance& /*sound*/) {}
    virtual void OnRemoved(EffectSoundInstance& /*sound*/) {}
    virtual void Update(float /*deltaTime*/) {}  // by every sound that has the filter, before its pitch and volume
    virtual void Reset() {}                      // to the values of a new one; it stays enabled or not

    // Both times in seconds of real play time.
    virtual float GetVolumeMultiplier(float /*time*/, float /*clipLength*/) const { return 1; }
    virtual float GetPitchMultiplier(float /*time*/, float /*clipLength*/) const { return 1; }

protected:
    explicit SoundBankFilter(bool isEnabled = false) : _isEnabled(isEnabled) {}

private:
    bool _isEnabled;
};

// ---- Six switch on a filter of the engine on the sound's object. They read like it: see audio_filters.h for the
// values.

template <class Filter>
class ComponentSoundBankFilter : public SoundBankFilter {
public:
    void OnAdded(EffectSoundInstance& sound) override;
    void OnRemoved(EffectSoundInstance& sound) override;
    void Update(float deltaTime) override;

protected:
    using SoundBankFilter::SoundBankFilter;
    virtual void WriteTo(Filter& component) const = 0;

private:
    void DropLost();

    std::vector<Ref<Filter>> _filterComponents;  // of all sounds that have this filter now
};

class DistortionSoundBankFilter : public ComponentSoundBankFilter<DistortionFilter> {
    DESIGNED(DistortionSoundBankFilter, distortionLevel)
public:
    DistortionSoundBankFilter() = default;
    explicit DistortionSoundBankFilter(float distortionLevel);
    void Reset() override;

    float distortionLevel = 0.5f;

protected:
    void WriteTo(DistortionFilter& component) const override;
};

class LowPassSoundBankFilter : public ComponentSoundBankFilter<LowPassFilter> {
    DESIGNED(LowPassSoundBankFilter, cutoffFrequency, lowpassResonanceQ)
public:
    LowPassSoundBankFilter() = default;
    LowPassSoundBankFilter(int cutoffFrequency, float lowpassResonanceQ);
    void Reset() override;

    int cutoffFrequency = 5000;
    float lowpassResonanceQ = 1;

protected:
    void WriteTo(LowPassFilter& component) const override;
};

class HighPassSoundBankFilter : public ComponentSoundBankFilter<HighPassFilter> {
    DESIGNED(HighPassSoundBankFilter, cutoffFrequency, highpassResonanceQ)
public:
    HighPassSoundBankFilter() = default;
    HighPassSoundBankFilter(int cutoffFrequency, float highpassResonanceQ);
    void Reset() override;

    int cutoffFrequency = 5000;
    float highpassResonanceQ = 1;

protected:
    void WriteTo(HighPassFilter& component) const override;
};

class ChorusSoundBankFilter : public ComponentSoundBankFilter<ChorusFilter> {
    DESIGNED(ChorusSoundBankFilter, dryMix, wetMix1, wetMix2, wetMix3, delay, rate, depth)
public:
    ChorusSoundBankFilter() = default;
    ChorusSoundBankFilter(float dryMix, float wetMix1, float wetMix2, float wetMix3, float delay, float rate,
                          float depth);
    void Reset() override;

    float dryMix = 0.5f, wetMix1 = 0.5f, wetMix2 = 0.5f, wetMix3 = 0.5f;
    float delay = 40;
    float rate = 0.8f;
    float depth = 0.03f;

protected:
    void WriteTo(ChorusFilter& component) const override;
};

class EchoSoundBankFilter : public ComponentSoundBankFilter<EchoFilter> {
    DESIGNED(EchoSoundBankFilter, delay, decayRatio, wetMix, dryMix)
public:
    EchoSoundBankFilter() = default;
    EchoSoundBankFilter(int delay, float decayRatio, float wetMix, float dryMix);
    void Reset() override;

    int delay = 500;
    float decayRatio = 0.5f;
    float wetMix = 1, dryMix = 1;

protected:
    void WriteTo(EchoFilter& component) const override;
};

class ReverbSoundBankFilter : public ComponentSoundBankFilter<ReverbFilter> {
    DESIGNED(ReverbSoundBankFilter, reverbPreset, dryLevel, room, roomHF, roomLF, decayTime, decayHFRatio,
             reflectionsLevel, reflectionsDelay, reverbLevel, reverbDelay, HFReference, LFReference, diffusion, density)
public:
    ReverbSoundBankFilter() = default;
    explicit ReverbSoundBankFilter(ReverbPreset preset);
    ReverbSoundBankFilter(int dryLevel, int room, int roomHF, int roomLF, float decayTime, float decayHFRatio,
                          int reflectionsLevel, float reflectionsDelay, int reverbLevel, float reverbDelay,
                          int HFReference, int LFReference, float diffusion, float density);
    void Reset() override;

    ReverbPreset reverbPreset = ReverbPreset::User;  // with any other one the values below don't count
    int dryLevel = 0, room = 0, roomHF = 0, roomLF = 0;
    float decayTime = 1, decayHFRatio = 0.5f;
    int reflectionsLevel = -10000;
    float reflectionsDelay = 0;
    int reverbLevel = 0;
    float reverbDelay = 0.04f;
    int HFReference = 5000, LFReference = 250;
    float diffusion = 100, density = 100;

protected:
    void WriteTo(ReverbFilter& component) const override;
};

// ---- Four shape the sound over its play time. On a looping sound they begin anew with every pass.

class StartFadeSoundBankFilter : public SoundBankFilter {
    DESIGNED(StartFadeSoundBankFilter, duration, delay, startVolume, endVolume, fadeCurve)
public:
    StartFadeSoundBankFilter() = default;
    StartFadeSoundBankFilter(float duration, float delay, float startVolume, float endVolume);
    void Reset() override;
    float GetVolumeMultiplier(float time, float clipLength) const override;

    float duration = 1;
    float delay = 0;  // after the sound's start
    float startVolume = 0, endVolume = 1;
    Curve fadeCurve;
};

class EndFadeSoundBankFilter : public SoundBankFilter {
    DESIGNED(EndFadeSoundBankFilter, duration, endDelay, startVolume, endVolume, fadeCurve)
public:
    EndFadeSoundBankFilter() = default;
    EndFadeSoundBankFilter(float duration, float endDelay, float startVolume, float endVolume);
    EndFadeSoundBankFilter(Curve fadeCurve, float duration, float endDelay, float startVolume, float endVolume);
    void Reset() override;
    float GetVolumeMultiplier(float time, float clipLength) const override;

    float duration = 1;
    float endDelay = 0;  // from the fade's end to the sound's
    float startVolume = 1, endVolume = 0;
    Curve fadeCurve;
};

class VolumeCurveSoundBankFilter : public SoundBankFilter {
    DESIGNED(VolumeCurveSoundBankFilter, volumeCurve)
public:
    VolumeCurveSoundBankFilter() = default;
    explicit VolumeCurveSoundBankFilter(Curve volumeCurve);
    void Reset() override;
    float GetVolumeMultiplier(float time, float clipLength) const override;

    Curve volumeCurve;  // over the clip's length from 0 to 1
};

class PitchCurveSoundBankFilter : public SoundBankFilter {
    DESIGNED(PitchCurveSoundBankFilter, pitchCurve)
public:
    PitchCurveSoundBankFilter() = default;
    explicit PitchCurveSoundBankFilter(Curve pitchCurve);
    void Reset() override;
    float GetPitchMultiplier(float time, float clipLength) const override;

    Curve pitchCurve = Curve::Constant(1);
};

}  // namespace game
