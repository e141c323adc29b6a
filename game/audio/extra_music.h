// A music of its own on the object's audio source; while time stands almost still, its menu version goes on instead.
#pragma once

#include "engine/audio/audio_source.h"
#include "game/names.h"

namespace game {

class ExtraMusic : public Component {
    DESIGNED(ExtraMusic, _musicClip, _musicMenuClip)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    void SwitchTo(const Ref<AudioClip>& clip);

    Ref<AudioClip> _musicClip, _musicMenuClip;
    bool _currentlyPlayingNormalMusic = true;
    Ref<AudioSource> _audioSource;
};

}  // namespace game
