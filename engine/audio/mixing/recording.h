// What sound files hold, brought to the mixing thread: short ones whole, long ones a little ahead of where they are
// played. Everything that opens, reads or allocates happens on other threads.
#pragma once

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <limits>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace engine {

using Sample = int16_t;
class SoundFile;

class Recording {
public:
    explicit Recording(std::string file);  // reads its header only
    Recording(const std::vector<float>& samples, int channels, int rate);

    int Channels() const { return _channels; }  // 1 or 2
    int Rate() const { return _rate; }
    int64_t Frames() const { return _frames; }  // 0 when the file cannot be played
    double Seconds() const { return static_cast<double>(_frames) / _rate; }
    const std::string& File() const { return _file; }

    bool IsLong() const { return !_file.empty() && Seconds() > 20; }  // too long to stay in memory
    void Read();                                                      // all of it; at most once, from any thread
    const Sample* Samples() const { return _ready.load(std::memory_order_acquire); }  // none until it was read

private:
    std::string _file;
    int _channels = 1;
    int _rate = 44100;
    int64_t _frames = 0;
    std::vector<Sample> _samples;
    std::once_flag _once;
    std::atomic<const Sample*> _ready = nullptr;
};

// One play of a long recording. The frames it passes on are counted from 0 at its start, over all loops.
class SoundStream {
public:
    SoundStream(std::shared_ptr<Recording> recording, int64_t start);
    ~SoundStream();

    void SetLoop(bool loop) { _loop.store(loop, std::memory_order_relaxed); }
    int64_t Start() const { return _start; }
    void Fill();  // reads on until the store is full; by one thread

    // For the mixing thread. A frame is there from being filled until it is let go.
    static constexpr int64_t Capacity = 65536;
    static constexpr int64_t Endless = int64_t{1} << 60;
    int64_t End() const { return _end.load(std::memory_order_acquire); }  // the frame after the last, once it is known
    int64_t Filled() const { return _filled.load(std::memory_order_acquire); }
    const Sample* Frame(int64_t frame) const {
        return &_store[static_cast<size_t>(frame % Capacity * _recording->Channels())];
    }
    void LetGo(int64_t before) { _letGo.store(before, std::memory_order_release); }

private:
    std::shared_ptr<Recording> _recording;
    int64_t _start;
    std::unique_ptr<SoundFile> _file;
    int64_t _lapEnd = 0;  // where the file's end was last reached
    std::vector<Sample> _store;
    std::atomic<bool> _loop = false;
    std::atomic<int64_t> _filled = 0, _letGo = 0, _end = Endless;
};

// Reads for whoever is about to play: on its own thread, or when it is told to.
class Reader {
public:
    explicit Reader(bool hasThread);
    ~Reader();

    void Read(std::shared_ptr<Recording> recording);
    void KeepFilled(std::shared_ptr<SoundStream> stream);  // for as long as somebody else holds it
    void Work();                                           // all that is due now

private:
    void Run();

    std::mutex _mutex;  // never taken by the mixing thread
    std::condition_variable _wake;
    bool _quit = false;
    std::vector<std::shared_ptr<Recording>> _recordings;
    std::vector<std::shared_ptr<SoundStream>> _newStreams;
    std::vector<std::shared_ptr<SoundStream>> _streams;  // touched by Work only
    std::thread _thread;
};

}  // namespace engine
