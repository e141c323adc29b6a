/*
 * Types three fixed lines into a panel after the first click on one of the buttons, and saves at
 * the end that they were seen. Run takes the lines in turn: StartTyping hides the letters, Type
 * uncovers some each frame, and a tap shows the rest. _typing links them: Type clears it when the
 * last letter stands, Run when a tap comes, and the next Type call then finishes the line.
 */
#include "game/ui/speech/hero_skin_first_time_tutorial.h"

#include <array>

#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "engine/input/input.h"
#include "engine/text/utf8.h"
#include "game/save/game_prefs.h"

namespace game {

static const std::string SeenKey = "HasSeenHeroSkinTutorial";
static const std::array<std::string, 3> Steps = {
    "Equipping heroes will help you earn money.",
    "You will need to open the game daily to claim rewards based on the heroes you have equipped.",
    "You will receive heroes through gameplay and daily logins."};

void HeroSkinFirstTimeTutorial::ResetSeenFlag() {
    GamePrefs::DeleteKey(SeenKey);
    GamePrefs::Save();
}

void HeroSkinFirstTimeTutorial::OnCreate() {
    if (panel) panel->SetActive(false);
    for (const Ref<Button>& button : openButtons)
        if (button) button->Clicked().Add(this, &HeroSkinFirstTimeTutorial::Open);
}

void HeroSkinFirstTimeTutorial::OnDestroy() {
    for (const Ref<Button>& button : openButtons)
        if (button) button->Clicked().Remove(this, &HeroSkinFirstTimeTutorial::Open);
    // The prompt's pulse has no end of its own, so it is stopped here.
    if (tapContinue) Tween::Stop(tapContinue->Owner());
}

void HeroSkinFirstTimeTutorial::Open() {
    if (GamePrefs::GetInt(SeenKey) == 0 && !_running.IsRunning() && text && panel) _running = StartRoutine(Run());
}

// A tap, or the key that confirms: who plays with keys has no finger on the screen.
static bool IsTapped() {
    for (const Pointer& pointer : Input::Pointers())
        if (pointer.wasPressed) return true;
    const std::shared_ptr<const Controller> pad = Input::LastController();
    return Input::WasPressed(Key::Return) || Input::WasPressed(Key::Space) ||
           (pad && pad->WasPressed(ControllerButton::Action1));
}

Routine HeroSkinFirstTimeTutorial::Run() {
    co_await NextFrame();  // the click that opened the screen belongs to no line
    panel->SetActive(true);
    for (const std::string& line : Steps) {
        StartTyping(line);
        Type();
        while (_typing) {
            co_await NextFrame();
            if (IsTapped()) _typing = false;  // the rest at once
            Type();
        }
        // Waiting a frame before looking keeps the tap that showed the rest from also skipping the
        // line.
        do co_await NextFrame();
        while (!IsTapped());
    }
    ShowPrompt(false);
    panel->SetActive(false);
    GamePrefs::SetInt(SeenKey, 1);
    GamePrefs::Save();
}

void HeroSkinFirstTimeTutorial::StartTyping(const std::string& line) {
    ShowPrompt(false);
    text->SetText(line);
    _letters = text->LetterCount();
    // If the label reports no letters, the line itself is counted; with 0 Type would show it whole
    // at once.
    if (_letters <= 0) _letters = static_cast<int>(CountLetters(line));
    text->SetVisibleLetters(0);
    _typing = true;
    _due = 0;
    _shown = 0;
}

void HeroSkinFirstTimeTutorial::Type() {
    if (_typing) {
        // Only whole letters are uncovered and the fraction is kept: 2.5 due shows two and leaves
        // 0.5 for the next frame.
        for (_due += TypeCharsPerSecond * Time::UnscaledDelta(); _due >= 1 && _shown < _letters; --_due) ++_shown;
        text->SetVisibleLetters(_shown);
        if (_shown < _letters) return;
    }
    _typing = false;
    // -1 lifts the limit on visible letters.
    text->SetVisibleLetters(-1);
    ShowPrompt(true);
}

void HeroSkinFirstTimeTutorial::ShowPrompt(bool isShown) {
    if (!tapContinue) return;
    SceneObject& prompt = tapContinue->Owner();
    Tween::Stop(prompt);
    // A pulse stopped halfway leaves the prompt at an odd size, from which the next would start.
    prompt.SetLocalScale(One);
    prompt.SetActive(isShown);
    if (isShown) Tween::Scale(prompt, PulseScale, PulseDuration).Ease(EasingType::SineInOut).Yoyo().Unscaled();
}

}  // namespace game
