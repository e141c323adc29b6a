/*
 * Adds up small shifts of difficulty until they make a whole level, then leaves one of up to three
 * objects active.
 */
#include "game/tower/floors/activate_based_on_difficulty.h"

#include "game/coop/p2p_mode.h"
#include "game/progression/player_promotion.h"
#include "game/tower/floors/chance_of_place.h"

namespace game {

void ActivateBasedOnDifficulty::OnStart() {
    int level = PlayerPromotion::difficultyLevel;
    float fromPlace = ChanceOfPlace(Owner());
    // A reference, so outside P2P the remainder is carried on: steps of 0.4 give 0.4, 0.8, 1.2,
    // and the third lowers the level and leaves 0.2.
    float& chance = P2PMode::Active ? fromPlace : *_accumulatedChance;
    chance += _chanceToLowerDifficulty;
    if (chance >= 1) {
        chance -= 1;
        --level;
    } else if (chance <= -1) {
        chance += 1;
        ++level;
    }
    const Ref<SceneObject>& chosen = level <= 0 ? _difficulty0 : level == 1 ? _difficulty1 : _difficulty2;
    for (const Ref<SceneObject>& other : {_difficulty0, _difficulty1, _difficulty2})
        if (other && other != chosen) other->SetActive(false);
    if (chosen) chosen->SetActive(true);
}

}  // namespace game
