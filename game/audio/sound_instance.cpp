/*
 * Holds what the kinds of sound have in common: placement, multipliers, fades, finish callbacks
 * and the way to and from the pool. A fetch resets the instance, its settings can then be chained,
 * and a Play operation marks it as playing. The fade operations leave only a speed behind;
 * UpdateSound applies it to the volume multiplier and may hand the sound back to the pool halfway
 * through its work.
 */
#include "game/audio/sound_instance.h"

#include "engine/core/time.h"
#include "game/audio/sound_bank_filters.h"
#include "game/audio/sound_pool.h"

namespace game {

void SoundInstance::Play2D() {
    _positionMode = PositionMode::TwoDimensional;
    _state = State::Playing;
}

void SoundInstance::Play3D(Vec3 position) {
    Owner().SetPosition(position);
    _positionMode = PositionMode::FixedPosition;
    _state = State::Playing;
}

void SoundInstance::Play3D(const Ref<SceneObject>& followTransform) {
    // Nothing is moved here. In this mode HasEndedUnheard takes an empty reference for the end of
    // the sound.
    _followTransform = followTransform;
    _positionMode = PositionMode::FollowingTransform;
    _state = State::Playing;
}

void SoundInstance::Play(PositionMode mode, const Ref<SceneObject>& followTransform, Vec3 position) {
    switch (mode) {
        case PositionMode::TwoDimensional:
            Play2D();
            break;
        case PositionMode::FixedPosition:
            Play3D(position);
            break;
        case PositionMode::FollowingTransform:
            Play3D(followTransform);
            break;
    }
}

void SoundInstance::Rewind() {
    _hasFinished = false;
}

std::nullptr_t SoundInstance::StopAndDestroy() {
    // OnReturnedToPool clears the pool, so stopping an idle instance does nothing.
    if (_soundPool) _soundPool->ReturnToPool(*this);
    return nullptr;
}

// ---- settings

SoundInstance& SoundInstance::SetPersistant(bool persistant) {
    _isPersistant = persistant;
    return *this;
}
SoundInstance& SoundInstance::SetMixerGroup(const Ref<AudioGroup>& mixerGroup) {
    _mixerGroup = mixerGroup;
    return *this;
}
SoundInstance& SoundInstance::SetAutoDestroy(bool autoDestroy) {
    _autoDestroy = autoDestroy;
    return *this;
}
SoundInstance& SoundInstance::SetVolumeMultiplier(float multiplier) {
    _volumeMultiplier = Clamp01(multiplier);
    return *this;
}
SoundInstance& SoundInstance::SetPitchMultiplier(float multiplier) {
    _pitchMultiplier = multiplier;
    return *this;
}
SoundInstance& SoundInstance::SetDelay(float delayDuration) {
    // A negative delay counts as none. Timer and duration start out equal.
    _delayTimer = _delayDuration = std::max(delayDuration, 0.0f);
    return *this;
}
SoundInstance& SoundInstance::SetParentMultipliers(float volumeMultiplier, float pitchMultiplier) {
    _parentVolumeMultiplier = volumeMultiplier;
    _parentPitchMultiplier = pitchMultiplier;
    return *this;
}

// ---- fades

SoundInstance& SoundInstance::LerpVolumeMultiplier(float target, float speed) {
    // Each call covers a share of the way that is left: from 1 towards 0 at speed 3, a frame of
    // 0.1 seconds gives 0.7.
    return SetVolumeMultiplier(Lerp(_volumeMultiplier, Clamp01(target), Time::UnscaledDelta() * speed));
}

SoundInstance& SoundInstance::FadeOut(float fadeDuration, bool startFromOne) {
    if (fadeDuration == 0) {
        // UpdateSound reads a speed of 0 as a fade that is over, so FadeOutAndDestroy(0) returns
        // the sound with the next update.
        _fadeSpeed = 0;
        return SetVolumeMultiplier(0);
    }
    if (startFromOne) SetVolumeMultiplier(1);
    // The speed does not depend on the starting volume: 2 seconds give -0.5 a second, so a sound
    // at 0.5 is silent after one.
    _fadeSpeed = fadeDuration > 0 ? -1 / fadeDuration : -Infinity;
    return *this;
}

SoundInstance& SoundInstance::FadeIn(float fadeDuration, bool startFromZero) {
    if (fadeDuration == 0) {
        _fadeSpeed = 0;
        return SetVolumeMultiplier(1);
    }
    if (startFromZero) SetVolumeMultiplier(0);
    _fadeSpeed = fadeDuration > 0 ? 1 / fadeDuration : Infinity;
    return *this;
}

SoundInstance& SoundInstance::FadeOutAndDestroy(float fadeDuration, bool startFromOne) {
    // A plain fade that follows does not take this mark back; StopFading and Reset do.
    _destroyAtEndOfFade = true;
    return FadeOut(fadeDuration, startFromOne);
}

SoundInstance& SoundInstance::FadeInAndDestroy(float fadeDuration, bool startFromZero) {
    _destroyAtEndOfFade = true;
    return FadeIn(fadeDuration, startFromZero);
}

SoundInstance& SoundInstance::StopFading() {
    _fadeSpeed = 0;
    _destroyAtEndOfFade = false;
    return *this;
}

// ---- the end

SoundInstance& SoundInstance::OnFinish(Callback<> callback) {
    _onFinish.push_back(std::move(callback));
    return *this;
}

void SoundInstance::Finish() {
    if (_hasFinished) return;
    // Set before the callbacks run, so that one of them calling Finish does not start them all
    // again.
    _hasFinished = true;
    const std::vector<Callback<>> callbacks = _onFinish;  // one may stop this sound
    for (const Callback<>& callback : callbacks)
        if (callback.IsAlive()) callback();
}

// ---- filters

void SoundInstance::AddFilter(SoundBankFilter& filter) {
    if (filter.IsEnabled()) _filters.push_back(&filter);
}

void SoundInstance::RemoveFilters() {
    _filters.clear();
}

// ---- each frame

void SoundInstance::UpdateSound(float deltaTime) {
    // With an infinite speed the fade is over at once, however short the frame.
    const float change = std::isinf(_fadeSpeed) ? _fadeSpeed : _fadeSpeed * deltaTime;
    const float next = _volumeMultiplier + change;
    // Needs the value before clamping: 0.1 at -0.5 a second becomes -0.025 in a frame of 0.25
    // seconds, and that ends the fade.
    if (_destroyAtEndOfFade && (_fadeSpeed == 0 || next > 1 || next < 0)) {
        StopAndDestroy();
        return;
    }
    for (SoundBankFilter* const filter : _filters) filter->Update(deltaTime);
    // Holds a fade that has arrived at its end, since its speed stays set.
    _volumeMultiplier = Clamp01(next);
}

bool SoundInstance::HasEndedUnheard(double now) {
    if (!IsPlaying() || !AutoDestroy()) return false;
    if (_positionMode == PositionMode::FollowingTransform && !_followTransform) return true;
    // The first question starts the clock. Asked first at 10 with 3 seconds to play, it answers
    // true from 13 on.
    if (!_unheardSince) _unheardSince = now;
    return now - *_unheardSince >= static_cast<double>(SecondsToPlay());
}

// ---- the pool

void SoundInstance::OnFetchedFromPool(ISoundPool& soundPool) {
    // A number noted during one use no longer matches in the next.
    ++_use;
    Reset();
    _soundPool = &soundPool;
    _state = State::Fetched;
}

void SoundInstance::OnReturnedToPool() {
    ++_use;
    Reset();
    _soundPool = nullptr;
    _state = State::Pooled;
}

// Runs on the way out and on the way back, so that callbacks, filters or a followed object of one
// use do not reach the next. Pool, state and use count are left to the callers.
void SoundInstance::Reset() {
    _delayTimer = _delayDuration = 0;
    _fadeSpeed = 0;
    _onFinish.clear();
    _pitchMultiplier = _volumeMultiplier = _parentPitchMultiplier = _parentVolumeMultiplier = 1;
    _isPersistant = false;
    _hasFinished = false;
    _unheardSince.reset();
    _followTransform = nullptr;
    _mixerGroup = nullptr;
    _autoDestroy = true;
    _destroyAtEndOfFade = false;
    _positionMode = PositionMode::TwoDimensional;
    Owner().SetPosition(Zero);
    RemoveFilters();
}

}  // namespace game
