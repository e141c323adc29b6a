// The base of every sound bank: designer data that says what a sound is made of. All who play a bank share its state.
#pragma once

#include "engine/core/asset.h"
#include "game/audio/sound_bank_filters.h"
#include "game/audio/sound_placement.h"

namespace game {

class SoundBank : public Asset {
    DESIGNED(SoundBank, _distortionFilter, _lowPassFilter, _highPassFilter, _chorusFilter, _echoFilter, _reverbFilter,
             _startFadeFilter, _endFadeFilter, _volumeCurveFilter, _pitchCurveFilter)
public:
    void OnLoad() override;
    virtual void ApplyDefaultValues() {}  // those of DefaultSoundBankValues; for authoring

    void AddFilters(SoundInstance& sound);
    void OnPlayed(SoundInstance& sound);
    template <class T>
    SoundHandle<T> Start(T& fetched, const SoundPlacement& placement) {
        fetched.Play(placement.mode, placement.followTransform, placement.position);
        OnPlayed(fetched);
        return fetched;
    }
    const SoundHandle<SoundInstance>& LastPlayedSound() const { return _lastPlayedSound; }
    double LastPlayedTime() const { return _lastPlayedTime; }
    double TimeSinceLastPlayed() const { return GetCurrentTime() - _lastPlayedTime; }  // Infinity before the first play
    static double GetCurrentTime();  // real time; the same throughout a frame, or a physics step

protected:
    SoundBank() = default;

private:
    DistortionSoundBankFilter _distortionFilter;
    LowPassSoundBankFilter _lowPassFilter;
    HighPassSoundBankFilter _highPassFilter;
    ChorusSoundBankFilter _chorusFilter;
    EchoSoundBankFilter _echoFilter;
    ReverbSoundBankFilter _reverbFilter;
    StartFadeSoundBankFilter _startFadeFilter;
    EndFadeSoundBankFilter _endFadeFilter;
    VolumeCurveSoundBankFilter _volumeCurveFilter;
    PitchCurveSoundBankFilter _pitchCurveFilter;

    SoundHandle<SoundInstance> _lastPlayedSound;
    double _lastPlayedTime = -static_cast<double>(Infinity);
};

}  // namespace game
