/*
 * Opens SDL's default output for stereo floats at MixRate, and has SDL's audio thread call
 * Mixer::Render whenever it needs samples. The mixer must therefore outlive this object. Check,
 * called regularly, notices a lost device and tries for another.
 */
#include "engine/audio/mixing/loudspeakers.h"

#include <SDL2/SDL.h>

#include "engine/audio/mixing/mixer.h"
#include "engine/core/log.h"

namespace engine {

Loudspeakers::Loudspeakers(Mixer& mixer) : _mixer(mixer) {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
        Open();
    else
        Log::Warning(std::string("No sound: ") + SDL_GetError());
}

Loudspeakers::~Loudspeakers() {
    if (_device) SDL_CloseAudioDevice(_device);
    if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Loudspeakers::Open() {
    SDL_AudioSpec wanted{};
    wanted.freq = MixRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 512;
    wanted.userdata = &_mixer;
    wanted.callback = [](void* mixer, Uint8* to, int bytes) {
        static_cast<Mixer*>(mixer)->Render(reinterpret_cast<float*>(to), bytes / static_cast<int>(2 * sizeof(float)));
    };
    // No change of format is allowed, so SDL converts where the device differs, and the callback
    // can rely on 8 bytes per stereo sample.
    _device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (_device) return Pause(false);
    constexpr uint64_t untilNextTry = 2000;  // each may take longer than a frame
    // Warns at the first failure only: after it _nextTry is no longer 0, until Check loses a
    // device.
    if (_nextTry == 0) Log::Warning(std::string("No sound: ") + SDL_GetError());
    _nextTry = SDL_GetTicks64() + untilNextTry;
}

void Loudspeakers::Pause(bool paused) {
    SDL_PauseAudioDevice(_device, paused ? 1 : 0);
}

void Loudspeakers::Check() {
    if (_device) {
        // A paused device has a status of its own, so a pause isn't taken for a loss.
        if (SDL_GetAudioDeviceStatus(_device) != SDL_AUDIO_STOPPED) return;
        SDL_CloseAudioDevice(_device);
        _nextTry = 0;
    }
    // Only when there is one: each vain try would cost time and write to the terminal.
    if (SDL_GetTicks64() >= _nextTry && SDL_GetNumAudioDevices(0) > 0) Open();
}

}  // namespace engine
