// A headless program whose sound is mixed into memory, and ears to judge it.
#pragma once

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/audio/audio.h"
#include "engine/audio/audio_source.h"
#include "tests/headless.h"

namespace tests {

inline constexpr int SoundRate = 48000;

// Phase is in turns, not radians: 0.25 starts the tone at its peak. The number of samples is cut
// to a whole one, so 0.5 seconds give 24000.
inline std::vector<float> Tone(float frequency, float seconds, float level = 0.5f, float phase = 0) {
    std::vector<float> samples(static_cast<size_t>(seconds * SoundRate));
    for (size_t i = 0; i < samples.size(); ++i) {
        const double turns = static_cast<double>(frequency) * static_cast<double>(i) / SoundRate + phase;
        samples[i] = level * static_cast<float>(std::sin(2 * M_PI * turns));
    }
    return samples;
}

// One loudspeaker's part of what was heard.
struct Heard {
    std::vector<float> samples;

    // Times past the end are cut to it: of one second heard, Part(0.5, 2) is samples 24000 to
    // 47999. Neither time may be negative, nor from later than to.
    Heard Part(float from, float to) const {
        const auto at = [&](float seconds) {
            return samples.begin() + std::min(static_cast<std::ptrdiff_t>(seconds * SoundRate),
                                              static_cast<std::ptrdiff_t>(samples.size()));
        };
        return {{at(from), at(to)}};
    }
    float Peak() const {
        float peak = 0;
        for (const float x : samples) peak = std::max(peak, std::abs(x));
        return peak;
    }
    float Loudness() const {  // a full tone: 0.707
        const float sum = std::inner_product(samples.begin(), samples.end(), samples.begin(), 0.0f);
        // Dividing by at least 1 makes nothing heard 0 instead of NaN.
        return std::sqrt(sum / static_cast<float>(std::max<size_t>(samples.size(), 1)));
    }
    // Matching against both sine and cosine finds the tone whatever its phase. Over n samples a
    // tone of level L sums to about L * n / 2, hence the 2 / n. There must be at least one sample.
    float Level(float frequency) const {  // of that tone
        double sine = 0, cosine = 0;
        for (size_t i = 0; i < samples.size(); ++i) {
            const double angle = 2 * M_PI * frequency * static_cast<double>(i) / SoundRate;
            sine += samples[i] * std::sin(angle);
            cosine += samples[i] * std::cos(angle);
        }
        return static_cast<float>(2 * std::hypot(sine, cosine) / static_cast<double>(samples.size()));
    }
    // A click is a bend that the sound itself doesn't have.
    float SharpestBend() const {
        // Second differences are 0 on a straight line and tiny on a low tone, while a jump from 0,
        // 0 to 0.5 gives 0.5.
        float sharpest = 0;
        for (size_t i = 2; i < samples.size(); ++i)
            sharpest = std::max(sharpest, std::abs(samples[i] - 2 * samples[i - 1] + samples[i - 2]));
        return sharpest;
    }
    float Length() const {  // seconds until nothing more is heard
        size_t end = samples.size();
        while (end > 0 && std::abs(samples[end - 1]) < 1e-4f) --end;
        return static_cast<float>(end) / SoundRate;
    }
};

class Mixed : public Headless {
public:
    // The base is built before any member would be, so the buffer handed to it is a static one,
    // made on first use.
    Mixed() : Headless(WithAudio({.memory = &Memory()})) {}

    static engine::Program WithAudio(engine::AudioOutput output) {
        // The vector outlives each Mixed, so sound left by the one before must go first.
        Memory().clear();
        engine::Program program;
        program.types.push_back(engine::ListAudioTypes);
        program.systems.push_back([output] { return engine::MakeAudio(output); });
        return program;
    }
    // What was heard since the last call.
    Heard Take(int side = 0) {
        Heard heard;
        // Both sides alternate in memory: side 0 reads indices 0, 2, 4, side 1 reads 1, 3, 5. The
        // clearing below drops both, so one stretch can be taken for one side only.
        for (size_t i = static_cast<size_t>(side); i < Memory().size(); i += 2) heard.samples.push_back(Memory()[i]);
        Memory().clear();
        return heard;
    }
    Heard Listen(float seconds, int side = 0) {
        Run(seconds);
        return Take(side);
    }

private:
    static std::vector<float>& Memory() {
        static std::vector<float> memory;
        return memory;
    }
};

inline engine::AudioSource& Play(engine::AudioClip& clip, bool loop = false) {
    engine::AudioSource& source = Add<engine::AudioSource>();
    source.clip = clip;
    source.loop = loop;
    source.Play();
    return source;
}

}  // namespace tests
