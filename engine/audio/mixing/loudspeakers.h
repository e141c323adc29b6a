// The sound device: asks the mixer for more whenever it needs some, on a thread of its own.
#pragma once

#include <cstdint>

namespace engine {

class Mixer;

class Loudspeakers {
public:
    explicit Loudspeakers(Mixer& mixer);
    ~Loudspeakers();
    Loudspeakers(const Loudspeakers&) = delete;
    Loudspeakers& operator=(const Loudspeakers&) = delete;

    bool AreThere() const { return _device != 0; }
    void Pause(bool paused);
    void Check();  // once a frame: looks for another device when this one was unplugged, until there is one

private:
    void Open();

    Mixer& _mixer;
    uint32_t _device = 0;
    uint64_t _nextTry = 0;  // in milliseconds of SDL's clock
};

}  // namespace engine
