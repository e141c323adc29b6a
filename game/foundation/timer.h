// A countdown that its owner moves on each frame.
#pragma once

#include "engine/core/time.h"
#include "game/foundation/extensions/text_of.h"

namespace game {

class Timer {
    DESIGNED(Timer, _timeRemaining, _duration)
public:
    Timer() = default;
    Timer(float duration) { Reset(duration); }  // below 0 counts as 0

    void Reset() { _timeRemaining = _duration; }
    void Reset(float duration) { _timeRemaining = _duration = duration < 0 ? 0 : duration; }

    // Both answer whether the time is up. It goes on below 0.
    bool Update() { return Update(engine::Time::Delta()); }
    bool Update(float elapsedTime) {
        if (_timeRemaining > 0 && elapsedTime >= _timeRemaining) _frameFinished = FrameNow();
        _timeRemaining -= elapsedTime;
        return HasFinished();
    }

    bool HasFinished() const { return _timeRemaining <= 0; }
    bool HasFinishedThisFrame() const { return _frameFinished == FrameNow(); }  // also after a reset in this frame
    float TimeRemaining() const { return _timeRemaining; }
    float TimeElapsed() const { return _duration - _timeRemaining; }
    float ProportionElapsed() const { return 1 - _timeRemaining / _duration; }  // no number for a duration of 0
    float ProportionRemaining() const { return _timeRemaining / _duration; }
    float Duration() const { return _duration; }
    std::string ToString() const { return TextOf(_timeRemaining); }
    operator float() const { return _timeRemaining; }

private:
    static int FrameNow() { return static_cast<int>(engine::Time::Frame()); }

    float _timeRemaining = 0;
    float _duration = 0;
    int _frameFinished = -1;
};

}  // namespace game
