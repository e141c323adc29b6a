#include "engine/audio/mixing/voice.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr int MaximumSpeed = 16;
constexpr int MaximumWindow = SliceSize * MaximumSpeed + 4;
constexpr float FromSample = 1 / 32768.0f;
constexpr float Floor = 1e-18f;  // keeps the filters off numbers so small that they take a hundred times as long
constexpr int FadeSlices = 8;    // 11 milliseconds

// Frames that lie side by side in memory.
struct Stretch {
    const Sample* from;
    int64_t count;
};

using Window = std::array<Sample, MaximumWindow>;

// `count` frames from `first` on; nothing is heard before the first and after the last.
template <class FindStretch>
void Copy(int64_t first, int count, int64_t end, int channels, bool isMono, std::array<Window, 2>& to,
          FindStretch&& find) {
    for (int i = 0; i < count;) {
        const int64_t frame = first + i;
        if (frame < 0 || frame >= end) {
            to[0][i] = to[1][i] = 0;
            ++i;
            continue;
        }
        const Stretch stretch = find(frame);
        const int part = static_cast<int>(std::min({stretch.count, end - frame, static_cast<int64_t>(count - i)}));
        if (channels == 1) std::copy_n(stretch.from, part, &to[0][i]);
        for (int k = 0; k < part && channels == 2; ++k) {
            const Sample left = stretch.from[2 * k], right = stretch.from[2 * k + 1];
            to[0][i + k] = isMono ? static_cast<Sample>((left + right) / 2) : left;
            to[1][i + k] = right;
        }
        i += part;
    }
    // A recording that is cut off in the middle of a sound ends softly all the same.
    for (int i = count; i-- > 0 && end - first - i <= SliceSize;) {
        const int rest = static_cast<int>(std::max<int64_t>(end - first - i, 0));
        to[0][i] = static_cast<Sample>(to[0][i] * rest / SliceSize);
        if (channels == 2) to[1][i] = static_cast<Sample>(to[1][i] * rest / SliceSize);
    }
}

// A curve through four frames, read at steps of 2^-32 frames.
void Resample(const Sample* window, uint64_t position, uint64_t step, Slice& slice) {
    std::array<std::array<int, SliceSize>, 4> frames;
    std::array<int, SliceSize> fractions;
    for (size_t i = 0; i < SliceSize; ++i, position += step) {
        const Sample* const from = window + (position >> 32);
        for (size_t k = 0; k < 4; ++k) frames[k][i] = from[k];
        fractions[i] = static_cast<int>(static_cast<uint32_t>(position) >> 1);
    }
    for (size_t i = 0; i < SliceSize; ++i) {  // apart from the look-up, so that several are worked out at once
        const auto y = [&](size_t k) { return static_cast<float>(frames[k][i]); };
        const float t = static_cast<float>(fractions[i]) * 0x1p-31f;
        const float slope = 0.5f * (y(2) - y(0));
        const float bend = y(1) - y(2);
        const float twist = slope + 0.5f * (y(3) - y(1)) + 2 * bend;
        slice[i] = (y(1) + t * (slope + t * (t * twist - bend - slope - twist))) * FromSample + Floor;
    }
}

// Without a corner at either end, which would be heard as a tick.
float Fade(int slices) {
    const float part = static_cast<float>(slices) / FadeSlices;
    return part * part * (3 - 2 * part);
}

void Scale(Slice& slice, Ramp gain) {
    for (size_t i = 0; i < SliceSize; ++i) slice[i] *= gain[i];
}

}  // namespace

void Voice::Begin(const VoiceOrders& orders) {
    _report = {.id = orders.id, .hasEnded = orders.isLetGo, .frame = orders.start};
    _frame = orders.stream ? 0 : orders.start;
    _fraction = 0;
    _tail = -1;
    _risen = 0;
    _fallen = 0;
    _slices = {};
    _left.Jump(orders.left);
    _right.Jump(orders.right);
    for (FilterChain& chain : _chains) chain.Clear();
}

