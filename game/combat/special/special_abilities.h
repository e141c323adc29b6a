// The heroes' special ability: their hits fill a bar, and a full one slows the whole game for a few seconds. While it
// runs it takes the time scale over from TimeManager; whatever ends it gives the time back.
#pragma once

#include "engine/audio/audio_mixer.h"
#include "engine/core/routine.h"
#include "engine/ui/event_system.h"
#include "engine/ui/label.h"
#include "game/audio/effect_sound_bank.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class CharacterInput;

class SpecialAbilities : public SingletonBehaviour<SpecialAbilities>, public IClickHandler {
    DESIGNED(SpecialAbilities, audioMixer, _fill, specialPercentage, readyToUseText, readyToUseInputText, slowDownText,
             _slowMotionEnds, _slowMotionSeconds)
public:
    float specialAbilityAmount = 0;  // 0 to 1
    bool canUse = false;             // full; it fills no further until it was used

    void UpdateAbilityBar(float increaseAmt);
    void CheckBar();
    void CocaineTimeSlow(float duration);  // for a snort: neither needs nor empties the bar
    void EndTimeSlowCoroutine();
    void CancelAbilities();
    bool IsInSlowMo() const { return _isInSlowMo; }
    CharacterInput* Input() const;                                    // the first hero's
    void OnClick(const PointerEvent&) override { _isTapped = true; }  // there is no button for fingers

    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    static constexpr float SlowScale = 0.4f;

    Routine UseAbility(float duration);
    void Begin(float duration);
    bool IsTimeTakenAway() const;
    void SetTime(float scale) const;
    void SetMixer(float music, float effects, float pitch) const;
    bool IsWanted(bool isTapped) const;
    void NameButton() const;
    void Flash();

    Ref<AudioMixer> audioMixer;
    Ref<SceneObject> _fill;  // its x scale is the share of the bar
    Ref<Label> specialPercentage, readyToUseText, readyToUseInputText, slowDownText;
    Ref<EffectSoundBank> _slowMotionEnds;
    float _slowMotionSeconds = 5;  // of real time, for a full bar

    float _currentAmt = 0;  // at the last frame
    float _flashTime = 0;
    Colour _color;
    Vec3 _textPosition = Zero;
    RoutineHandle _timeSlowCoroutine;
    bool _isInSlowMo = false, _isTapped = false;
};

}  // namespace game
