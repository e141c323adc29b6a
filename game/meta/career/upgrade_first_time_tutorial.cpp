/*
 * Runs a typed tutorial in two steps when the upgrade button is clicked, until SeenKey is saved.
 * The first panel explains, the second stays until a click or until the plan is closed.
 */
#include "game/meta/career/upgrade_first_time_tutorial.h"

#include "game/meta/career/passive_new_manager.h"
#include "game/save/game_prefs.h"

namespace game {

void UpgradeFirstTimeTutorial::OnCreate() {
    for (const Ref<SceneObject>& panel : {panel1, panel2})
        if (panel) panel->SetActive(false);
    if (upgradeButton) upgradeButton->Clicked().Add(this, &UpgradeFirstTimeTutorial::OnUpgradeClicked);
}

void UpgradeFirstTimeTutorial::OnDestroy() {
    if (upgradeButton) upgradeButton->Clicked().Remove(this, &UpgradeFirstTimeTutorial::OnUpgradeClicked);
    StopTapPulse(tapContinue1);
    StopTapPulse(tapContinue2);
}

void UpgradeFirstTimeTutorial::OnUpgradeClicked() {
    // The panels and texts are checked here because Run uses them unasked. A second click while it
    // runs starts nothing.
    if (GamePrefs::GetInt(SeenKey) == 0 && !_running.IsRunning() && panel1 && text1 && panel2 && text2)
        _running = StartRoutine(Run());
}

bool UpgradeFirstTimeTutorial::IsPopupOpen() const {
    // Without a manager or popup to ask, the plan counts as open, so the steps aren't cut short.
    return !manager || !manager->popup || manager->popup->IsActiveInHierarchy();
}

Routine UpgradeFirstTimeTutorial::Run() {
    co_await NextFrame();  // the plan opens meanwhile
    panel1->SetActive(true);
    {
        // Lives for this block only, so it is gone before the second step asks for a click on the
        // card.
        const TakesKeys quiet;
        co_await TypeAndWaitClick(text1, tapContinue1, Step1TextA);
        co_await TypeAndWaitClick(text1, tapContinue1, Step1TextB);
    }
    HideTapContinue(tapContinue1);
    panel1->SetActive(false);
    if (!IsPopupOpen()) co_return;  // he has seen nothing yet: it comes again

    // Lets a frame pass, so that the click that ended the first step isn't taken for the one that
    // ends the second.
    co_await NextFrame();
    panel2->SetActive(true);
    Routine typing = TypeText(text2, tapContinue2, Step2Text);
    while (!ClickedThisFrame() && IsPopupOpen()) {
        // The typing is moved on by hand, one step a frame, so that a click or the closing of the
        // plan can end the loop in the middle of the text.
        if (!typing.HasEnded()) typing.MoveNext();
        co_await NextFrame();
    }
    HideTapContinue(tapContinue2);
    panel2->SetActive(false);
    GamePrefs::SetInt(SeenKey, 1);
    GamePrefs::Save();
}

}  // namespace game
