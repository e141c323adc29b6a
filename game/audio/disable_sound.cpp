/*
 * Switches the music between two mixer levels and remembers the choice in the settings.
 * ToggleSound stores the level, and the other public methods read it back. A stored 0 means that
 * nothing was chosen yet, so On must not become 0.
 */
#include "game/audio/disable_sound.h"

#include "engine/storage/settings.h"
#include "game/save/saved_keys.h"

namespace game {

static constexpr float On = 3, Muted = AudioGroup::Silence;  // decibels

static void SetVolume(const Ref<AudioGroup>& group, float volume) {
    if (group && group->mixer) group->mixer->SetParameter("MusicVolume", volume);
}

void DisableSound::ApplyStoredVolume(const Ref<AudioGroup>& musicMixer) {
    const float volume = Settings::GetFloat(SavedKeys::musicVolume);
    if (volume != 0) SetVolume(musicMixer, volume);  // 0: the button was never pressed
}

void DisableSound::Unmute(AudioMixer& mixer) {
    // Only a stored mute is lifted; with anything else, mixer and settings stay untouched.
    if (Settings::GetFloat(SavedKeys::musicVolume) != Muted) return;
    mixer.SetParameter("MusicVolume", On);
    Settings::SetFloat(SavedKeys::musicVolume, On);
    Settings::SaveMeanwhile();
}

void DisableSound::SetMusicVolume() {
    const float volume = Settings::GetFloat(SavedKeys::musicVolume);
    if (volume == 0) return;
    ApplyStoredVolume(_musicMixer);
    _soundOff = volume == Muted;
    ShowIcon();
}

void DisableSound::ToggleSound() {
    _soundOff = !_soundOff;
    ShowIcon();
    const float volume = _soundOff ? Muted : On;
    SetVolume(_musicMixer, volume);
    // Stored even when there is no mixer to set, so the choice is not lost.
    Settings::SetFloat(SavedKeys::musicVolume, volume);
    Settings::SaveMeanwhile();
}

void DisableSound::ShowIcon() {
    if (_buttonImage) _buttonImage->SetPicture(_soundOff ? _checkedIcon : _uncheckedIcon);
}

}  // namespace game
