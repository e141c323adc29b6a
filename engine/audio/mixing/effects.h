// What filters and groups do to sound, one channel at a time, in slices of a fixed number of samples. Settings may
// change with every slice: they glide, so that nothing clicks.
#pragma once

#include <array>
#include <vector>

#include "engine/audio/audio_filters.h"

namespace engine {

inline constexpr int MixRate = 48000;
inline constexpr int SliceSize = 64;  // 1.3 milliseconds
using Slice = std::array<float, SliceSize>;

// What the filters on an object ask for. Each default value lets sound through as it is.
struct FilterSettings {
    struct Pass {
        float cutoff = 0, resonance = 1;
    };
    struct Chorus {
        float dry = 1, wet[3] = {}, delay = 40, rate = 0, depth = 0;
    };
    struct Echo {
        float dry = 1, wet = 0, delay = 500, decay = 0;
    };
    struct Reverb {
        // As in ReverbFilter.
        float dryLevel = 0, room = 0, roomHF = 0, roomLF = 0, decayTime = 1, decayHFRatio = 0.5f;
        float reflectionsLevel = -10000, reflectionsDelay = 0, reverbLevel = 0, reverbDelay = 0.04f;
        float hfReference = 5000, lfReference = 250, diffusion = 100, density = 100;
        bool operator==(const Reverb&) const = default;
    };
    bool hasDistortion = false, hasLowPass = false, hasHighPass = false, hasChorus = false, hasEcho = false,
         hasReverb = false;
    float distortion = 0;
    Pass lowPass, highPass;
    Chorus chorus;
    Echo echo;
    Reverb reverb;

    bool NeedDelays() const { return hasChorus || hasEcho || hasReverb; }
    float TailSeconds() const;  // how long sound goes on after its source has ended
};

// A value that changes in a straight line while a slice lasts. Loops take it by value: the compiler then sees that
// writing samples doesn't change it, and works on several at once.
struct Ramp {
    float from = 0, to = 0;

    float operator[](size_t sample) const { return from + (to - from) * Rise[sample]; }
    bool IsAt(float value) const { return from == value && to == value; }

private:
    static constexpr Slice Rise = [] {
        Slice rise{};
        for (int i = 0; i < SliceSize; ++i) rise[static_cast<size_t>(i)] = static_cast<float>(i + 1) / SliceSize;
        return rise;
    }();
};

inline void AddTo(Slice& __restrict mix, const Slice& slice, Ramp gain) {
    for (size_t i = 0; i < SliceSize; ++i) mix[i] += slice[i] * gain[i];
}

// Follows a setting without a jump: within 20 milliseconds it is nearly there.
class Glide {
public:
    static constexpr float Share = 0.125f;  // of the way, with each slice
    void Jump(float to) { _now = {to, to}; }
    Ramp Follow(float target) {
        const float from = _now.to;
        _now = {from, std::abs(target - from) < 1e-5f ? target : from + (target - from) * Share};
        return _now;
    }
    float Now() const { return _now.to; }

private:
    Ramp _now;
};

// Two poles with resonance. Stable while its cut-off moves.
class PassFilter {
public:
    enum Kind { Low, High };
    void Run(Slice& slice, Kind kind, const FilterSettings::Pass& settings);

private:
    float _cutoff = 0, _g = 0;  // 0: not begun
    float _band = 0, _low = 0;
};

// A ring of past samples.
class DelayLine {
public:
    explicit DelayLine(size_t atLeast);
    void Clear() { std::fill(_past.begin(), _past.end(), 0.0f); }
    // The slice that was written `delay` samples before the one to come; delay is SliceSize or more.
    void Read(int delay, float* slice) const;
    void Write(const float* slice);
    // Before Write: for a sample of the slice to come, from between two samples.
    float At(size_t sample, float delay) const {
        const int whole = static_cast<int>(delay);
        const float part = delay - static_cast<float>(whole);
        const size_t at = _next + sample - static_cast<size_t>(whole);
        return _past[at & _mask] * (1 - part) + _past[(at - 1) & _mask] * part;
    }

private:
    std::vector<float> _past;
    size_t _mask, _next = 0;
};

class Reverb {
public:
    Reverb();
    void Run(Slice& slice, const FilterSettings::Reverb& settings);
    void Clear();

private:
    static constexpr int Lines = 8;
    void Prepare(const FilterSettings::Reverb& settings);

    DelayLine _before{32768};  // 0.68 s: until the reflections and the reverberation begin
    std::vector<DelayLine> _blur, _lines;
    FilterSettings::Reverb _settings;
    bool _isPrepared = false;
    std::array<int, Lines> _lengths{};
    std::array<float, Lines> _keep{}, _damping{}, _damped{};
    float _roomDamping = 0, _roomDamped = 0, _lowCut = 0, _lowGain = 1, _lows = 0;
    float _dry = 1, _reflections = 0, _reverberation = 0, _blurring = 0;
    int _reflectionsDelay = 0, _reverbDelay = 0;
};

// The effects that remember much, kept apart since few sounds need them.
struct Delays {
    void Clear();
    void Chorus(Slice& slice, const FilterSettings::Chorus& settings);
    void Echo(Slice& slice, const FilterSettings::Echo& settings);

    DelayLine chorusLine{8192}, echoLine{131072};
    float chorusPhase = 0;
    Glide chorusDelay, echoDelay;
    Reverb reverb;
};

// All filters of one channel, in their order.
class FilterChain {
public:
    void Run(Slice& slice, const FilterSettings& settings, Delays* delays);
    void Clear() { *this = {}; }

private:
    enum Place : size_t {
        DistortionPlace,
        LowPassPlace,
        HighPassPlace,
        ChorusPlace,
        EchoPlace,
        ReverbPlace,
        PlaceCount
    };
    template <class Effect>
    void Blend(Slice& slice, bool isOn, Place place, Effect&& effect);

    PassFilter _lowPass, _highPass;
    std::array<Glide, PlaceCount> _shares;  // of each filter in the sound: 0 passed by, 1 in full
    bool _hasBegun = false;
};

}  // namespace engine
