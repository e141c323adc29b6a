/*
 * Plays the derived class's lines in a panel after a click on one of the buttons, and saves under
 * its key that they were seen. The key is written only after the last line, so a run that was cut
 * short starts again at the next click.
 */
#include "game/ui/speech/first_time_tutorial.h"

#include "game/save/game_prefs.h"

namespace game {

void FirstTimeTutorial::Forget(const std::string& seenKey) {
    GamePrefs::DeleteKey(seenKey);
    GamePrefs::Save();
}

void FirstTimeTutorial::OnCreate() {
    if (panel) panel->SetActive(false);
    for (const Ref<Button>& button : openButtons)
        if (button) button->Clicked().Add(this, &FirstTimeTutorial::OnOpenClicked);
}

void FirstTimeTutorial::OnDestroy() {
    for (const Ref<Button>& button : openButtons)
        if (button) button->Clicked().Remove(this, &FirstTimeTutorial::OnOpenClicked);
    StopTapPulse(tapContinue);
}

void FirstTimeTutorial::OnOpenClicked() {
    // Run uses text and panel unchecked, so they are tested here. Clicks during a run are ignored.
    if (GamePrefs::GetInt(Key()) == 0 && !_running.IsRunning() && text && panel) _running = StartRoutine(Run());
}

Routine FirstTimeTutorial::Run() {
    co_await NextFrame();  // the click that opened the screen belongs to no line
    panel->SetActive(true);
    for (const char* const line : Lines()) {
        co_await TypeAndWaitClick(text, tapContinue, line);
    }
    HideTapContinue(tapContinue);
    panel->SetActive(false);
    GamePrefs::SetInt(Key(), 1);
    GamePrefs::Save();
}

}  // namespace game
