/*
 * Decodes sound files with libsndfile into 16-bit samples, either whole, by Recording::Read, or
 * piece by piece into a ring, by SoundStream::Fill. Reader gathers the requests for both under its
 * mutex, and Work carries them out with the mutex released. The mixing thread takes part in no
 * lock: samples are written first and then published by a release store to _ready or _filled, and
 * it hands room in the ring back through _letGo.
 */
#include "engine/audio/mixing/recording.h"

#include <sndfile.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>

#include "engine/core/log.h"

namespace engine {

class SoundFile {
public:
    explicit SoundFile(const std::string& name) : _file(sf_open(name.c_str(), SFM_READ, &_info)) {}
    ~SoundFile() {
        if (_file) sf_close(_file);
    }
    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    // Empty means playable. After a failed open there is no handle to ask, so the library is asked
    // for its last error with a null one.
    std::string Fault() const {
        if (!_file) return sf_strerror(nullptr);
        return _info.channels > 2 ? "more than two channels" : "";
    }
    const SF_INFO& Info() const { return _info; }
    void Seek(int64_t frame) { sf_seek(_file, frame, SEEK_SET); }

    // Up to `count` frames; fewer only where the file ends or is damaged.
    int64_t Read(int64_t count, Sample* to) {
        std::array<float, 4096> buffer;
        int64_t done = 0;
        while (_file && done < count) {
            // The buffer counts floats, not frames: 4096 of them are 2048 stereo frames. The test
            // of _file comes first, as a file that did not open may have 0 channels to divide by.
            const int64_t part = std::min<int64_t>(count - done, static_cast<int64_t>(buffer.size()) / _info.channels);
            const int64_t got = sf_readf_float(_file, buffer.data(), part);
            if (got <= 0) break;
            to = std::transform(buffer.data(), buffer.data() + got * _info.channels, to, ToSample);
            done += got;
        }
        return done;
    }

    // The library's own conversion wraps round where a file is louder than full.
    static Sample ToSample(float value) {
        return static_cast<Sample>(std::lrint(std::clamp(value, -1.0f, 1.0f) * 32767));
    }

private:
    // Must stay declared before _file: members are initialised in this order, and sf_open, called
    // for _file, needs a zeroed SF_INFO to fill in.
    SF_INFO _info{};
    SNDFILE* _file;
};

Recording::Recording(std::string file) : _file(std::move(file)) {
    const SoundFile opened(_file);
    if (const std::string fault = opened.Fault(); !fault.empty()) {
        Log::Error("No sound from " + _file + ": " + fault);
        // _frames stays 0, which is how the others know that there is nothing to play.
        return;
    }
    _channels = opened.Info().channels;
    _rate = opened.Info().samplerate;
    _frames = opened.Info().frames;
}

Recording::Recording(const std::vector<float>& samples, int channels, int rate)
    : _channels(channels), _rate(rate), _frames(static_cast<int64_t>(samples.size()) / channels) {
    _samples.resize(samples.size());
    std::transform(samples.begin(), samples.end(), _samples.begin(), SoundFile::ToSample);
    _ready = _samples.data();
}

void Recording::Read() {
    std::call_once(_once, [this] {
        if (_ready || _frames == 0) return;
        // Zeroed here, so whatever the file fails to deliver is silence.
        _samples.resize(static_cast<size_t>(_frames * _channels));
        SoundFile file(_file);
        // The file is opened a second time and may have changed since its header was read; more
        // channels than then would be written past the end of _samples.
        if (file.Info().channels == _channels) file.Read(_frames, _samples.data());
        _ready.store(_samples.data(), std::memory_order_release);
    });
}

SoundStream::SoundStream(std::shared_ptr<Recording> recording, int64_t start)
    : _recording(std::move(recording)), _start(start) {}
// Defined here because the unique_ptr needs the complete SoundFile to delete it.
SoundStream::~SoundStream() = default;

// Positions count frames over all laps and are taken modulo Capacity only to find their place in
// the ring, so filled - letGo is what is still in use.
void SoundStream::Fill() {
    const int channels = _recording->Channels();
    if (_store.empty()) {
        _store.resize(static_cast<size_t>(Capacity * channels));
        _file = std::make_unique<SoundFile>(_recording->File());
        _file->Seek(_start);
    }
    const int64_t letGo = _letGo.load(std::memory_order_acquire);
    int64_t filled = _filled.load(std::memory_order_relaxed);
    while (filled < letGo + Capacity) {
        // A lap's end that was already read but not yet let go becomes the end of the sound once
        // looping is off, even if frames of the next lap lie behind it. If it has been let go, the
        // sound plays on to the next end.
        const bool isLastLap = !_loop.load(std::memory_order_relaxed) && _lapEnd > letGo;
        _end.store(isLastLap ? _lapEnd : Endless, std::memory_order_release);
        if (isLastLap) return;

        // In small parts: the first of them lets the sound begin.
        const int64_t room = std::min({letGo + Capacity - filled, Capacity - filled % Capacity, int64_t{4096}});
        const int64_t read = _file->Read(room, &_store[static_cast<size_t>(filled % Capacity * channels)]);
        filled += read;
        _filled.store(filled, std::memory_order_release);
        if (read == room) continue;
        // Not one frame since the last end, though the file was wound back: without this test the
        // loop would go round for ever.
        if (filled == _lapEnd) {  // nothing comes from this file any more
            _end.store(filled, std::memory_order_release);
            return;
        }
        _lapEnd = filled;
        _file->Seek(0);
    }
}

Reader::Reader(bool hasThread) {
    if (hasThread) _thread = std::thread([this] { Run(); });
}

Reader::~Reader() {
    if (!_thread.joinable()) return;
    {
        // Set under the mutex, or the thread could miss it between testing isDue and falling
        // asleep.
        const std::lock_guard lock(_mutex);
        _quit = true;
    }
    _wake.notify_one();
    _thread.join();
}

void Reader::Read(std::shared_ptr<Recording> recording) {
    {
        const std::lock_guard lock(_mutex);
        _recordings.push_back(std::move(recording));
    }
    _wake.notify_one();
}

void Reader::KeepFilled(std::shared_ptr<SoundStream> stream) {
    {
        const std::lock_guard lock(_mutex);
        _newStreams.push_back(std::move(stream));
    }
    _wake.notify_one();
}

// Takes the requests under the lock and reads after it, so that nobody who asks has to wait for
// the disk.
void Reader::Work() {
    std::vector<std::shared_ptr<Recording>> recordings;
    {
        const std::lock_guard lock(_mutex);
        recordings.swap(_recordings);
        _streams.insert(_streams.end(), _newStreams.begin(), _newStreams.end());
        _newStreams.clear();
    }
    for (const auto& recording : recordings) recording->Read();
    // A count of 1 means that only this list still holds the stream.
    std::erase_if(_streams, [](const auto& stream) { return stream.use_count() == 1; });
    for (const auto& stream : _streams) stream->Fill();
}

void Reader::Run() {
    for (;;) {
        Work();
        std::unique_lock lock(_mutex);
        const auto isDue = [this] { return _quit || !_recordings.empty() || !_newStreams.empty(); };
        // The mixing thread wakes nobody when it lets frames go, so streams are topped up every 50
        // ms; a full ring lasts about 1.5 seconds at 44100 frames a second.
        if (_streams.empty())
            _wake.wait(lock, isDue);
        else
            _wake.wait_for(lock, std::chrono::milliseconds(50), isDue);
        if (_quit) return;
    }
}

}  // namespace engine
