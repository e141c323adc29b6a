// Changes a sound's volume and pitch as its curves say.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/core/curve.h"
#include "engine/core/time.h"
#include "game/names.h"

namespace game {

class SoundToCurve : public Component {
    DESIGNED(SoundToCurve, _volumeCurve, _pitchCurve, _time)
public:
    void OnStart() override { _audioSource = GetComponent<AudioSource>(); }
    void OnFrame() override {
        // Checked before the step, so the frame that reaches _time still sets the curves' end
        // values, and the next one switches the component off. A _time of 0 ends here before it is
        // divided by.
        if (_counter >= _time || !_audioSource) return SetEnabled(false);
        _counter += Time::Delta();
        const float share = Clamp01(_counter / _time);
        _audioSource->volume = _volumeCurve.Evaluate(share);
        _audioSource->pitch = _pitchCurve.Evaluate(share);
    }

private:
    Curve _volumeCurve, _pitchCurve;
    float _time = 2;
    float _counter = 0;
    Ref<AudioSource> _audioSource;
};

}  // namespace game
