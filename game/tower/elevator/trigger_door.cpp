/*
 * Turns a door into a lit exit once the enemies are gone. OnFrame watches their number and calls
 * BecomeExit; Use then saves progress and loads the next scene after a short wait.
 */
#include "game/tower/elevator/trigger_door.h"

#include "engine/core/time.h"
#include "game/character/unit_manager.h"
#include "game/progression/experience.h"
#include "game/progression/game_progress_manager.h"

namespace game {

void TriggerDoor::OnFrame() {
    if (!_becomeExitWhenAllEnemiesDead || _isLevelExit || Time::SinceSceneLoad() <= 1) return;
    UnitManager* const units = UnitManager::Find();
    if (!units || units->noOfEnemies > 0) return;
    // A zero in the stored number only prompts a recount. The fresh figure decides, since
    // BecomeExit is not taken back here.
    units->CalculateNumberOfEnemies();
    if (units->noOfEnemies <= 0) BecomeExit();
}

void TriggerDoor::BecomeExit() {
    _isLevelExit = true;
    for (const Ref<MeshRenderer>& shown : _rendererStrongGlow) shown->SetMaterial(_materialStrongGlow);
    for (const Ref<MeshRenderer>& shown : _rendererMildGlow) shown->SetMaterial(_materialMildGlow);
    if (text) text->SetColour({1, 0.7f, 0.4f, 1});
    Activate();
}

void TriggerDoor::Activate() {
    if (_activeDoor) _activeDoor->SetActive(true);
}

void TriggerDoor::Use() {
    StartRoutine(LevelTransitionRoutine(0.5f));
}

Routine TriggerDoor::LevelTransitionRoutine(float delay) {
    // Saved before the wait, so it is done even if the routine is cut short during the delay.
    if (GameProgressManager* const progress = GameProgressManager::Find()) progress->SaveProgress();
    co_await Seconds(delay);
    if (Experience* const experience = Experience::Find()) experience->NextScene().Load();
}

}  // namespace game
