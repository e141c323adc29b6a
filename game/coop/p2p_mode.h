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

    // ---- the elevator: both players ride together
    static bool IsLocalHeroDead() { return false; }
    static bool IsLocalInsideElevator(const ElevatorEnterTrigger&) { return false; }  // and waits for the other
    // Whether the ride begins with this press; else it only took the hero in or out.
    static bool OnElevatorButton(ElevatorEnterTrigger&, std::vector<Ref<CharacterMovement>>&) { return true; }
    // Adds who else rides. Whether the local hero was inside already.
    static bool OnElevatorTransitionStarted(ElevatorEnterTrigger&, std::vector<Ref<CharacterMovement>>&) {
        return false;
    }
    static void OnHostOpenedElevator(const Ref<FloorHolder>&) {}  // the other device opens it as well
};

}  // namespace game
