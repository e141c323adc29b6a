/*
 * Shapes one channel of sound in place, slice by slice. FilterChain runs distortion, low-pass,
 * high-pass, chorus, echo and reverberation in that order, and fades each one in or out when it is
 * switched. The last three keep their long memory in Delays, built on DelayLine, a ring read and
 * written in whole slices, so no delay is shorter than a slice. State passes from one slice to the
 * next: each channel needs its own chain and Delays, and its slices in order.
 */
#include "engine/audio/mixing/effects.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float Milliseconds = MixRate / 1000.0f;

// Hundredths of a decibel to a factor: -2000 gives 0.1, 0 gives 1, and 2000 or more gives 10. From
// -10000 down it is exactly 0, which lets Reverb::Run skip the reflections.
float FromMillibels(float level) {
    return level <= -10000 ? 0 : std::pow(10.0f, std::min(level, 2000.0f) / 2000);
}

// How much of its last output a one-pole low-pass keeps, so that it lets `gain` of a tone of this frequency through.
float DampingFor(float gain, float frequency) {
    // Solves for the a at which y = (1 - a) * x + a * y lets through the power g at this
    // frequency. A gain of 0.5 at 12000 Hz has g = 0.25 and c = 0, and gives 0.45.
    const float g = std::clamp(gain * gain, 1e-6f, 1.0f);
    if (g > 0.9999f) return 0;
    const float c = std::cos(2 * Pi * std::clamp(frequency, 20.0f, 0.45f * MixRate) / MixRate);
    const float a = 1 - g * c;
    // The two roots multiply to 1; the smaller one keeps the filter stable.
    return (a - std::sqrt(a * a - (1 - g) * (1 - g))) / (1 - g);
}

// The level must stay below 1; FilterChain::Run sees to that. At 0.5 drive is 2: a sample of 1
// stays 1, while 0.5 rises to 0.75.
void Distort(Slice& slice, float level) {
    const float drive = 2 * level / (1 - level);
    for (float& x : slice) x *= (1 + drive) / (1 + drive * std::abs(x));
}

}  // namespace

float FilterSettings::TailSeconds() const {
    float seconds = hasChorus ? 0.2f : 0;
    if (hasEcho && echo.wet > 0) {
        // Counts the echoes until a thousandth is left: about 11 with a decay of 0.5, so a delay
        // of 500 ms adds some 5.5 s. The cap of 0.99 keeps the divisor from being 0.
        const float repeats = echo.decay > 0 ? 1 + std::log(0.001f) / std::log(std::min(echo.decay, 0.99f)) : 1;
        seconds += repeats * echo.delay / 1000;
    }
    if (hasReverb) seconds += reverb.decayTime + reverb.reflectionsDelay + reverb.reverbDelay;
    return std::min(seconds, 10.0f);
}

void PassFilter::Run(Slice& slice, Kind kind, const FilterSettings::Pass& settings) {
    const float target = std::clamp(settings.cutoff, 10.0f, 0.45f * MixRate);
    // A cut-off of 0 means not begun: the first slice takes the target at once. Later ones go an
    // eighth of the way, from 1000 towards 2000 by way of 1125, and land on it once within 0.1,
    // after which the tangent is not worked out again.
    if (_cutoff != target) {
        _cutoff =
            _cutoff == 0 || std::abs(target - _cutoff) < 0.1f ? target : _cutoff + (target - _cutoff) * Glide::Share;
        _g = std::tan(Pi * _cutoff / MixRate);
    }
    // A state variable filter with trapezoidal integration: its state keeps its meaning when the cut-off moves.
    const float k = 1 / std::clamp(settings.resonance, 0.1f, 10.0f);
    const float a1 = 1 / (1 + _g * (_g + k)), a2 = _g * a1, a3 = _g * a2;
    float band = _band, low = _low;
    for (float& x : slice) {
        const float v3 = x - low;
        const float v1 = a1 * band + a2 * v3;
        const float v2 = low + a2 * band + a3 * v3;
        band = 2 * v1 - band;
        low = 2 * v2 - low;
        x = kind == Low ? v2 : x - k * v1 - v2;
    }
    _band = band;
    _low = low;
}

