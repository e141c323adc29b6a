// Gives somebody who was just sent in another health and strength.
#pragma once

#include "game/names.h"

namespace game {

struct EnemyStats {
    bool overrideStats = false;  // or all the rest is left alone
    float hpOverride = 0;        // 0: his own
    float damageBonusOverride = 0;
    float hpMultiplier = 1;
    float bossHpMultiplier = 1;  // a boss takes this one instead
};

struct EnemyStatOverride {
    static void Apply(SceneObject& spawned, float hpOverride, float damageBonusOverride, float hpMultiplier,
                      float bossHpMultiplier);
    static void Apply(SceneObject& spawned, const EnemyStats& stats) {
        if (stats.overrideStats)
            Apply(spawned, stats.hpOverride, stats.damageBonusOverride, stats.hpMultiplier, stats.bossHpMultiplier);
    }
};

}  // namespace game
