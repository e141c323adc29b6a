// Sends people onto a floor, one after another, some time after a hero has come. Until then, and while the last have
// not come out, the floor's elevator doesn't lead on. Switched off means finished.
#pragma once

#include "game/tower/floors/floor_info.h"
#include "game/tower/waves/enemy_stat_override.h"

namespace game {

class CharacterMovement;
class CharacterMovementState;
class Elevator;

class DelayedSpawnEnemies : public Component {
    DESIGNED(DelayedSpawnEnemies, _delay, _enemyCount, _spawnOutElevator, enemyPrefabs, _spawnRate, _spawnPositions,
             _playStartState, _startVelocity, _onlySpawnOnHeroFloor, _requireDifficulty)
public:
    Templates enemyPrefabs;  // in turn

    void Setup(float delay, int enemyCount, Templates characterMovements, float spawnRate, const EnemyStats& stats);
    void SetupForCustomGame(const std::vector<Ref<SceneObject>>& spawnPositions, Elevator* spawnOutElevator,
                            CharacterMovementState* playStartState, Vec3 startVelocity);
    void ChangePropertiesAndRespawn(float delay, int enemyCount, const Template& enemyPrefab);
    bool HasFinished() const { return !IsEnabled() || (_delay <= 0 && _spawnCount >= _enemyCount); }

    // The guest of two devices: the host has sent one. False when he does not come out of this elevator.
    bool NoteSent(const Elevator& elevator);

    void OnStart() override;
    void OnFrame() override;

private:
    bool MayBegin() const;
    void Wait();
    void CountDown();
    bool HasRoom() const;
    bool OpensDoorsAgain() const;
    void Send();
    void SendOne();
    void HoldElevator() const;

    float _delay = 1;  // seconds from the hero's arrival to the first of them
    int _enemyCount = 4;
    Ref<Elevator> _spawnOutElevator;                // none: the one below this object
    float _spawnRate = 0.5f;                        // seconds between two
    std::vector<Ref<SceneObject>> _spawnPositions;  // in turn
    Ref<CharacterMovementState> _playStartState;
    Vec3 _startVelocity{0, 0, 0};  // of those on the left; on the right they go the other way
    bool _onlySpawnOnHeroFloor = true;
    int _requireDifficulty = 0;

    int _spawnCount = 0;
    bool _isSpawning = false;
    float _spawnCounter = 0;
    int _floor = 0;
    Ref<Elevator> _elevator;
    EnemyStats _stats;
};

}  // namespace game
