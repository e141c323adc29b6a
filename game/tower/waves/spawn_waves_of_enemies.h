// Sends help to a boss, wave after wave while he lives. How much health he has left decides who may come.
// They come however many there are: the others wait for _maxConcurrentEnemies in assets/scenes/managers.json.
#pragma once

#include "game/names.h"
#include "game/tower/waves/enemy_type.h"

namespace game {

class CharacterMovementState;
class Elevator;
class Health;

class SpawnWavesOfEnemies : public Component {
    DESIGNED(SpawnWavesOfEnemies, _untilDead, _delay, _spawnOutElevator, _enemyWaves, _spawnRate, _spawnPositions,
             _playStartState, _startVelocity)
public:
    void CalculateNextWave();

    void OnStart() override;
    void OnFrame() override;

private:
    void WaitForHero();
    void BeginWave();
    void SendOne();
    bool IsWatchedAlive() const;

    Ref<Health> _untilDead;           // the boss
    float _delay = 1;                 // seconds until the next wave
    Ref<Elevator> _spawnOutElevator;  // open while they come
    std::vector<EnemyWaveData> _enemyWaves;
    float _spawnRate = 0.5f;                        // seconds between two of a wave
    std::vector<Ref<SceneObject>> _spawnPositions;  // in turn
    Ref<CharacterMovementState> _playStartState;
    Vec3 _startVelocity{0, 0, 0};  // of those on the left; on the right they go the other way

    int _spawnCount = 0;
    bool _isSpawning = false;
    float _spawnCounter = 0;
    int _waveCount = 0;
    const EnemyWaveData* _currentWave = nullptr;  // one of _enemyWaves
    int _floor = 0;
};

}  // namespace game