bool Voice::Play(const VoiceOrders& orders) {
    const Recording& recording = *orders.recording;
    const int channels = recording.Channels();
    const int64_t frames = recording.Frames();
    const auto step = static_cast<uint64_t>(std::clamp<double>(orders.speed, 0, MaximumSpeed) * 0x1p32);
    const uint64_t moved = _fraction + step * SliceSize;
    const int count = static_cast<int>(moved >> 32) + 4;  // from one before the present frame to two after the last

    std::array<Window, 2> window;
    int64_t end;
    if (SoundStream* const stream = orders.stream) {
        end = stream->End();
        if (stream->Filled() < std::min(end, _frame + count)) return false;
        Copy(_frame - 1, count, end, channels, orders.isMono, window, [&](int64_t frame) {
            return Stretch{stream->Frame(frame), SoundStream::Capacity - frame % SoundStream::Capacity};
        });
    } else {
        const Sample* const samples = recording.Samples();
        if (!samples) return false;
        end = orders.loop ? SoundStream::Endless : frames;
        Copy(_frame - 1, count, end, channels, orders.isMono, window, [&](int64_t frame) {
            const int64_t at = frame % frames;
            return Stretch{samples + at * channels, frames - at};
        });
    }

    // What begins softly needs no fade: it would blunt a blow.
    if (orders.start == 0 && _frame == 0 && std::abs(window[0][1]) < 100) _risen = FadeSlices;

    Resample(window[0].data(), _fraction, step, _slices[0]);
    if (channels == 2 && !orders.isMono) Resample(window[1].data(), _fraction, step, _slices[1]);

    _fraction = static_cast<uint32_t>(moved);
    _frame += static_cast<int64_t>(moved >> 32);
    if (_frame >= end) _tail = static_cast<int64_t>(orders.filters.TailSeconds() * MixRate);
    if (orders.stream)
        orders.stream->LetGo(_frame - 1);
    else if (orders.loop)
        _frame %= frames;
    const int64_t heard = orders.stream ? orders.stream->Start() + _frame : _frame;
    _report.frame = _tail < 0 ? heard % frames : frames;
    return true;
}

void Voice::Run(const VoiceOrders& orders, Slice& left, Slice& right) {
    if (_report.id != orders.id) Begin(orders);
    if (_report.hasEnded || orders.id == 0) return;

    const bool isStereo = orders.recording->Channels() == 2 && !orders.isMono;
    if (_tail >= 0) {
        _slices[0].fill(Floor);
        _slices[1].fill(Floor);
        _tail -= SliceSize;
        _report.hasEnded = _tail < 0;
    } else if (!Play(orders)) {
        _risen = 0;
        _report.hasEnded = orders.isLetGo;
        return;
    }
    // It rises before the filters, so that no room answers to a jolt, and falls behind them, so that they fall silent.
    if (_risen < FadeSlices) {
        const float before = Fade(_risen);
        for (Slice& slice : _slices) Scale(slice, {before, Fade(_risen + 1)});
        ++_risen;
    }
    _chains[0].Run(_slices[0], orders.filters, orders.delays[0]);
    if (isStereo) _chains[1].Run(_slices[1], orders.filters, orders.delays[1]);
    if (!std::isfinite(_slices[0].back() + _slices[1].back())) {  // from filters with nonsense for values
        _report.hasEnded = true;
        return;
    }

    const float before = Fade(FadeSlices - _fallen);
    if (orders.isLetGo) ++_fallen;
    const float after = Fade(FadeSlices - _fallen);
    const Ramp toLeft = _left.Follow(orders.left), toRight = _right.Follow(orders.right);
    AddTo(left, _slices[0], {toLeft.from * before, toLeft.to * after});
    AddTo(right, _slices[isStereo ? 1 : 0], {toRight.from * before, toRight.to * after});
    if (_fallen == FadeSlices) _report.hasEnded = true;
}

}  // namespace engine
