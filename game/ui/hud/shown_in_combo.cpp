/*
 * Shows the combo once its counter has reached the least number of hits.
 */
#include "game/ui/hud/shown_in_combo.h"

#include "engine/core/time.h"
#include "game/combat/combo_manager.h"

namespace game {

void ShownInCombo::OnFrame() {
    const ComboManager* const combos = ComboManager::Find();
    const ComboCounter* const combo = combos ? combos->Counter(playerNumber) : nullptr;
    const bool isShown = combo && combo->CurrentCombo() >= least;
    // Appears within 0.05 s of real time, but vanishes at once.
    if (_all) _all->alpha = isShown ? Clamp01(_all->alpha + Time::UnscaledDelta() / 0.05f) : 0;
}

}  // namespace game
