// A sound or a piece of music: a WAV or OGG file, which anybody can swap for a better recording.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/asset.h"

namespace engine {

class Recording;  // engine/audio/mixing/recording.h

class AudioClip final : public Asset {
    DESIGNED(AudioClip)
public:
    AudioClip();                           // of no length
    explicit AudioClip(std::string file);  // opened when somebody asks for its length or plays it
    AudioClip(const std::vector<float>& samples, int channels, int sampleRate);  // made by the program; interleaved
    ~AudioClip() override;

    float Length() const;  // seconds; 0, and one message in the log, for a file that cannot be read

private:
    friend class AudioSystem;
    const std::shared_ptr<Recording>& GetRecording() const;

    std::string _file;
    mutable std::shared_ptr<Recording> _recording;
};

}  // namespace engine
