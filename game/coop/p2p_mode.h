// Whether two devices play one run together. Everything here answers for one device until that is so.
#pragma once

#include "game/combat/health.h"

namespace game {

struct P2PMode {
    inline static PerProgram<bool> Active;
    inline static PerProgram<int> LocalPlayerIndex;  // 0 the host, 1 the guest
    inline static PerProgram<bool> ApplyingRemoteDamage;
    inline static PerProgram<bool> SpawningPuppet;
    static void ApplyFallbackEnemyHp(Health&) {}
};

// The mark of a fighter that the other device owns, or mirrors.
class P2PNetUnit : public Component {
    DESIGNED(P2PNetUnit)
public:
    bool IsPuppet = false;
};

struct P2PGame {
    static bool TryForwardDamage(Health&, const Damage&) { return false; }
    static int OnAuthoritativeDeath(Health&, const Damage&) { return -1; }
    static void OnLocalHeroDied(Health&) {}
};

}  // namespace game
