// One sound in the mixer: from the frames of a recording to its share of a group.
#pragma once

#include "engine/audio/mixing/effects.h"
#include "engine/audio/mixing/recording.h"

namespace engine {

// What the game wants of a voice, written anew in every frame. Whoever gives the orders keeps alive what they point to
// until the voice reports that it has ended.
struct VoiceOrders {
    uint32_t id = 0;       // of this play of the sound; 0: nothing to play
    bool isLetGo = false;  // to fade out and end
    bool loop = false;
    bool isMono = false;  // both channels in one
    const Recording* recording = nullptr;
    SoundStream* stream = nullptr;  // of a long recording
    int64_t start = 0;              // the frame to begin with
    float speed = 1;                // frames of the recording for each one heard
    float left = 0, right = 0;
    int group = -1;
    FilterSettings filters;
    std::array<Delays*, 2> delays{};  // for each channel, when a filter needs them
};

struct VoiceReport {
    uint32_t id = 0;
    bool hasEnded = false;
    int64_t frame = 0;  // reached in the recording
};

class Voice {
public:
    void Run(const VoiceOrders& orders, Slice& left, Slice& right);  // adds a slice
    const VoiceReport& Report() const { return _report; }

private:
    void Begin(const VoiceOrders& orders);
    bool Play(const VoiceOrders& orders);  // into _slices; false while it waits for the reader

    VoiceReport _report;
    int64_t _frame = 0;           // the next one, of the recording or of the stream
    uint32_t _fraction = 0;       // of a frame, in 2^-32
    int64_t _tail = -1;           // samples for which the filters go on alone; -1: there is more to play
    int _risen = 0, _fallen = 0;  // slices of the fade at its beginning, and at its end when it is let go
    Glide _left, _right;
    std::array<FilterChain, 2> _chains;
    std::array<Slice, 2> _slices;
};

}  // namespace engine
