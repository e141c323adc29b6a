/*
 * Scales the Health beside it at the start, when the difficulty level is 1 or 2, and fills it up
 * to the new maximum.
 */
#include "game/combat/adjust_health_based_on_difficulty.h"

#include "game/combat/health.h"
#include "game/progression/player_promotion.h"

namespace game {

void AdjustHealthBasedOnDifficulty::OnStart() {
    Health* const health = GetComponent<Health>();
    const int level = PlayerPromotion::difficultyLevel;
    if (!health || (level != 1 && level != 2)) return;
    const float factor = level == 1 ? healthMultiplerAtDifficultyOne : healthMultiplerAtDifficultyTwo;
    // Kept to whole points: 33 * 1.3 = 42.9 becomes 43.
    health->maxHealth = static_cast<float>(RoundToInt(health->maxHealth * factor));
    health->SetCurrentHealth(health->maxHealth);
}

}  // namespace game
