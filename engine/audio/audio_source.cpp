/*
 * Keeps the state, position and clip of a source on the game's side. Nothing here makes a sound:
 * Play enters the source in AudioSystem's list, Pause and Stop give up its voice, and the system
 * does the rest in its next Sound.
 */
#include "engine/audio/audio_source.h"

#include <algorithm>

#include "engine/audio/audio_system.h"

namespace engine {

void AudioSource::Play() {
    if (!clip || !IsEnabled() || IsDying() || !Owner().IsActiveInHierarchy()) return;
    // A paused or stopped source keeps its position, so it goes on from there or starts where
    // SetPlayPosition put it.
    if (_state == State::Playing) _position = 0;
    _state = State::Playing;
    _playing = clip;
    _isRestarted = true;
    AudioSystem::Add(*this);
}

void AudioSource::Pause() {
    if (_state != State::Playing) return;
    _state = State::Paused;
    AudioSystem::LetGo(*this);
}

void AudioSource::Stop() {
    _state = State::Stopped;
    _position = 0;
    AudioSystem::LetGo(*this);
}

void AudioSource::SetPlayPosition(float seconds) {
    _position = std::max(seconds, 0.0f);
    // Makes the next Sound give up the present voice, so that a playing source begins another at
    // the new position.
    _isRestarted = true;
}

void AudioSource::OnEnable() {
    if (playOnEnable && !IsPlaying()) Play();
}

void AudioSource::OnDisable() {
    Stop();
}

float AudioSource::Speed() const {
    const float speed = pitch * (group ? group->Pitch() : 1);
    return speed > 0 ? std::min(speed, 16.0f) : 0;  // 0 also for what is no number
}

}  // namespace engine
