/*
 * Colours a bank's sounds in two ways. Six kinds work through an engine component on each sound's
 * object: OnAdded finds or makes it and enables it, Update writes the filter's values to it, and
 * OnRemoved disables it. The other four keep nothing per sound and answer with a volume or pitch
 * multiplier worked out from play time and clip length. Since one filter serves many sounds, its
 * component list spans them all, and a single Update reaches each one.
 */
#include "game/audio/sound_bank_filters.h"

#include "game/audio/effect_sound_instance.h"

namespace game {

// Each value as a new filter has it, but for whether it is enabled.
template <class T>
static void RestoreDefaults(T& filter) {
    // A filter made without values is disabled, so copying its flag as well would switch off an
    // enabled filter on Reset.
    T fresh;
    for (const Field& field : FieldsOf<T>())
        if (field.name != "_isEnabled") field.Copy(&filter, &fresh, {});
}

// ---- filters of the engine

template <class Filter>
void ComponentSoundBankFilter<Filter>::OnAdded(EffectSoundInstance& sound) {
    // An object that had this filter before still carries the component, as OnRemoved only
    // disables it. Looking first avoids adding a second one.
    Filter* component = sound.GetComponent<Filter>();
    if (!component) component = &sound.Owner().template AddComponent<Filter>();
    _filterComponents.push_back(component);
    component->SetEnabled(true);
    // Writes the values at once, so a reused component doesn't start with those it was left with.
    // The other sounds' components are rewritten too, with the values they should have anyway.
    Update(0);
}

template <class Filter>
void ComponentSoundBankFilter<Filter>::OnRemoved(EffectSoundInstance& sound) {
    DropLost();
    Filter* const component = sound.GetComponent<Filter>();
    // Without a component there is nothing to disable, and DropLost has already taken its entry
    // out of the list.
    if (!component) return;
    component->SetEnabled(false);
    const auto found = std::find(_filterComponents.begin(), _filterComponents.end(), component);
    if (found != _filterComponents.end()) _filterComponents.erase(found);
}

// Runs once for every sound that has the filter, yet writes to all components: with three sounds,
// each component is written three times per round. The values are the same each time, so the
// repeats change nothing. Writing them anew also carries a changed filter value over to sounds
// that already play.
template <class Filter>
void ComponentSoundBankFilter<Filter>::Update(float /*deltaTime*/) {
    // Has to come first, since the loop dereferences every entry.
    DropLost();
    for (const Ref<Filter>& component : _filterComponents) WriteTo(*component);
}

template <class Filter>
void ComponentSoundBankFilter<Filter>::DropLost() {
    std::erase(_filterComponents, nullptr);
}

// The template's methods are defined in this file only, so each engine filter needs its
// instantiation here. A new kind without one fails to link.
template class ComponentSoundBankFilter<DistortionFilter>;
template class ComponentSoundBankFilter<LowPassFilter>;
template class ComponentSoundBankFilter<HighPassFilter>;
template class ComponentSoundBankFilter<ChorusFilter>;
template class ComponentSoundBankFilter<EchoFilter>;
template class ComponentSoundBankFilter<ReverbFilter>;

DistortionSoundBankFilter::DistortionSoundBankFilter(float distortionLevel)
    : ComponentSoundBankFilter(true), distortionLevel(distortionLevel) {}
// Each kind overrides Reset itself because RestoreDefaults takes the fields and the fresh filter
// from the static type it is called with.
void DistortionSoundBankFilter::Reset() {
    RestoreDefaults(*this);
}
// The only way from the filter's values to the engine: one that is added to the class but not
// copied here is never heard. The same goes for the other five.
void DistortionSoundBankFilter::WriteTo(DistortionFilter& component) const {
    component.distortionLevel = distortionLevel;
}

LowPassSoundBankFilter::LowPassSoundBankFilter(int cutoffFrequency, float lowpassResonanceQ)
    : ComponentSoundBankFilter(true), cutoffFrequency(cutoffFrequency), lowpassResonanceQ(lowpassResonanceQ) {}
void LowPassSoundBankFilter::Reset() {
    RestoreDefaults(*this);
}
void LowPassSoundBankFilter::WriteTo(LowPassFilter& component) const {
    component.cutoffFrequency = static_cast<float>(cutoffFrequency);
    component.resonanceQ = lowpassResonanceQ;
}

HighPassSoundBankFilter::HighPassSoundBankFilter(int cutoffFrequency, float highpassResonanceQ)
    : ComponentSoundBankFilter(true), cutoffFrequency(cutoffFrequency), highpassResonanceQ(highpassResonanceQ) {}
void HighPassSoundBankFilter::Reset() {
    RestoreDefaults(*this);
}
void HighPassSoundBankFilter::WriteTo(HighPassFilter& component) const {
    component.cutoffFrequency = static_cast<float>(cutoffFrequency);
    component.resonanceQ = highpassResonanceQ;
}

ChorusSoundBankFilter::ChorusSoundBankFilter(float dryMix, float wetMix1, float wetMix2, float wetMix3, float delay,
                                             float rate, float depth)
    : ComponentSoundBankFilter(true),
      dryMix(dryMix),
      wetMix1(wetMix1),
      wetMix2(wetMix2),
      wetMix3(wetMix3),
      delay(delay),
      rate(rate),
      depth(depth) {}
void ChorusSoundBankFilter::Reset() {
    RestoreDefaults(*this);
}
void ChorusSoundBankFilter::WriteTo(ChorusFilter& component) const {
    component.dryMix = dryMix;
    component.wetMix1 = wetMix1;
    component.wetMix2 = wetMix2;
    component.wetMix3 = wetMix3;
    component.delay = delay;
    component.rate = rate;
    component.depth = depth;
}

EchoSoundBankFilter::EchoSoundBankFilter(int delay, float decayRatio, float wetMix, float dryMix)
    : ComponentSoundBankFilter(true), delay(delay), decayRatio(decayRatio), wetMix(wetMix), dryMix(dryMix) {}
void EchoSoundBankFilter::Reset() {
    RestoreDefaults(*this);
}
void EchoSoundBankFilter::WriteTo(EchoFilter& component) const {
    component.delay = static_cast<float>(delay);
    component.decayRatio = decayRatio;
    component.wetMix = wetMix;
    component.dryMix = dryMix;
}

ReverbSoundBankFilter::ReverbSoundBankFilter(ReverbPreset preset)
    : ComponentSoundBankFilter(true), reverbPreset(preset) {}
// Leaves the preset at User, its initial value, so that the values given here count.
ReverbSoundBankFilter::ReverbSoundBankFilter(int dryLevel, int room, int roomHF, int roomLF, float decayTime,
                                             float decayHFRatio, int reflectionsLevel, float reflectionsDelay,
                                             int reverbLevel, float reverbDelay, int HFReference, int LFReference,
                                             float diffusion, float density)
    : ComponentSoundBankFilter(true),
      dryLevel(dryLevel),
      room(room),
      roomHF(roomHF),
      roomLF(roomLF),
      decayTime(decayTime),
      decayHFRatio(decayHFRatio),
      reflectionsLevel(reflectionsLevel),
      reflectionsDelay(reflectionsDelay),
      reverbLevel(reverbLevel),
      reverbDelay(reverbDelay),
      HFReference(HFReference),
      LFReference(LFReference),
      diffusion(diffusion),
      density(density) {}
void ReverbSoundBankFilter::Reset() {
    RestoreDefaults(*this);
}
void ReverbSoundBankFilter::WriteTo(ReverbFilter& component) const {
    component.preset = reverbPreset;
    component.dryLevel = static_cast<float>(dryLevel);
    component.room = static_cast<float>(room);
    component.roomHF = static_cast<float>(roomHF);
    component.roomLF = static_cast<float>(roomLF);
    component.decayTime = decayTime;
    component.decayHFRatio = decayHFRatio;
    component.reflectionsLevel = static_cast<float>(reflectionsLevel);
    component.reflectionsDelay = reflectionsDelay;
    component.reverbLevel = static_cast<float>(reverbLevel);
    component.reverbDelay = reverbDelay;
    component.hfReference = static_cast<float>(HFReference);
    component.lfReference = static_cast<float>(LFReference);
    component.diffusion = diffusion;
    component.density = density;
}

// ---- over the play time

// From one volume to the other between two moments; without a way between them a step, after the first.
static float Fade(float time, float from, float duration, float startVolume, float endVolume, const Curve& curve) {
    // Handled apart to avoid dividing by zero. With the step at 2 seconds, time 2 still gives the
    // start volume and 2.01 the end volume.
    if (duration == 0) return time <= from ? startVolume : endVolume;
    const float way = (time - from) / duration;
    // Before and after the fade the curve isn't asked, so both volumes are met exactly, whatever
    // the curve's own ends are.
    if (way <= 0) return startVolume;
    if (way >= 1) return endVolume;
    // From 0 to 1, starting at 1 second and lasting 2, time 2 is half the way; a curve value of
    // 0.25 there gives volume 0.25. The clamp keeps a curve that overshoots from leaving the range
    // between the two volumes.
    return startVolume + (endVolume - startVolume) * Clamp01(curve.Evaluate(way));
}

StartFadeSoundBankFilter::StartFadeSoundBankFilter(float duration, float delay, float startVolume, float endVolume)
    : SoundBankFilter(true), duration(duration), delay(delay), startVolume(startVolume), endVolume(endVolume) {}
void StartFadeSoundBankFilter::Reset() {
    RestoreDefaults(*this);
}
float StartFadeSoundBankFilter::GetVolumeMultiplier(float time, float /*clipLength*/) const {
    return Fade(time, delay, duration, startVolume, endVolume, fadeCurve);
}

EndFadeSoundBankFilter::EndFadeSoundBankFilter(float duration, float endDelay, float startVolume, float endVolume)
    : SoundBankFilter(true), duration(duration), endDelay(endDelay), startVolume(startVolume), endVolume(endVolume) {}
EndFadeSoundBankFilter::EndFadeSoundBankFilter(Curve fadeCurve, float duration, float endDelay, float startVolume,
                                               float endVolume)
    : EndFadeSoundBankFilter(duration, endDelay, startVolume, endVolume) {
    // A constructor that delegates can't initialise members as well, so the curve is set
    // afterwards.
    this->fadeCurve = std::move(fadeCurve);
}
void EndFadeSoundBankFilter::Reset() {
    RestoreDefaults(*this);
}
// Counts back from the clip's end: 10 seconds with a fade of 2 and an end delay of 1 fade from 7
// to 9, then hold the end volume. If the clip is shorter than both together, the fade's start is
// negative and the sound begins partway through it: a clip of 1 second with a fade of 2 and no
// delay starts halfway.
float EndFadeSoundBankFilter::GetVolumeMultiplier(float time, float clipLength) const {
    return Fade(time, clipLength - duration - endDelay, duration, startVolume, endVolume, fadeCurve);
}

VolumeCurveSoundBankFilter::VolumeCurveSoundBankFilter(Curve volumeCurve)
    : SoundBankFilter(true), volumeCurve(std::move(volumeCurve)) {}
void VolumeCurveSoundBankFilter::Reset() {
    RestoreDefaults(*this);
}
// Reads the curve at the share of the clip that has played: 3 seconds of 12 give 0.25. A length of
// zero, as without a clip to measure, reads the curve's start instead of dividing by it.
float VolumeCurveSoundBankFilter::GetVolumeMultiplier(float time, float clipLength) const {
    return volumeCurve.Evaluate(clipLength > 0 ? time / clipLength : 0);
}

PitchCurveSoundBankFilter::PitchCurveSoundBankFilter(Curve pitchCurve)
    : SoundBankFilter(true), pitchCurve(std::move(pitchCurve)) {}
void PitchCurveSoundBankFilter::Reset() {
    RestoreDefaults(*this);
}
// The same share of the clip as for the volume curve. The curve's value is the multiplier itself
// and isn't clamped, so 2 asks for double pitch.
float PitchCurveSoundBankFilter::GetPitchMultiplier(float time, float clipLength) const {
    return pitchCurve.Evaluate(clipLength > 0 ? time / clipLength : 0);
}

}  // namespace game
