// Drives one floor of a game that a player made: its waves come out of the elevator and through the windows, in place
// of the people whom the tower would send. When the last of them has fallen, the floor is complete. In any other game
// it removes itself.
#pragma once

#include "game/names.h"
#include "game/save/custom_game_data.h"
#include "game/tower/waves/enemy_type.h"

namespace game {

class CharacterMovementState;
class DelayedSpawnEnemies;
class Elevator;
class FloorHolder;

class CustomGameFloor : public Component {
    DESIGNED(CustomGameFloor, _hideLadders, _windowSpawnPositions, _includeElevatorSpawner, _windowSpawnStartState,
             _windowSpawnVelocity, _elevatorSpawnStartState, _elevatorSpawnVelocity)
public:
    bool HideLadders() const { return _hideLadders; }
    game::FloorHolder* FloorHolder() const { return _floorHolder.Get(); }
    bool IsComplete() const { return _isComplete; }

    void SetupWavesAndStartSpawning(const CustomFloorData& floorData);          // the hero has come
    DelayedSpawnEnemies* FindSpawnerForEnemyWave(const EnemyWave& wave) const;  // that could send it now, or none

    void OnCreate() override;
    void OnFrame() override;

private:
    using Spawners = std::vector<Ref<DelayedSpawnEnemies>>;
    DelayedSpawnEnemies& AddSpawner(const std::vector<Ref<SceneObject>>& places, Elevator* elevator);
    void BuildSpawners();
    void CountDownWaves();
    bool Release(const EnemyWave& wave) const;
    bool IsClear() const;

    bool _hideLadders = false;
    std::vector<Ref<SceneObject>> _windowSpawnPositions;
    bool _includeElevatorSpawner = true;
    Ref<CharacterMovementState> _windowSpawnStartState, _elevatorSpawnStartState;
    Vec3 _windowSpawnVelocity{6, 4, 0}, _elevatorSpawnVelocity{0, 0.2f, -1};

    Ref<game::FloorHolder> _floorHolder;
    Ref<SceneObject> _spawnerHolder;
    Spawners _leftWindowSpawners, _rightWindowSpawners, _allSpawners;
    Ref<DelayedSpawnEnemies> _elevatorSpawner, _allWindowsSpawner;
    std::vector<EnemyWave> _waves;  // those to come
    bool _isSpawningWaves = false;
    int _numWavesSpawned = 0;
    bool _isComplete = false;
};

}  // namespace game
