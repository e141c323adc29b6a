// Adds up all that is heard. Its thread waits for nobody, allocates nothing and touches no object of the game: it works
// on orders that are handed over whole.
#pragma once

#include "engine/audio/mixing/handover.h"
#include "engine/audio/mixing/voice.h"

namespace engine {

inline constexpr int VoiceCount = 80;  // 64 to be heard, and some that are fading out
inline constexpr int GroupCount = 8;

struct GroupOrders {
    float gain = 1;
    float lowPass = 0;  // Hz; 0: off
};

struct MixOrders {
    std::array<VoiceOrders, VoiceCount> voices;
    std::array<GroupOrders, GroupCount> groups;
};

struct MixReport {
    std::array<VoiceReport, VoiceCount> voices;
};

class Mixer {
public:
    Handover<MixOrders> orders;
    Handover<MixReport> reports;

    void Render(float* stereo, int count);  // pairs of samples

private:
    class Group {
    public:
        void Run(const GroupOrders& orders, Slice& mixLeft, Slice& mixRight);
        Slice left, right;

    private:
        Glide _gain, _filtered;
        PassFilter _leftFilter, _rightFilter;
        FilterSettings::Pass _pass{20000, 0.7f};
        bool _hasBegun = false;
    };

    void RenderSlice();
    void Limit(const Slice& left, const Slice& right);

    std::array<Voice, VoiceCount> _voices;
    std::array<Group, GroupCount> _groups;
    MixReport _report;

    // What was rendered last waits for a slice, so that the limiter can look ahead.
    Slice _waitingLeft{}, _waitingRight{};
    float _waitingPeak = 0, _limit = 1;
    std::array<float, 2 * SliceSize> _ready{};
    int _taken = SliceSize;
};

}  // namespace engine
