/*
 * Sets the health of a spawned object and adds to its damage bonus; without a Health it changes
 * nothing.
 */
#include "game/tower/waves/enemy_stat_override.h"

#include "game/combat/health.h"
#include "game/maths/math_utils.h"

namespace game {

void EnemyStatOverride::Apply(SceneObject& spawned, float hpOverride, float damageBonusOverride, float hpMultiplier,
                              float bossHpMultiplier) {
    Health* const health = spawned.GetComponentInChildren<Health>(/*includeInactive*/ true);
    if (!health) return;
    if (hpOverride > 0) health->SetMaxHealth(hpOverride);
    const float multiplier = health->isBoss ? bossHpMultiplier : hpMultiplier;
    // Comes after the override and works on top of it: 200 with a multiplier of 1.5 asks for 300.
    // A multiplier of 0 or less is ignored.
    if (multiplier > 0 && !Approximately(multiplier, 1)) health->SetMaxHealth(multiplier * health->maxHealth);
    health->damageBonus += damageBonusOverride;
}

}  // namespace game
