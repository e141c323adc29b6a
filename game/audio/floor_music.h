// What a kind of floor says about its music. Its description has these fields.
#pragma once

#include "engine/audio/audio_clip.h"
#include "game/names.h"

namespace game {

struct FloorMusic {
    DESIGNED(FloorMusic, musicClip, musicMenuClip, musicStingClip, musicTransitionduration)
    Ref<AudioClip> musicClip;              // none: what played before goes on
    Ref<AudioClip> musicMenuClip;          // the same music, calmer, while time stands almost still
    Ref<AudioClip> musicStingClip;         // played once with the change
    float musicTransitionduration = 0.8f;  // seconds from one music to the other
};

}  // namespace game