DelayLine::DelayLine(size_t atLeast) {
    // A power of two, so that & _mask wraps every position: 177 samples asked for make a ring of
    // 256.
    size_t size = SliceSize;
    while (size < atLeast) size *= 2;
    _past.resize(size);
    _mask = size - 1;
}

void DelayLine::Read(int delay, float* slice) const {
    const size_t from = (_next - static_cast<size_t>(delay)) & _mask;
    const size_t first = std::min<size_t>(SliceSize, _past.size() - from);
    std::copy_n(&_past[from], first, slice);
    std::copy_n(_past.data(), SliceSize - first, slice + first);
}

void DelayLine::Write(const float* slice) {
    std::copy_n(slice, SliceSize, &_past[_next]);  // the ring's size is a multiple of a slice's
    _next = (_next + SliceSize) & _mask;
}

// ---- reverberation: early reflections, and eight delay lines that feed one another

static constexpr std::array<int, 4> blurLengths = {113, 271, 433, 641};
// In samples: 23 to 60 ms at full density. Prepare shrinks them to 0.4 at the least, which leaves
// the shortest 441, still more than the slice that Read needs.
static constexpr std::array<int, 8> lineLengths = {1103, 1289, 1493, 1697, 1949, 2203, 2503, 2879};
static constexpr std::array<int, 6> reflectionTimes = {0, 206, 437, 658, 955, 1262};
static constexpr std::array<float, 6> reflectionGains = {0.6f, 0.48f, -0.42f, 0.36f, -0.3f, 0.27f};

Reverb::Reverb() {
    for (const int length : blurLengths) _blur.emplace_back(length + SliceSize);
    for (const int length : lineLengths) _lines.emplace_back(length + SliceSize);
}

void Reverb::Clear() {
    _before.Clear();
    for (DelayLine& line : _blur) line.Clear();
    for (DelayLine& line : _lines) line.Clear();
    _damped = {};
    _roomDamped = _lows = 0;
    // Lets the next Run choose the lengths of the lines anew, the only time when density counts.
    _isPrepared = false;
}

void Reverb::Prepare(const FilterSettings::Reverb& s) {
    // The lines keep the lengths that they began with: other ones would click.
    const float size = 0.4f + 0.6f * std::clamp(s.density, 0.0f, 100.0f) / 100;
    const float seconds = std::clamp(s.decayTime, 0.1f, 20.0f);
    for (size_t i = 0; i < Lines; ++i) {
        if (!_isPrepared) _lengths[i] = static_cast<int>(static_cast<float>(lineLengths[i]) * size);
        const float lap = static_cast<float>(_lengths[i]) / MixRate;
        // What is left after one lap, so that a thousandth is left after decayTime: 1103 samples
        // last 0.023 s, so with 1 s keep is 0.85. High tones get a shorter time, and the low-pass
        // makes up the difference.
        const float keep = std::pow(0.001f, lap / seconds);
        const float keepHigh = std::pow(0.001f, lap / (seconds * std::clamp(s.decayHFRatio, 0.1f, 1.0f)));
        _damping[i] = DampingFor(keepHigh / keep, s.hfReference);
        _keep[i] = keep * (1 - _damping[i]);
    }
    const float room = FromMillibels(s.room);
    _dry = FromMillibels(s.dryLevel);
    _reflections = room * FromMillibels(s.reflectionsLevel);
    _reverberation = room * FromMillibels(s.reverbLevel) * 0.5f;
    _roomDamping = DampingFor(FromMillibels(s.roomHF), s.hfReference);
    _lowGain = FromMillibels(s.roomLF);
    _lowCut = 1 - std::exp(-2 * Pi * std::clamp(s.lfReference, 20.0f, 1000.0f) / MixRate);
    _blurring = 0.7f * std::clamp(s.diffusion, 0.0f, 100.0f) / 100;
    // Run reads _before after writing to it, so SliceSize stands for no delay at all. The longest
    // delay, 64 + 14400 + 14400 = 28864 samples, fits the ring of 32768.
    _reflectionsDelay = SliceSize + static_cast<int>(std::clamp(s.reflectionsDelay, 0.0f, 0.3f) * MixRate);
    _reverbDelay = _reflectionsDelay + static_cast<int>(std::clamp(s.reverbDelay, 0.0f, 0.3f) * MixRate);
    _settings = s;
    _isPrepared = true;
}

