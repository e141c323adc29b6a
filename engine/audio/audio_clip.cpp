/*
 * Gives a clip its recording, from samples at once or from a file at the first request, and keeps
 * that one for all later requests.
 */
#include "engine/audio/audio_clip.h"

#include "engine/audio/mixing/recording.h"

namespace engine {

AudioClip::AudioClip() = default;
AudioClip::AudioClip(std::string file) : _file(std::move(file)) {}
AudioClip::AudioClip(const std::vector<float>& samples, int channels, int sampleRate)
    : _recording(std::make_shared<Recording>(samples, channels, sampleRate)) {}
AudioClip::~AudioClip() = default;

float AudioClip::Length() const {
    return static_cast<float>(GetRecording()->Seconds());
}

const std::shared_ptr<Recording>& AudioClip::GetRecording() const {
    // A clip with neither file nor samples gets an empty recording, so callers needn't check for
    // null.
    if (!_recording)
        _recording = _file.empty() ? std::make_shared<Recording>(std::vector<float>(), 1, 48000)
                                   : std::make_shared<Recording>(_file);
    return _recording;
}

}  // namespace engine
