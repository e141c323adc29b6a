// One floor of the tower, a copy of a room: its number, its elevator, its things, and the people at its desks, who get
// up when a hero comes near.
#pragma once

#include "game/tower/floors/floor_info.h"
#include "game/tower/waves/enemy_stat_override.h"

namespace engine {
class TextInWorld;
}

namespace game {

class CharacterMovement;
class CharacterMovementState;
class CustomGameFloor;
class DelayedSpawnEnemies;
class Elevator;
class OfficeChair;

class FloorHolder : public Component {
    DESIGNED(FloorHolder, height, textFloor, _ladderCeilingFill, _standaloneDummies, _leftEdgeDummies,
             _rightEdgeDummies, _canRevealPromotionDoor, _canSpawnPromotionPresents, _workStates, _workersWait)
public:
    static constexpr int CallOrder = -10;  // what stands in the room asks for its floor
    static constexpr float StoreyHeight = 4;
    static bool IsBetweenWalls(Vec3 place) { return std::fabs(place.x) < 8; }  // of any floor

    float height = StoreyHeight;  // of all its storeys
    int indexFloor = 0;           // in the chapter's list of floors: the lowest is 0
    bool bonusEnemy = false;      // drawn by lot: more people come before its elevator opens

    game::Elevator* Elevator() const { return _elevator.Get(); }  // none in a room without one
    int FloorNumber() const { return _floorNumber; }              // a storey of the world; -1 until it has started
    bool HasElevatorUp() const { return _hasElevatorUp; }
    bool CanRevealPromotionDoor() const { return _canRevealPromotionDoor; }
    bool CanSpawnPromotionPresents() const { return _canSpawnPromotionPresents; }
    game::FloorInfo* FloorInfo() const { return _floorInfo.Get(); }
    game::CustomGameFloor* CustomGameFloor() const { return _customGameFloor.Get(); }
    float Base() const { return Owner().Position().y; }
    int Storeys() const { return RoundToInt(height / StoreyHeight); }
    bool AlwaysUsesElevator() const { return _floorInfo && _floorInfo->alwaysUseElevator; }
    bool HaveAllDelayedEnemiesSpawned() const;

    // ---- for the generator, in this order
    void SetFloorInfo(game::FloorInfo* floorInfo) { _floorInfo = floorInfo; }
    void SetTextFloor(int num);
    // They come out one a frame, as soon as a hero is a storey below, and only while there is room for more enemies.
    void SpawnWorkers(int startingIndex, const Templates& workerPrefabs, float height, int countEnemyNew,
                      const EnemyStats& stats);
    bool HaveAllWorkersCome() const { return !_workersPending; }
    void SetElevatorUp() { _hasElevatorUp = true; }
    void HideLadders();
    void SpawnProps(int startingIndex, Templates leftEdgePrefabs, Templates rightEdgePrefabs,
                    Templates standalonePrefabs);

    void SpawnOneWorker(int index, const Templates& workerPrefabs, float height, const EnemyStats& stats);
    float RandomPosEnemy() const;  // an x with neither a ladder nor anybody near
    static Templates RemoveWaterCoolersFromPrefabArray(const Templates& prefabArray);

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    using Places = std::vector<Ref<SceneObject>>;
    bool IsHeroNear() const;
    OfficeChair* FindFreeDesk() const;
    void SeatAtDesk(CharacterMovement& worker, OfficeChair& chair, int index) const;

    Ref<TextInWorld> textFloor;
    Ref<Template> _ladderCeilingFill;
    Places _standaloneDummies, _leftEdgeDummies, _rightEdgeDummies;
    bool _canRevealPromotionDoor = true, _canSpawnPromotionPresents = true;
    std::vector<Ref<CharacterMovementState>> _workStates;  // of those who find a free desk, in turn
    bool _workersWait = false;  // for a hero to come up; else they go down to meet him, through whatever is in the way

    int _floorNumber = -1;
    bool _hasElevatorUp = false;
    Ref<game::Elevator> _elevator;
    std::vector<Ref<DelayedSpawnEnemies>> _delayedEnemySpawners;
    Ref<game::FloorInfo> _floorInfo;
    Ref<game::CustomGameFloor> _customGameFloor;

    bool _workersPending = false, _workersTriggered = false;
    int _pendingStartingIndex = 0;
    Templates _pendingWorkerPrefabs;
    float _pendingHeight = 0;
    int _pendingCountEnemy = 0, _pendingSpawnedSoFar = 0;
    EnemyStats _pendingStats;
};

}  // namespace game
