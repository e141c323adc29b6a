// Whether two devices play one run together. Everything here answers for one device until that is so, so nobody needs
// to ask first.
#pragma once

#include "engine/core/per_program.h"
#include "engine/core/random.h"
#include "game/combat/health.h"
#include "game/tower/floors/floor_info.h"

namespace game {

class ElevatorEnterTrigger;
class FloorHolder;

struct P2PMode {
    inline static PerProgram<bool> Active;
    inline static PerProgram<bool> IsClient;  // not the device that builds the tower and sends the enemies
    inline static PerProgram<int> Seed;
    inline static PerProgram<int> LocalPlayerIndex;  // 0 the host, 1 the guest
    inline static PerProgram<bool> ApplyingRemoteDamage;
    inline static PerProgram<bool> ApplyingRemoteProp;
    inline static PerProgram<bool> SpawningPuppet;

    // What both devices must draw alike happens between these two.
    static Random::State BeginFloorRandom(int floorIndex);
    static void EndFloorRandom(const Random::State& saved) { Random::SetState(saved); }

    static bool CanSpawnEnemies() { return !Active; }  // of two, only a host whose guest is ready
    static bool AnyHeroOnFloor(int floor);
    static int GenerationFloor(int localHeroFloor) { return localHeroFloor; }  // or the other's, who is higher
    static float LowestHeroY(float fallback);
    static Unit* PickAnchorHero(Unit* hero);  // the highest who lives, or the given one
    static bool NearAnyAliveHero(Vec3 position, float range);
    static void ApplyFallbackEnemyHp(Health&) {}
    static Templates ResolveEnemyNames(const std::vector<std::string>&) { return {}; }
    static const std::vector<Ref<FloorInfo>>& ResolveFloorInfos(const std::vector<Ref<FloorInfo>>& list) {
        return list;
    }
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

    // ---- what the other device mirrors
    static void OnHostGeneratedFloors(int /*generatedFromFloor*/, float /*generateUntilY*/, float /*removeBelowY*/) {}
    static void OnFloorCreated(FloorHolder&, int /*floorListIndex*/) {}
    static void OnEnemySpawned(SceneObject& /*spawned*/, const Template&) {}
    static void OnEnemyUnitAwake(Unit&) {}
    static void OnPropBroken(SceneObject& /*prop*/, Vec3 /*velocity*/) {}
};

struct P2PCoopAccess {
    static void GrantHostTickets(int count);
};

}  // namespace game
