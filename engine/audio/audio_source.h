// Plays a clip, from where its object is or equally loud everywhere. An object may have several sources; the filters on
// it (audio_filters.h) act on each of them.
//
// Sounds run on real time, also at time scale 0 and without any sound device. All that was changed since the last frame
// is heard at once: what is played and stopped within one frame makes no sound.
#pragma once

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_mixer.h"
#include "engine/core/component.h"

namespace engine {

class AudioSource : public Component {
    DESIGNED(AudioSource, clip, group, volume, pitch, loop, isPositioned, minDistance, maxDistance, playOnEnable)
    OPERATIONS(AudioSource, Play, Pause, Stop)
public:
    Ref<AudioClip> clip;    // for the next Play; what plays already plays on
    Ref<AudioGroup> group;  // none: straight to the loudspeakers
    float volume = 1;       // 0 to 1, linear
    float pitch = 1;        // speed of playing: at 0.5 a sound lasts twice as long
    bool loop = false;
    bool isPositioned = false;
    float minDistance = 1;    // up to here at full volume, then falling in a straight line...
    float maxDistance = 500;  // ...to silence
    bool playOnEnable = false;

    void Play();  // paused: goes on; playing: starts again; stopped: from the start or the position that was set
    void Pause();
    void Stop();
    bool IsPlaying() const { return _state == State::Playing; }  // until paused, stopped or run out

    float PlayPosition() const { return static_cast<float>(_position); }  // seconds into the clip, whatever the pitch
    void SetPlayPosition(float seconds);

    void OnEnable() override;
    void OnDisable() override;  // a source that is off is stopped and cannot play

private:
    friend class AudioSystem;
    enum class State : char { Stopped, Playing, Paused };
    float Speed() const;  // of the clip's seconds against real ones

    State _state = State::Stopped;
    double _position = 0;
    Ref<AudioClip> _playing;
    bool _isRestarted = false;  // or moved within the clip, in this frame
    bool _isListed = false;     // among those that play
    int _voice = -1;            // in the mixer; none while it can't be heard
};

}  // namespace engine
