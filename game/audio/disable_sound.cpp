#include "game/audio/disable_sound.h"

#include "engine/storage/settings.h"

namespace game {

static constexpr float On = 3, Muted = AudioGroup::Silence;  // decibels
static const char* const storedVolume = "Settings_musicVolume";

static void SetVolume(const Ref<AudioGroup>& group, float volume) {
    if (group && group->mixer) group->mixer->SetParameter("MusicVolume", volume);
}

void DisableSound::ApplyStoredVolume(const Ref<AudioGroup>& musicMixer) {
    const float volume = Settings::GetFloat(storedVolume);
    if (volume != 0) SetVolume(musicMixer, volume);  // 0: the button was never pressed
}

void DisableSound::SetMusicVolume() {
    const float volume = Settings::GetFloat(storedVolume);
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
    Settings::SetFloat(storedVolume, volume);
    Settings::Save();
}

void DisableSound::ShowIcon() {
    if (_buttonImage) _buttonImage->SetPicture(_soundOff ? _checkedIcon : _uncheckedIcon);
}

}  // namespace game
