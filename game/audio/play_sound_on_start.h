// Plays a bank of any kind when its object comes to life.
#pragma once

#include "game/audio/sound_bank.h"

namespace game {

class PlaySoundOnStart : public Component {
    DESIGNED(PlaySoundOnStart, _onStart, _onEnable, _subsequentlyOnEnable, _soundBank, _position, _loop,
             _fadeInDuration)
    OPERATIONS(PlaySoundOnStart, PlaySound)
public:
    enum class SoundPosition {
        TwoDimensional,
        TransformPosition,  // plays on when the object is gone: not for what never ends
        FollowTransform,
    };

    void PlaySound();

    void OnStart() override;
    void OnEnable() override;

private:
    bool _onStart = true;
    bool _onEnable = false;
    bool _subsequentlyOnEnable = false;  // after the start, again whenever it is switched on
    Ref<SoundBank> _soundBank;
    SoundPosition _position = SoundPosition::TwoDimensional;
    bool _loop = false;
    float _fadeInDuration = 0;
};
ENUM_NAMES(PlaySoundOnStart::SoundPosition, TwoDimensional, TransformPosition, FollowTransform)

}  // namespace game
