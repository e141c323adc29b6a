/*
 * Gathers the values of an object's filters into one FilterSettings for the mixer. AudioSystem
 * clears the settings of a sound in every frame, then calls AddTo on each filter beside the
 * source. Each kind writes only its own flag and values, so different kinds may come in any order,
 * while of two of one kind the later one's values stand. The reverb can take its values from a
 * preset instead of its fields.
 */
#include "engine/audio/audio_filters.h"

#include "engine/audio/mixing/effects.h"

namespace engine {

// What a preset says in place of a reverb's own values.
static FilterSettings::Reverb Sounding(ReverbPreset preset) {
    // Each preset names only some values; the rest keep the defaults of FilterSettings::Reverb,
    // not those of the component. Levels are in millibels, so a room of -1000 is -10 decibels, a
    // factor of about 0.32. The names must stay in the order of the struct's members, or it won't
    // compile.
    switch (preset) {
        case ReverbPreset::Room:
            return {.room = -900, .roomHF = -500, .decayTime = 0.4f, .reflectionsLevel = -400, .reverbDelay = 0.004f};
        case ReverbPreset::Bathroom:
            return {.room = -700,
                    .roomHF = -100,
                    .decayTime = 1.1f,
                    .decayHFRatio = 0.7f,
                    .reflectionsLevel = -200,
                    .reflectionsDelay = 0.004f,
                    .reverbDelay = 0.008f,
                    .density = 50};
        case ReverbPreset::Corridor:
            return {.room = -900,
                    .roomHF = -400,
                    .decayTime = 1.3f,
                    .reflectionsLevel = -600,
                    .reflectionsDelay = 0.01f,
                    .reverbDelay = 0.02f};
        case ReverbPreset::Staircase:
            return {.room = -700,
                    .roomHF = -400,
                    .decayTime = 2.6f,
                    .reflectionsLevel = -600,
                    .reflectionsDelay = 0.015f,
                    .reverbDelay = 0.025f};
        case ReverbPreset::Hall:
            return {.room = -1000,
                    .roomHF = -600,
                    .decayTime = 2.2f,
                    .reflectionsLevel = -900,
                    .reflectionsDelay = 0.02f,
                    .reverbDelay = 0.03f};
        case ReverbPreset::Alley:
            return {.room = -1200,
                    .roomHF = -300,
                    .decayTime = 0.9f,
                    .decayHFRatio = 0.7f,
                    .reflectionsLevel = -300,
                    .reflectionsDelay = 0.03f,
                    .reverbDelay = 0.02f,
                    .diffusion = 50};
        // Off takes the return below, and User doesn't get here, since AddTo handles it. With no
        // default case, a compiler can point out a preset that was added but not listed.
        case ReverbPreset::Off:
        case ReverbPreset::User:
            break;
    }
    // -10000 millibels are -100 decibels, a factor of 0.00001, so the room adds nothing that can
    // be heard.
    return {.room = -10000};
}

// A filter that is switched off still tells its values: it fades out as it was.
void DistortionFilter::AddTo(FilterSettings& settings) const {
    settings.hasDistortion = IsActiveAndEnabled();
    settings.distortion = distortionLevel;
}
void LowPassFilter::AddTo(FilterSettings& settings) const {
    settings.hasLowPass = IsActiveAndEnabled();
    settings.lowPass = {cutoffFrequency, resonanceQ};
}
void HighPassFilter::AddTo(FilterSettings& settings) const {
    settings.hasHighPass = IsActiveAndEnabled();
    settings.highPass = {cutoffFrequency, resonanceQ};
}
void ChorusFilter::AddTo(FilterSettings& settings) const {
    settings.hasChorus = IsActiveAndEnabled();
    settings.chorus = {dryMix, {wetMix1, wetMix2, wetMix3}, delay, rate, depth};
}
void EchoFilter::AddTo(FilterSettings& settings) const {
    settings.hasEcho = IsActiveAndEnabled();
    // These go by position, in another order than the component's fields. All are floats, so a
    // mix-up would still compile.
    settings.echo = {dryMix, wetMix, delay, decayRatio};
}
void ReverbFilter::AddTo(FilterSettings& settings) const {
    // The preset Off doesn't clear this flag; it is quiet through its level alone.
    settings.hasReverb = IsActiveAndEnabled();
    // A preset replaces all the values, dryLevel included, but leaves the fields untouched, so
    // going back to User brings them back.
    settings.reverb = preset != ReverbPreset::User
                          ? Sounding(preset)
                          : FilterSettings::Reverb{dryLevel,    room,         roomHF,           roomLF,
                                                   decayTime,   decayHFRatio, reflectionsLevel, reflectionsDelay,
                                                   reverbLevel, reverbDelay,  hfReference,      lfReference,
                                                   diffusion,   density};
}

}  // namespace engine