void Reverb::Run(Slice& slice, const FilterSettings::Reverb& settings) {
    if (!_isPrepared || !(settings == _settings)) Prepare(settings);

    Slice room;  // what enters it
    for (size_t i = 0; i < SliceSize; ++i) {
        _roomDamped = slice[i] + _roomDamping * (_roomDamped - slice[i]);
        _lows += _lowCut * (_roomDamped - _lows);
        // A _lowGain of 1 changes nothing; 0 takes the lows out.
        room[i] = _roomDamped + (_lowGain - 1) * _lows;
    }
    _before.Write(room.data());

    Slice wet{}, part;
    if (_reflections > 0)
        for (size_t tap = 0; tap < reflectionTimes.size(); ++tap) {
            _before.Read(_reflectionsDelay + reflectionTimes[tap], part.data());
            for (size_t i = 0; i < SliceSize; ++i) wet[i] += _reflections * reflectionGains[tap] * part[i];
        }

    _before.Read(_reverbDelay, room.data());
    for (size_t n = 0; n < _blur.size(); ++n) {  // all-pass filters
        _blur[n].Read(blurLengths[n], part.data());
        for (size_t i = 0; i < SliceSize; ++i) {
            const float out = part[i] - _blurring * room[i];
            part[i] = room[i] + _blurring * out;
            room[i] = out;
        }
        _blur[n].Write(part.data());
    }

    std::array<Slice, Lines> lines;
    Slice sum{};
    for (size_t n = 0; n < Lines; ++n) {
        _lines[n].Read(_lengths[n], lines[n].data());
        float damped = _damped[n];
        for (float& x : lines[n]) x = damped = _keep[n] * x + _damping[n] * damped;
        _damped[n] = damped;
        for (size_t i = 0; i < SliceSize; ++i) sum[i] += lines[n][i];
    }
    // A loop of its own, since the sum must be complete before a line takes its share back.
    // Subtracting 2/8 of it keeps the energy: 1 in one line and 0 in the others becomes 0.75 and
    // seven times -0.25, whose squares add up to 1. So the decay comes from _keep and _damping
    // alone.
    for (size_t n = 0; n < Lines; ++n) {
        const float sign = n % 2 ? -1.0f : 1.0f;
        for (size_t i = 0; i < SliceSize; ++i) {
            wet[i] += _reverberation * sign * lines[n][i];
            lines[n][i] += 0.35f * room[i] - 2.0f / Lines * sum[i];
        }
        _lines[n].Write(lines[n].data());
    }
    for (size_t i = 0; i < SliceSize; ++i) slice[i] = _dry * slice[i] + wet[i];
}

// ---- chorus and echo

// A delay that changes bends the pitch of what is in it: at most by a quarter, like a tape.
static Ramp Drift(Glide& delay, float target) {
    if (delay.Now() == 0) delay.Jump(target);
    // This is 128 samples. Follow goes an eighth of the way, so the delay moves by at most 16
    // samples in a slice of 64.
    constexpr float most = SliceSize / 4 / Glide::Share;
    return delay.Follow(delay.Now() + std::clamp(target - delay.Now(), -most, most));
}

void Delays::Clear() {
    chorusLine.Clear();
    echoLine.Clear();
    reverb.Clear();
    chorusPhase = 0;
    chorusDelay.Jump(0);
    echoDelay.Jump(0);
}

