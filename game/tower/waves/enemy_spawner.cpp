/*
 * Runs extra waves as routines: SpawnBonusWave picks one kind at random, SpawnNeutralWave takes
 * the first, and both hand over to SpawnBonusEnemies. That shuts the elevator, opens it again
 * after a second and lets people out half a second apart, telling P2PGame of each. On a device
 * that may not spawn enemies it does nothing.
 */
#include "game/tower/waves/enemy_spawner.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_controller.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/waves/enemy_spawn_point.h"

namespace game {

void EnemySpawner::SpawnBonusWave(FloorHolder& floor, int count) {
    if (enemyPrefab.empty()) return Log::Warning("No enemies for a bonus wave", this);
    const int kind = Random::Range(0, static_cast<int>(enemyPrefab.size()));
    StartRoutine(SpawnBonusEnemies(enemyPrefab[static_cast<size_t>(kind)], &floor, count));
}

void EnemySpawner::SpawnNeutralWave(FloorHolder& floor, int count) {
    if (neutralPrefabs.empty()) return Log::Warning("Nobody for a neutral wave", this);
    StartRoutine(SpawnBonusEnemies(neutralPrefabs.front(), &floor, count));
}

// Takes its Refs by value because the routine goes on after its caller has returned. After each
// wait before the loop the elevator is tested again.
Routine EnemySpawner::SpawnBonusEnemies(Ref<Template> enemy, Ref<FloorHolder> floor, int count) {
    if (!P2PMode::CanSpawnEnemies())
        co_return;  // on the partner's device nobody would see them, or open the doors again
    const Ref<Elevator> elevator = floor->Owner().GetComponentInChildren<Elevator>();
    if (!elevator) {
        Log::Warning("No elevator for a wave to come out of", this);
        co_return;
    }
    elevator->CloseDoorsImmediate();
    if (ElevatorController* const elevators = ElevatorController::Find())
        elevators->DelayOpenElevatorUntil(static_cast<float>(Time::Now()) + 4);
    co_await Seconds(1);
    if (!elevator) co_return;  // the floor is gone

    // For 4 people that is 3.5 seconds. The first comes at 0.4 and the last at about 1.9, which
    // leaves some 1.6 seconds.
    elevator->OpenDoorsForDuration(static_cast<float>(count) * 0.5f + 1.5f, /*playerOpen*/ false);
    co_await Seconds(0.4f);  // or the first one would walk through the doors
    if (!elevator) co_return;
    Vec3 place = elevator->Owner().Position();
    place.y -= 1.5f;
    place.z = 2.75f;
    // Half a unit below the elevator's own position: 1.5 was taken off above and 1 comes back.
    const int waveFloor = FloorToInt((place.y + 1) / FloorHolder::StoreyHeight);
    for (int i = 0; i < count; ++i) {
        const UnitManager* const units = UnitManager::Find();
        // Tested before each one, so a neutral wave of 4 onto a floor with 2 neutrals stops after
        // two more if all of them live. Enemy waves meet the same test.
        if (!units || units->CountAliveOnFloor(waveFloor, FactionType::Neutral) >= MaxNeutralsPerFloor) co_return;
        SceneObject& copy = enemy->Copy(Placement{.position = place, .rotation = Owner().Rotation()});
        P2PGame::OnEnemySpawned(copy, *enemy);
        CharacterMovement* const fighter = copy.GetComponentInChildren<CharacterMovement>();
        if (!fighter) {
            Log::Error("Neutral prefab has no CharacterMovement: " + enemy->GetName(), this);
            co_return;
        }
        if (_exitElevatorState) fighter->PlayMovementState(_exitElevatorState, /*forceInterrupt*/ false);
        co_await Seconds(0.5f);
    }
}

}  // namespace game
