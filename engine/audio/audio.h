// Sound as a turn in every frame. See "Sound" in docs/engine.md.
#pragma once

#include <memory>
#include <vector>

#include "engine/core/designed.h"
#include "engine/core/system.h"

namespace engine {

void ListAudioTypes(Types& types);

struct AudioOutput {
    bool device = true;  // the loudspeakers, when there are any; without, sounds still run out on time
    std::vector<float>* memory = nullptr;  // in their place: every frame adds its sound, 48000 stereo pairs a second
};
std::unique_ptr<System> MakeAudio(AudioOutput output = {});

}  // namespace engine
