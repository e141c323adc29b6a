// Ends a scene after a while: its sounds sink and fade.
#pragma once

#include "engine/audio/audio_source.h"
#include "game/names.h"

namespace game {

class SkipSceneAfterTime : public Component {
    DESIGNED(SkipSceneAfterTime, delay, _audioSources)
public:
    float delay = 10;

    void OnFrame() override;

private:
    bool _hasSkipped = false;
    std::vector<Ref<AudioSource>> _audioSources;
};

}  // namespace game
