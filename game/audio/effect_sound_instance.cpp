/*
 * Drives one audio source from the state of a sound. Setters store base values and multipliers and
 * push the product, filters included, to the source; UpdateSound repeats that while playing,
 * because filters change with time. It also starts the source after the delay and finishes the
 * sound when the source has run out. Reset has to come first, since it finds or adds the source
 * that the other methods use.
 */
#include "game/audio/effect_sound_instance.h"

#include <cstdio>

#include "game/audio/sound_bank_filters.h"
#include "game/maths/math_utils.h"

namespace game {

// A pitch of 0 would keep a sound where it is for ever.
static constexpr float LowestPitch = 0.01f;

float EffectSoundInstance::SourcePitch() const {
    // The same floor as in ApplyPitch, so Time and Length never divide by 0.
    return std::max(_audioSource->pitch, LowestPitch);
}
float EffectSoundInstance::ClipLength() const {
    return Clip() ? Clip()->Length() : 0;
}

// ---- settings

EffectSoundInstance& EffectSoundInstance::SetClip(const Ref<AudioClip>& clip) {
    _audioSource->clip = clip;
    return *this;
}
EffectSoundInstance& EffectSoundInstance::SetLooping(bool looping) {
    _audioSource->loop = looping;
    return *this;
}
EffectSoundInstance& EffectSoundInstance::SetRolloffDistance(float minDistance, float maxDistance) {
    _audioSource->minDistance = std::max(minDistance, 0.0f);
    _audioSource->maxDistance = std::max(maxDistance, 0.0f);
    return *this;
}
EffectSoundInstance& EffectSoundInstance::SetBaseVolume(float volume) {
    _baseVolume = Clamp01(volume);
    ApplyVolume();
    return *this;
}
EffectSoundInstance& EffectSoundInstance::SetBasePitch(float pitch) {
    _basePitch = pitch;
    ApplyPitch();
    return *this;
}
SoundInstance& EffectSoundInstance::SetMixerGroup(const Ref<AudioGroup>& mixerGroup) {
    _audioSource->group = mixerGroup;
    return SoundInstance::SetMixerGroup(mixerGroup);
}
SoundInstance& EffectSoundInstance::SetVolumeMultiplier(float multiplier) {
    // Stored first, because ApplyVolume reads it.
    SoundInstance::SetVolumeMultiplier(multiplier);
    ApplyVolume();
    return *this;
}
SoundInstance& EffectSoundInstance::SetPitchMultiplier(float multiplier) {
    SoundInstance::SetPitchMultiplier(multiplier);
    ApplyPitch();
    return *this;
}

// ---- time

float EffectSoundInstance::Time() const {
    return _audioSource->PlayPosition() / SourcePitch();
}
EffectSoundInstance& EffectSoundInstance::SetTime(float time, bool adjustByPitch) {
    // At pitch 2, a time of 2 becomes position 4 when adjusted and stays 2 otherwise.
    _audioSource->SetPlayPosition(std::max(time, 0.0f) * (adjustByPitch ? SourcePitch() : 1));
    return *this;
}
float EffectSoundInstance::Length() const {
    return ClipLength() / SourcePitch();
}
EffectSoundInstance& EffectSoundInstance::SetLength(float length) {
    // A clip of 6 seconds and a length of 3 give a base pitch of 2. Multipliers and filters still
    // come on top.
    return length > 0 && ClipLength() > 0 ? SetBasePitch(ClipLength() / length) : *this;
}
float EffectSoundInstance::NormalizedTime() const {
    return ClipLength() > 0 ? _audioSource->PlayPosition() / ClipLength() : 0;
}
EffectSoundInstance& EffectSoundInstance::SetNormalizedTime(float time, bool adjustByPitch) {
    return Clip() ? SetTime(Clamp01(time) * ClipLength(), adjustByPitch) : *this;
}
EffectSoundInstance& EffectSoundInstance::SetTimeRemaining(float time, bool adjustByPitch) {
    // More time than the sound is long gives a negative start, which SetTime raises to 0.
    return SetTime(Length() - time, adjustByPitch);
}
float EffectSoundInstance::SecondsToPlay() const {
    // A delay still to run counts too: 0.5 and 3 remaining seconds make 3.5.
    return IsLooping() ? Infinity : _delayTimer + TimeRemaining();
}

// ---- pitch and volume

float EffectSoundInstance::GetCurrentPitch() const {
    float pitch = _basePitch * _pitchMultiplier * _parentPitchMultiplier;
    // Time and Length use the pitch that the source has now, from the last time it was applied,
    // and not the product being built here.
    if (Clip())
        for (const SoundBankFilter* const filter : _filters) pitch *= filter->GetPitchMultiplier(Time(), Length());
    return pitch;
}
float EffectSoundInstance::GetCurrentVolume() const {
    float volume = _baseVolume * _volumeMultiplier * _parentVolumeMultiplier;
    if (Clip())
        for (const SoundBankFilter* const filter : _filters) volume *= filter->GetVolumeMultiplier(Time(), Length());
    // Clamped after the whole product, so one factor can make up for another: 0.5 times 1.6 is
    // 0.8, while 0.8 times 1.5 ends at 1.
    return Clamp01(volume);
}
void EffectSoundInstance::ApplyPitch() {
    _audioSource->pitch = std::max(GetCurrentPitch(), LowestPitch);
}
void EffectSoundInstance::ApplyVolume() {
    _audioSource->volume = MathUtils::GetLogarithmicVolume(GetCurrentVolume());
}

// ---- filters

void EffectSoundInstance::AddFilter(SoundBankFilter& filter) {
    SoundInstance::AddFilter(filter);
    // A disabled filter still joins the list but is not told.
    if (filter.IsEnabled()) filter.OnAdded(*this);
}
void EffectSoundInstance::RemoveFilters() {
    for (SoundBankFilter* const filter : _filters) filter->OnRemoved(*this);
    SoundInstance::RemoveFilters();
}

// ---- playing

void EffectSoundInstance::Pause() {
    if (!IsPlaying()) return;
    // Makes UpdateSound play the source again after Resume. Were it still set, the paused source
    // would look like one that has run out, and the sound would finish.
    _hasStartedPlaying = false;
    _audioSource->Pause();
    _state = State::Paused;
}
void EffectSoundInstance::Resume() {
    if (IsPaused()) _state = State::Playing;  // the next update lets the source go on
}
void EffectSoundInstance::Rewind() {
    SoundInstance::Rewind();
    _audioSource->Stop();
    _hasStartedPlaying = false;
    _delayTimer = _delayDuration;
}

void EffectSoundInstance::UpdateSound(float deltaTime) {
    SoundInstance::UpdateSound(deltaTime);
    // The base update can end with this instance back in the pool, and then nothing here may touch
    // it.
    if (IsPooled()) return;
    if (_positionMode == PositionMode::FollowingTransform) {
        // When the followed object is gone, the sound ends rather than staying at its last place.
        if (!_followTransform) {
            StopAndDestroy();
            return;
        }
        Owner().SetPosition(_followTransform->Position());
    }
    if (IsPlaying()) {
        // Tested before the countdown, so the source starts one update after the delay has run
        // out: 0.05 in steps of 0.03 goes to 0.02, then -0.01, and the third update plays.
        if (_delayTimer <= 0 && !_hasStartedPlaying && Clip()) {
            _delayTimer = 0;
            _audioSource->isPositioned = _positionMode != PositionMode::TwoDimensional;
            _audioSource->Play();
            _hasStartedPlaying = true;
        }
        if (_delayTimer > 0) _delayTimer -= deltaTime;
        ApplyPitch();
        ApplyVolume();
        // The flag keeps a sound that is still in its delay from finishing. Without a clip it
        // finishes at once, and a looping one does not finish here.
        if (!Clip() || (_hasStartedPlaying && !_audioSource->IsPlaying() && !IsLooping())) Finish();
    }
    if (HasFinished() && AutoDestroy()) StopAndDestroy();
}

void EffectSoundInstance::Reset() {
    SoundInstance::Reset();
    // The source stays with the object, so it is looked up or added only once.
    if (!_audioSource) _audioSource = Owner().GetComponent<engine::AudioSource>();
    if (!_audioSource) _audioSource = Owner().AddComponent<engine::AudioSource>();
    _hasStartedPlaying = false;
    _baseVolume = 0.5f;
    _basePitch = 1;
    // All these settings go back, because the next user of the pooled object may set only some of
    // them.
    _audioSource->Stop();
    _audioSource->clip = nullptr;
    _audioSource->group = nullptr;
    _audioSource->playOnEnable = false;
    _audioSource->volume = 0.5f;
    _audioSource->pitch = 1;
    _audioSource->loop = false;
    _audioSource->isPositioned = true;
    _audioSource->minDistance = 1;
    _audioSource->maxDistance = 500;
}

std::string EffectSoundInstance::GetStatusString() const {
    if (!Clip()) return "No clip";
    char status[64];
    std::snprintf(status, sizeof status, " (Volume: %.2f, Pitch: %.2f)", _baseVolume, _basePitch);
    return Clip()->Name() + status;
}

}  // namespace game
