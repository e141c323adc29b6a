// Starts the audio source of its object in the middle.
#pragma once

#include "engine/audio/audio_source.h"
#include "game/names.h"

namespace game {

class PlayFromSeconds : public Component {
    DESIGNED(PlayFromSeconds, _seconds)
public:
    void OnStart() override {
        AudioSource& source = *Ref(GetComponent<AudioSource>());
        source.SetPlayPosition(_seconds);
        source.Play();
    }

private:
    float _seconds = 15;
};

}  // namespace game
