/*
 * Remembers which sound a bank played last and when, and hands the bank's filters to a sound.
 * Start calls OnPlayed right after Play; OnLoad clears both, so a freshly loaded bank counts as
 * never played.
 */
#include "game/audio/sound_bank.h"

#include "engine/core/time.h"

namespace game {

void SoundBank::OnLoad() {
    _lastPlayedSound = nullptr;
    _lastPlayedTime = -static_cast<double>(Infinity);
}

void SoundBank::AddFilters(SoundInstance& sound) {
    sound.AddFilter(_distortionFilter);
    sound.AddFilter(_lowPassFilter);
    sound.AddFilter(_highPassFilter);
    sound.AddFilter(_chorusFilter);
    sound.AddFilter(_echoFilter);
    sound.AddFilter(_reverbFilter);
    sound.AddFilter(_startFadeFilter);
    sound.AddFilter(_endFadeFilter);
    sound.AddFilter(_volumeCurveFilter);
    sound.AddFilter(_pitchCurveFilter);
}

void SoundBank::OnPlayed(SoundInstance& sound) {
    // Stored as a handle, which turns empty once the instance's use changes.
    _lastPlayedSound = sound;
    _lastPlayedTime = GetCurrentTime();
}

double SoundBank::GetCurrentTime() {
    return Time::UnscaledStepNow();
}

}  // namespace game
