/*
 * Fades a group in while the player's combo is long enough and out otherwise, which includes
 * having no counter at all.
 */
#include "game/ui/shown_in_combo.h"

#include "engine/core/time.h"
#include "game/combat/combo_manager.h"

namespace game {

void ShownInCombo::OnFrame() {
    const ComboCounter* const combo =
        ComboManager::HasInstance() ? ComboManager::Instance()->Counter(playerNumber) : nullptr;
    const bool isShown = combo && combo->CurrentCombo() >= least;
    // A full fade takes 0.05 s in and 0.15 s out: a frame of 10 ms adds 0.2.
    const float fade = Time::UnscaledDelta() / (isShown ? 0.05f : 0.15f);
    if (_all) _all->alpha = Clamp01(_all->alpha + (isShown ? fade : -fade));
}

}  // namespace game
