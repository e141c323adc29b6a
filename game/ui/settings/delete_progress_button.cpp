/*
 * Shows or hides the question whether the player is sure; DeleteProgress logs a line and flips the
 * same switch, leaving the stored progress alone.
 */
#include "game/ui/settings/delete_progress_button.h"

#include "engine/core/log.h"
#include "engine/ui/event_system.h"

namespace game {

void DeleteProgressButton::ToggleYouSureScreen() {
    _areYouSure = !_areYouSure;
    if (!_areYouSure) EventSystem::Select(nullptr);
    if (_youSurePopUp) _youSurePopUp->SetActive(_areYouSure);
}

void DeleteProgressButton::DeleteProgress() {
    Log::Info(" *********************  DELETE PLAYER PREFS ");
    ToggleYouSureScreen();
}

}  // namespace game
