#include "game/moves/attacks/reload_movement_state.h"

#include "engine/core/log.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/combo_manager.h"
#include "game/combat/effects/effects_controller.h"
#include "game/progression/move_list_object.h"

namespace game {

// Walks the list from the next move on, and may come round several times: who lacks more than one round gets another.
static void Reload(MoveListObject& list, int current, int self, int& rounds) {
    const int count = list.MovesCount();
    for (int budget = count * (1 + rounds); budget >= 1 && rounds >= 1; budget -= 1) {
        if (current % count == self) {
            Log::Debug("Try to reload itself " + std::to_string(current) + " currentMoveIndex " + std::to_string(self));
        } else {
            MoveObject& move = *list.moves[static_cast<size_t>(current % count)];
            if (move.currentAmmo < move.maxAmmo) {
                move.ReloadOneAmmo();
                if (--rounds == 0) return;
            }
            budget -= 1;
        }
        ++current;
        if (budget <= 1) return;
    }
}

void ReloadMovementState::PerformAction(CharacterMovement& character, CharacterPhysics&, int,
                                        const AnimationMessageData*) {
    const int player = character.PlayerNumber();
    MoveListObject* const list = character.MoveList().Get();
    const UnitManager* const units = UnitManager::Find();
    if (list && list->MovesCount() > 0 && units) {
        const int count = list->MovesCount();
        const int current = std::max(0, units->GetMoveIndex(player));
        // Its own place is the one before the next move, but for empty moves that were passed over since.
        const int self = ComboIndex() >= 0 ? ComboIndex() % count : (current + count - 1) % count;
        Reload(*list, current, self, reloadForMovesCount);
    }
    const ComboManager* const combos = ComboManager::Find();
    if (upgradeForMovesCount > 0 && combos)
        if (ComboCounter* const combo = combos->Counter(player)) combo->SetUpgradedAmmoFor(upgradeForMovesCount);
    if (EffectsController* const effects = EffectsController::Find())
        effects->MakeYellowSparks((character.LeftHandEnd()->Position() + character.RightHandEnd()->Position()) * 0.5f,
                                  Up * 2.0f, 3, 8, 1);
}

}  // namespace game
