/*
 * Types a line into a label and waits for a tap, as a base for tutorials. TypeAndWaitClick steps
 * TypeText itself, frame by frame, and both share _typing: clearing it on a tap ends the typing
 * loop. TypeText then shows the whole line and starts the prompt's pulse.
 */
#include "game/ui/speech/typed_tutorial.h"

#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "engine/input/input.h"
#include "engine/text/utf8.h"

namespace game {

bool TypedTutorial::ClickedThisFrame() {
    for (const Pointer& pointer : Input::Pointers())
        if (pointer.wasPressed) return true;
    const std::shared_ptr<const Controller> pad = Input::LastController();
    return Input::WasPressed(Key::Return) || Input::WasPressed(Key::Space) ||
           (pad && pad->WasPressed(ControllerButton::Action1));
}

Routine TypedTutorial::TypeAndWaitClick(Ref<Label> text, Ref<Label> tap, std::string full) {
    // Held until this routine ends, through the typing and the wait.
    const TakesKeys untilDone;
    Routine typing = TypeText(text, tap, std::move(full));
    while (typing.MoveNext()) {
        co_await NextFrame();
        if (ClickedThisFrame()) _typing = false;
    }
    do co_await NextFrame();  // the tap that showed the rest doesn't also go on
    while (!ClickedThisFrame());
}

Routine TypedTutorial::TypeText(Ref<Label> text, Ref<Label> tap, std::string full) {
    HideTapContinue(tap);
    text->SetText(full);
    int letters = text->LetterCount();
    // With 0 letters the loop below would end at once and nothing would be typed.
    if (letters <= 0) letters = static_cast<int>(CountLetters(full));
    text->SetVisibleLetters(0);
    _typing = true;
    float due = 0;
    int shown = 0;
    while (_typing && shown < letters) {
        // The fraction carries over: 1.75 due shows one letter and keeps 0.75.
        for (due += TypeCharsPerSecond * Time::UnscaledDelta(); due >= 1 && shown < letters; --due) ++shown;
        text->SetVisibleLetters(shown);
        co_await NextFrame();
    }
    _typing = false;
    text->SetVisibleLetters(-1);
    StartTapPulse(tap);
}

void TypedTutorial::StartTapPulse(const Ref<Label>& tap) {
    if (!tap) return;
    StopTapPulse(tap);
    tap->Owner().SetActive(true);
    Tween::Scale(tap->Owner(), PulseScale, PulseDuration).Ease(EasingType::SineInOut).Yoyo().Unscaled();
}

void TypedTutorial::StopTapPulse(const Ref<Label>& tap) {
    if (!tap) return;
    Tween::Stop(tap->Owner());
    // Undoes whatever size the stopped pulse left.
    tap->Owner().SetLocalScale(One);
}

void TypedTutorial::HideTapContinue(const Ref<Label>& tap) {
    StopTapPulse(tap);
    if (tap) tap->Owner().SetActive(false);
}

}  // namespace game
