/*
 * When the clip's action fires, arms double damage on the player's combo counter for numberOfMoves
 * moves, then heals that player's hero and shows the amount.
 */
#include "game/moves/attacks/damage_increase_movement_state.h"

#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/combo_manager.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/health.h"

namespace game {

void DamageIncreaseMovementState::PerformAction(CharacterMovement& character, CharacterPhysics&, int,
                                                const AnimationMessageData*) {
    const int player = character.PlayerNumber();
    const ComboManager* const combos = ComboManager::Find();
    if (numberOfMoves > 0 && combos)  // plain water only heals
        if (ComboCounter* const combo = combos->Counter(player)) combo->SetDoubleDamageFor(numberOfMoves);
    Unit* const hero = UnitManager::FindHero(player);
    // A healing of 0 ends here, without flash or number; the combo part above has already run.
    if (healing == 0 || !hero || !hero->Health()) return;
    hero->Health()->ReceiveHealing(static_cast<float>(healing));
    if (hero->Movement()->CharacterColors()) hero->Movement()->CharacterColors()->Flash();
    const Colour colour = healing > 0 ? Colour(0.3f, 0.7f, 1, 1) : Colour(1, 1, 1, 1);
    // The sign is turned round: healing 5 shows -5 in light blue, while healing -5 shows 5 in
    // white.
    if (EffectsController* const effects = EffectsController::Find())
        effects->MakeDamageNumber(-healing, character.Position() + Up * 0.8f, colour);
}

}  // namespace game