void Delays::Chorus(Slice& slice, const FilterSettings::Chorus& settings) {
    // The deepest swing leaves 144 * 0.5 = 72 samples, more than a slice, so At finds only what
    // was written already. The longest, 3840 * 1.5 = 5760, fits the ring of 8192.
    const Ramp around = Drift(chorusDelay, std::clamp(settings.delay, 3.0f, 80.0f) * Milliseconds);
    const float step = std::clamp(settings.rate, 0.0f, 20.0f) * SliceSize / MixRate;
    const float depth = std::clamp(settings.depth, 0.0f, 0.5f);

    const Slice in = slice;
    for (float& x : slice) x *= settings.dry;
    for (int voice = 0; voice < 3; ++voice) {
        const auto swing = [&](float phase) {
            return 1 + depth * std::sin(2 * Pi * (phase + static_cast<float>(voice) / 3));
        };
        const Ramp delay = {around.from * swing(chorusPhase), around.to * swing(chorusPhase + step)};
        const float wet = settings.wet[voice];
        for (size_t i = 0; i < SliceSize; ++i) slice[i] += wet * chorusLine.At(i, delay[i]);
    }
    // The line gets the sound as it came in, so the chorus doesn't feed on itself.
    chorusLine.Write(in.data());
    chorusPhase = std::fmod(chorusPhase + step, 1.0f);
}

void Delays::Echo(Slice& slice, const FilterSettings::Echo& settings) {
    const Ramp delay = Drift(echoDelay, std::clamp(settings.delay, 3.0f, 2000.0f) * Milliseconds);
    const float decay = std::clamp(settings.decay, 0.0f, 0.99f);
    Slice past, back;
    for (size_t i = 0; i < SliceSize; ++i) past[i] = echoLine.At(i, delay[i]);
    // Feeds the echo back: with a decay of 0.5 the repeats are heard at wet, wet / 2, wet / 4 and
    // so on.
    for (size_t i = 0; i < SliceSize; ++i) back[i] = slice[i] + decay * past[i];
    echoLine.Write(back.data());
    for (size_t i = 0; i < SliceSize; ++i) slice[i] = settings.dry * slice[i] + settings.wet * past[i];
}

// ---- all of them

template <class Effect>
void FilterChain::Blend(Slice& slice, bool isOn, Place place, Effect&& effect) {
    // A filter that is on from the first slice is there in full at once, not faded in.
    if (!_hasBegun) _shares[place].Jump(isOn ? 1 : 0);
    const Ramp share = _shares[place].Follow(isOn ? 1 : 0);
    if (share.IsAt(0)) return;
    if (share.IsAt(1)) return effect(slice);
    const Slice dry = slice;
    // What remembers must not hear its first sound all of a sudden: that would come back as a tick.
    if (place >= ChorusPlace)
        for (size_t i = 0; i < SliceSize; ++i) slice[i] *= share[i];
    effect(slice);
    for (size_t i = 0; i < SliceSize; ++i) slice[i] = dry[i] + (slice[i] - dry[i]) * share[i];
}

void FilterChain::Run(Slice& slice, const FilterSettings& s, Delays* delays) {
    Blend(slice, s.hasDistortion, DistortionPlace,
          [&](Slice& x) { Distort(x, std::clamp(s.distortion, 0.0f, 0.98f)); });
    Blend(slice, s.hasLowPass, LowPassPlace, [&](Slice& x) { _lowPass.Run(x, PassFilter::Low, s.lowPass); });
    Blend(slice, s.hasHighPass, HighPassPlace, [&](Slice& x) { _highPass.Run(x, PassFilter::High, s.highPass); });
    // Without delays the last three are left out, whatever the settings ask for.
    if (delays) {
        Blend(slice, s.hasChorus, ChorusPlace, [&](Slice& x) { delays->Chorus(x, s.chorus); });
        Blend(slice, s.hasEcho, EchoPlace, [&](Slice& x) { delays->Echo(x, s.echo); });
        Blend(slice, s.hasReverb, ReverbPlace, [&](Slice& x) { delays->reverb.Run(x, s.reverb); });
    }
    _hasBegun = true;
}

}  // namespace engine
