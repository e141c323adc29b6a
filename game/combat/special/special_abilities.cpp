/*
 * Collects hits into a bar and, on a press or tap with the bar full, runs a routine that slows
 * time, holds it and brings it back. UpdateAbilityBar fills, CheckBar marks the bar as full,
 * OnFrame looks for the wish and calls Begin, which starts UseAbility. During the routine
 * TimeManager is disabled but keeps SlowScale as its target; a different target there tells the
 * routine that somebody else now rules the time. Its ways out meet in EndTimeSlowCoroutine, which
 * hands the time back.
 */
#include "game/combat/special/special_abilities.h"

#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/hands.h"
#include "game/character/unit_manager.h"
#include "game/combat/time_manager.h"
#include "game/coop/p2p_mode.h"
#include "game/foundation/device_platform.h"
#include "game/progression/pause_menu_contoller.h"

namespace game {

// From 1 down to 0.4 takes 0.4 s.
static constexpr float ScaleASecond = 1.5f;  // of real time, on the way there and back

static void Show(const Ref<Label>& label, bool shown) {
    if (label) label->Owner().SetActive(shown);
}

static CharacterInput* InputOf(const Unit* hero) {
    return hero && hero->Movement() ? hero->Movement()->Input().Get() : nullptr;
}

void SpecialAbilities::OnStart() {
    if (P2PMode::Active) Owner().SetActive(false);  // two devices share the time: nothing could come of a full bar
    UpdateAbilityBar(0);
    Show(readyToUseText, false);
    Show(specialPercentage, true);
    Show(slowDownText, false);
    if (!specialPercentage) return;
    // Colour and place at rest. Flash adds to these and not to the current values, so that shakes
    // don't pile up.
    _color = specialPercentage->GetColour();
    _textPosition = specialPercentage->Owner().LocalPosition();
}

CharacterInput* SpecialAbilities::Input() const {
    return InputOf(UnitManager::FindHero());
}

// ---- the bar

void SpecialAbilities::UpdateAbilityBar(float increaseAmt) {
    // canUse stays true while a full bar is being spent, so hits during that slow motion add
    // nothing. A call with 0 only refreshes the display.
    if (!canUse) specialAbilityAmount += increaseAmt;
    if (specialPercentage) specialPercentage->SetText(std::to_string(RoundToInt(specialAbilityAmount * 100)) + "%");
    // Before the fill is scaled, because CheckBar cuts the amount to 1: 0.95 and a hit of 0.1
    // would otherwise draw a bar of 1.05.
    CheckBar();
    if (_fill) _fill->SetLocalScale({specialAbilityAmount, 1, 1});
}

void SpecialAbilities::NameButton() const {
    if (!readyToUseInputText) return;
    const bool isTouch = DevicePlatform::IsTouchDevice() && !Hands::AreAllOnControllers();
    const bool isPair = PauseMenuContoller::SeveralPlay();
    readyToUseInputText->SetText(isTouch ? "Tap the bar"
                                         : "Press " + Hands::Press(isPair ? "Q" : "X", "O", "Y", " or "));
}

void SpecialAbilities::CheckBar() {
    if (specialAbilityAmount < 0.9999f) return;  // ten hits of a tenth
    specialAbilityAmount = 1;
    canUse = true;
    Show(readyToUseText, !_isInSlowMo);  // some moves slow the time while it fills
    Show(specialPercentage, false);
    NameButton();
}

void SpecialAbilities::OnFrame() {
    const TimeManager* const clock = TimeManager::Find();
    const bool isPaused = clock && clock->IsPaused();
    // The tap is used up in every frame, even when nothing can start, so an early tap doesn't set
    // the ability off later.
    const bool isWanted = IsWanted(std::exchange(_isTapped, false));
    // The lower limit on the scale also keeps it from starting in a hit-stop, when time stands at
    // 0.
    if (canUse && specialAbilityAmount >= 1 && !_isInSlowMo && !isPaused && Time::Scale() >= 0.1f && isWanted) {
        Begin(_slowMotionSeconds);
        // Emptied before the update; with the amount still at 1, CheckBar would announce a full
        // bar again.
        specialAbilityAmount = 0;
        UpdateAbilityBar(0);
    }
    // Each frame, as the players may change between touch, keys and controllers while the bar is
    // full.
    if (canUse) NameButton();
    Flash();
}

// Not by who has just fallen: it comes too late for him, and he would find the bar empty in his next life.
bool SpecialAbilities::IsWanted(bool isTapped) const {
    const UnitManager* const units = UnitManager::Find();
    if (!units) return false;
    for (const Unit* const hero : {units->GetHero(0), units->GetHero(1)}) {
        if (!hero || !hero->IsAlive()) continue;
        const CharacterInput* const input = InputOf(hero);
        // A tap belongs to no particular hero: one living hero is enough. A button counts only
        // from a living hero's own input.
        if (isTapped || (input && input->PressSecondary())) return true;
    }
    return false;
}

void SpecialAbilities::Flash() {
    // Only a rise starts the flash; emptying the bar does not.
    if (std::exchange(_currentAmt, specialAbilityAmount) < specialAbilityAmount) _flashTime = 0.2f;
    if (_flashTime <= 0 || !specialPercentage) return;
    // Stopping at exactly 0 gives one last pass with light 0, which puts the plain colour back.
    _flashTime = std::max(0.0f, _flashTime - Time::Delta());
    const float light = 2 * _flashTime;
    specialPercentage->SetColour(_color + Colour{light, light, light, light});
    if (specialAbilityAmount <= 0) return;
    const float wild = 1 + 0.5f * specialAbilityAmount;
    // Wrapped to stay small, since a float loses the fine steps that the sines need when the time
    // grows large.
    const float t = static_cast<float>(std::fmod(Time::Now(), 1000.0));
    // Starts at up to 0.4 * 8 * wild, so about 3.4 for a bar at a tenth, and dies away with the
    // flash. The two frequencies differ, so the text doesn't just swing along one line.
    const Vec3 shake = Vec3(std::sin(22 * wild * t), std::sin(24 * wild * t), 0) * (Clamp01(light) * 8 * wild);
    specialPercentage->Owner().SetLocalPosition(_textPosition + shake);
}

// ---- slow motion

void SpecialAbilities::CocaineTimeSlow(float duration) {
    if (!_isInSlowMo) Begin(duration);
}

void SpecialAbilities::Begin(float duration) {
    if (P2PMode::Active) return;  // two devices share the time
    _isInSlowMo = true;
    _timeSlowCoroutine = StartRoutine(UseAbility(duration));
}

// Somebody wants another time scale than ours: a pause, the end of the run. He has the last word.
bool SpecialAbilities::IsTimeTakenAway() const {
    const TimeManager* const clock = TimeManager::Find();
    // An exact comparison works because UseAbility stored this same constant as the target. A
    // freeze sets the target to 0 and so counts as taken away.
    return clock && clock->TargetScale() != SlowScale;
}

void SpecialAbilities::SetTime(float scale) const {
    Time::SetScale(scale);
    const TimeManager* const clock = TimeManager::Find();
    // The step shrinks with the scale, 0.004 at 0.4, so physics keeps its number of steps per real
    // second and stays smooth.
    Time::SetStep(scale * 0.01f * (clock ? clock->fixTime : 1));
    // Runs from 0 in full slow motion to 1 at normal speed. The music filter goes from 400 to
    // 5400, the effects filter from 2000 to 7000 and the pitch from 0.75 to 1.
    const float a = (scale - SlowScale) * 1.6667f;
    SetMixer(5000 * a * a + 400, 5000 * a * a + 2000, 0.25f * a + 0.75f);
}

void SpecialAbilities::SetMixer(float music, float effects, float pitch) const {
    if (!audioMixer) return;
    audioMixer->SetParameter("LowPassFrequency", music);
    audioMixer->SetParameter("SFXLowPassFrequency", effects);
    audioMixer->SetParameter("SFXPitchShift", pitch);
}

Routine SpecialAbilities::UseAbility(float duration) {
    Show(readyToUseText, false);
    Show(specialPercentage, false);
    Show(slowDownText, true);
    if (TimeManager* const clock = TimeManager::Find()) {
        // Disabled, it refuses hit-stops. The target must still be set, or IsTimeTakenAway would
        // be true from the start.
        clock->SetEnabled(false);
        clock->LerpTimeScaleTo(SlowScale);
    }
    while (Time::Scale() > SlowScale) {
        SetTime(std::max(SlowScale, Time::Scale() - ScaleASecond * Time::UnscaledDelta()));
        co_await EndOfFrame();
        // Asked after each wait, since others act in between. The scale is left as they set it.
        if (IsTimeTakenAway()) co_return EndTimeSlowCoroutine();
    }
    SetTime(SlowScale);

    // A pause may come and go meanwhile.
    const double end = Time::UnscaledNow() + duration;
    // Freezing puts the target at 0 and unfreezing brings SlowScale back, so a pause alone doesn't
    // end the wait. Real time runs on during it, though: if the end passes while paused, the sound
    // is skipped and the time is handed back at once.
    co_await Until([this, end] {
        const TimeManager* const clock = TimeManager::Find();
        const bool isPaused = clock && clock->IsPaused();
        return Time::UnscaledNow() >= end || (IsTimeTakenAway() && !isPaused);
    });
    if (!IsTimeTakenAway()) EffectSoundBankExtenstions::Play(_slowMotionEnds);
    while (Time::Scale() < 1) {
        if (IsTimeTakenAway()) co_return EndTimeSlowCoroutine();
        SetTime(std::min(1.0f, Time::Scale() + ScaleASecond * Time::UnscaledDelta()));
        co_await EndOfFrame();
    }
    // Sets the target to 1 as well, so that TimeManager has nothing left to ease once it is
    // enabled.
    if (TimeManager* const clock = TimeManager::Find()) clock->SnapTimeScaleTo(1);
    EndTimeSlowCoroutine();
}

void SpecialAbilities::EndTimeSlowCoroutine() {
    SetMixer(AudioGroup::AllPass, AudioGroup::AllPass, 1);
    // Turns a SlowScale that is still its target, or still waits behind a pause, into 1. After an
    // early end TimeManager eases the rest of the way.
    if (TimeManager* const clock = TimeManager::Find()) clock->TakeOver(SlowScale);
    canUse = false;
    Show(readyToUseText, false);
    Show(specialPercentage, true);
    Show(slowDownText, false);
    _timeSlowCoroutine = {};
    _isInSlowMo = false;
}

void SpecialAbilities::CancelAbilities() {
    if (!_isInSlowMo) return;
    // Stopped first, because EndTimeSlowCoroutine drops the handle.
    _timeSlowCoroutine.Stop();
    EndTimeSlowCoroutine();
}

// Its routine ends with the scene, or when somebody hides the bar.
void SpecialAbilities::OnDisable() {
    CancelAbilities();
}

}  // namespace game
