/*
 * Mixes all voices into stereo. Render serves any number of samples from slices of fixed size:
 * RenderSlice runs the voices into their groups or straight into the mix, then the groups into the
 * mix, and Limit holds the result back by one slice to keep peaks down. Orders come in and reports
 * go out through handovers, once per call of Render.
 */
#include "engine/audio/mixing/mixer.h"

#include <algorithm>
#include <cmath>

namespace engine {

void Mixer::Group::Run(const GroupOrders& orders, Slice& mixLeft, Slice& mixRight) {
    const bool isFiltered = orders.lowPass > 0 && orders.lowPass < 20000;
    if (!_hasBegun) {
        _gain.Jump(orders.gain);
        _filtered.Jump(isFiltered ? 1 : 0);
        _hasBegun = true;
    }
    const Ramp gain = _gain.Follow(orders.gain);
    const Ramp filtered = _filtered.Follow(isFiltered ? 1 : 0);
    // When the filter is switched off, the old cut-off stays, so that it fades out where it was.
    if (isFiltered) _pass.cutoff = orders.lowPass;

    const auto add = [&](Slice& slice, PassFilter& filter, Slice& mix) {
        if (!filtered.IsAt(0)) {
            const Slice open = slice;
            filter.Run(slice, PassFilter::Low, _pass);
            for (size_t i = 0; i < SliceSize; ++i) slice[i] = open[i] + (slice[i] - open[i]) * filtered[i];
        }
        AddTo(mix, slice, gain);
    };
    add(left, _leftFilter, mixLeft);
    add(right, _rightFilter, mixRight);
}

void Mixer::Render(float* stereo, int count) {
    orders.Take();
    for (int done = 0; done < count;) {
        // What a call leaves over waits in _ready: if 100 samples are asked for at a slice's
        // start, two slices are rendered and 28 samples stay for the next call.
        if (_taken == SliceSize) RenderSlice();
        const int part = std::min(count - done, SliceSize - _taken);
        std::copy_n(&_ready[static_cast<size_t>(2 * _taken)], 2 * part, stereo + 2 * done);
        _taken += part;
        done += part;
    }
    for (size_t i = 0; i < VoiceCount; ++i) _report.voices[i] = _voices[i].Report();
    reports.Give(_report);
}

void Mixer::RenderSlice() {
    const MixOrders& now = orders.Newest();
    Slice left{}, right{};
    for (Group& group : _groups) {
        group.left.fill(0);
        group.right.fill(0);
    }
    for (size_t i = 0; i < VoiceCount; ++i) {
        const VoiceOrders& voice = now.voices[i];
        Group* const group = voice.group < 0 ? nullptr : &_groups[static_cast<size_t>(voice.group)];
        _voices[i].Run(voice, group ? group->left : left, group ? group->right : right);
    }
    for (size_t i = 0; i < GroupCount; ++i) _groups[i].Run(now.groups[i], left, right);
    Limit(left, right);
    _taken = 0;
}

// Where many loud sounds meet, all is turned down for a moment, before it would be cut off.
void Mixer::Limit(const Slice& left, const Slice& right) {
    constexpr float ceiling = 0.97f;
    float peak = 0;
    for (size_t i = 0; i < SliceSize; ++i) peak = std::max({peak, std::abs(left[i]), std::abs(right[i])});
    const float recovered = _limit + (1 - _limit) * 0.02f;
    // Where the slice that waited begins, the gain is low enough for it already.
    const float lowest = std::min(ceiling / std::max(_waitingPeak, ceiling), ceiling / std::max(peak, ceiling));
    // The gain sinks during the slice before the loud one. With _limit at 1, a waiting peak of 0.5
    // and a new one of 1.94, it goes from 1 to 0.5, and the loud slice then starts at 0.97.
    const Ramp gain = {_limit, std::min(recovered, lowest)};
    for (size_t i = 0; i < SliceSize; ++i) {
        _ready[2 * i] = _waitingLeft[i] * gain[i];
        _ready[2 * i + 1] = _waitingRight[i] * gain[i];
    }
    _limit = gain.to;
    _waitingLeft = left;
    _waitingRight = right;
    _waitingPeak = peak;
}

}  // namespace engine
