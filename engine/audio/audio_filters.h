// Filters colour what the sources on the same object play. Each sound goes through those that are enabled in this
// order, whatever the order in which they were added: distortion, low-pass, high-pass, chorus, echo, reverb. All values
// may be written every frame.
#pragma once

#include "engine/core/component.h"

namespace engine {

struct FilterSettings;  // engine/audio/mixing/effects.h

class AudioFilter : public Component {
    DESIGNED(AudioFilter)
public:
    virtual void AddTo(FilterSettings& settings) const = 0;
};

class DistortionFilter final : public AudioFilter {
    DESIGNED(DistortionFilter, distortionLevel)
public:
    float distortionLevel = 0.5f;  // 0 to 1

    void AddTo(FilterSettings& settings) const override;
};

class LowPassFilter final : public AudioFilter {
    DESIGNED(LowPassFilter, cutoffFrequency, resonanceQ)
public:
    float cutoffFrequency = 5000;  // Hz
    float resonanceQ = 1;

    void AddTo(FilterSettings& settings) const override;
};

class HighPassFilter final : public AudioFilter {
    DESIGNED(HighPassFilter, cutoffFrequency, resonanceQ)
public:
    float cutoffFrequency = 5000;
    float resonanceQ = 1;

    void AddTo(FilterSettings& settings) const override;
};

// Three more voices beside the sound, each a little late and slightly out of tune.
class ChorusFilter final : public AudioFilter {
    DESIGNED(ChorusFilter, dryMix, wetMix1, wetMix2, wetMix3, delay, rate, depth)
public:
    float dryMix = 0.5f;  // 0 to 1, like the others
    float wetMix1 = 0.5f;
    float wetMix2 = 0.5f;
    float wetMix3 = 0.5f;
    float delay = 40;     // milliseconds, at most 80
    float rate = 0.8f;    // Hz
    float depth = 0.03f;  // 0 to 1: how far the delay swings

    void AddTo(FilterSettings& settings) const override;
};

class EchoFilter final : public AudioFilter {
    DESIGNED(EchoFilter, delay, decayRatio, wetMix, dryMix)
public:
    float delay = 500;        // milliseconds, at most 2000
    float decayRatio = 0.5f;  // 0 to 1: how loud an echo is beside the one before
    float wetMix = 1;
    float dryMix = 1;

    void AddTo(FilterSettings& settings) const override;
};

enum class ReverbPreset { User, Off, Room, Bathroom, Corridor, Staircase, Hall, Alley };
ENUM_NAMES(ReverbPreset, User, Off, Room, Bathroom, Corridor, Staircase, Hall, Alley)

class ReverbFilter final : public AudioFilter {
    DESIGNED(ReverbFilter, preset, dryLevel, room, roomHF, roomLF, decayTime, decayHFRatio, reflectionsLevel,
             reflectionsDelay, reverbLevel, reverbDelay, hfReference, lfReference, diffusion, density)
public:
    ReverbPreset preset = ReverbPreset::User;  // any other one counts in place of all values below

    // Levels in millibels: 0 is full, -10000 is silent.
    float dryLevel = 0;
    float room = 0;    // of everything that the room adds
    float roomHF = 0;  // of its high tones
    float roomLF = 0;
    float decayTime = 1;        // seconds until the room is silent
    float decayHFRatio = 0.5f;  // high tones: this part of that time
    float reflectionsLevel = -10000;
    float reflectionsDelay = 0;  // seconds
    float reverbLevel = 0;
    float reverbDelay = 0.04f;  // seconds after the reflections
    float hfReference = 5000;   // Hz: where high tones begin...
    float lfReference = 250;    // ...and low ones end
    float diffusion = 100;      // percent, how much the echoes blur
    float density = 100;

    void AddTo(FilterSettings& settings) const override;
};

}  // namespace engine
