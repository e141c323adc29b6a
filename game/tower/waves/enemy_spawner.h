// Sends extra people out of a floor's elevator when somebody asks for them: more enemies for who wants more, or
// colleagues who take his side.
#pragma once

#include "engine/core/asset.h"
#include "engine/core/routine.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"
#include "game/tower/waves/enemy_spawn_point.h"

namespace game {

class CharacterMovementState;

class FloorHolder;

class EnemySpawner : public SingletonBehaviour<EnemySpawner> {
    DESIGNED(EnemySpawner, enemyPrefab, neutralPrefabs, _exitElevatorState)
public:
    static constexpr int MaxNeutralsPerFloor = 4;  // a wave ends while so many stand on its floor

    std::vector<Ref<Template>> enemyPrefab;     // a wave is of one kind
    std::vector<Ref<Template>> neutralPrefabs;  // the first one comes
    std::vector<Ref<EnemySpawnPoint>> spawnPoints;

    void SpawnBonusWave(FloorHolder& floor, int count);
    void SpawnBonusWaveRandom(FloorHolder& floor, int count) { SpawnBonusWave(floor, count); }
    void SpawnNeutralWave(FloorHolder& floor, int count);
    Routine SpawnBonusEnemies(Ref<Template> enemy, Ref<FloorHolder> floor, int count);
    void RegisterSpawnPoint(EnemySpawnPoint& point) { spawnPoints.emplace_back(&point); }

private:
    Ref<CharacterMovementState> _exitElevatorState;
};

}  // namespace game
