// Whether two devices play one run together. Everything here answers for one device until that is so.
#pragma once

#include "game/combat/health.h"

namespace game {

class ElevatorEnterTrigger;
class FloorHolder;

struct P2PMode {
    inline static bool Active = false;
    inline static int LocalPlayerIndex = 0;  // 0 the host, 1 the guest
    inline static bool ApplyingRemoteDamage = false;
    inline static bool SpawningPuppet = false;
    static void ApplyFallbackEnemyHp(Health&) {}
    static bool NearAnyAliveHero(Vec3 /*position*/, float /*rangeY*/) { return false; }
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
    static bool IsLocalHeroDead() { return false; }

    // ---- the meeting at the elevator
    static bool IsLocalInsideElevator(const ElevatorEnterTrigger&) { return false; }
    static bool OnElevatorButton(ElevatorEnterTrigger&, const std::vector<Ref<CharacterMovement>>&) { return true; }
    static bool OnElevatorTransitionStarted(ElevatorEnterTrigger&) { return false; }
    static void OnHostOpenedElevator(const FloorHolder&) {}
};

}  // namespace game
