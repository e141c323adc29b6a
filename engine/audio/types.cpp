/*
 * Enters the audio classes, the mixer's parts and the filters among them, in the Types it is
 * handed, and makes .ogg and .wav files load as AudioClip assets.
 */
#include "engine/assets/assets.h"
#include "engine/audio/audio.h"
#include "engine/audio/audio_filters.h"
#include "engine/audio/audio_listener.h"
#include "engine/audio/audio_source.h"

namespace engine {

void ListAudioTypes(Types& types) {
    types.Add<AudioClip>();
    Assets::AddFileKind<AudioClip>({".ogg", ".wav"});
    types.Add<AudioGroup>();
    types.Add<AudioListener>();
    types.Add<AudioMixer>();
    types.Add<AudioSource>();
    types.Add<ChorusFilter>();
    types.Add<DistortionFilter>();
    types.Add<EchoFilter>();
    types.Add<HighPassFilter>();
    types.Add<LowPassFilter>();
    types.Add<ReverbFilter>();
}

}  // namespace engine
