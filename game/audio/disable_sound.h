// The mute button of the music. It works on the mixer, so it also mutes what the settings screen knows nothing of.
#pragma once

#include "engine/audio/audio_mixer.h"
#include "engine/ui/image.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class DisableSound : public SingletonBehaviour<DisableSound> {
    DESIGNED(DisableSound, _checkedIcon, _uncheckedIcon, _buttonImage, _musicMixer)
    OPERATIONS(DisableSound, ToggleSound)
public:
    void ToggleSound();
    void SetMusicVolume();  // to what was chosen before, in this run of the game or an earlier one

    // The same for the mixer alone: a muted player shall hear no music before the first mute button is there.
    static void ApplyStoredVolume(const Ref<AudioGroup>& musicMixer);

    // For the settings, which know nothing of the button: who turns the music on there wants to hear it.
    static void Unmute(AudioMixer& mixer);

    void OnStart() override { SetMusicVolume(); }

private:
    void ShowIcon();

    bool _soundOff = false;  // the music is muted
    Ref<Picture> _checkedIcon, _uncheckedIcon;
    Ref<ui::Image> _buttonImage;
    Ref<AudioGroup> _musicMixer;
};

}  // namespace game
