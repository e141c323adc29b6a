// Keeps the time of all that plays, and once a frame turns what the sources want into orders for the mixer. Private to
// engine/audio.
#pragma once

#include <vector>

#include "engine/audio/audio.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/mixing/loudspeakers.h"
#include "engine/audio/mixing/mixer.h"

namespace engine {

class AudioSystem final : public System {
public:
    explicit AudioSystem(AudioOutput output);
    ~AudioSystem() override;

    static void Add(AudioSource& source);    // it plays
    static void LetGo(AudioSource& source);  // it stopped, or can't be heard

    void ReadDevices() override;  // before anybody asks what still plays
    void Sound() override;
    void Pause(bool paused) override;

private:
    // What a voice of the mixer uses, kept until that has ended.
    struct Voice {
        AudioSource* source = nullptr;  // none: it plays to its end, or fades out, by itself
        std::shared_ptr<Recording> recording;
        std::shared_ptr<SoundStream> stream;
        std::array<std::unique_ptr<Delays>, 2> delays;
    };
    struct Audible {
        AudioSource* source;
        float left, right, rank;
    };

    void MoveOn(AudioSource& source, bool hasNews);
    void FreeEndedVoices();
    void Hear(AudioSource& source);
    void Begin(AudioSource& source);
    void Order(const Audible& sound);
    void OrderGroups();

    AudioOutput _output;
    std::vector<Ref<AudioSource>> _playing;
    std::vector<Audible> _audible;
    std::array<Voice, VoiceCount> _voices;
    std::vector<std::unique_ptr<Delays>> _idleDelays;
    uint32_t _lastId = 0;
    MixOrders _orders;
    std::unique_ptr<Mixer> _mixer;  // none when nobody listens
    Reader _reader;
    std::unique_ptr<Loudspeakers> _loudspeakers;  // last, so that they stop first
};

}  // namespace engine
