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
    void Check();  // once a frame: looks for another device when this one was unplugged

private:
    void Open();

    Mixer& _mixer;
    uint32_t _device = 0;
};

}  // namespace engine
