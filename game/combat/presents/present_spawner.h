// Decides when a present appears, where, and what is in it: mostly what the heroes need just now.
#pragma once

#include "engine/core/asset.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class BonusPresentSpawnPoint;
class FloorHolder;

class PresentSpawner : public SingletonBehaviour<PresentSpawner> {
    DESIGNED(PresentSpawner, _promotionPresentPrefab, _healthPresentPrefab, _ammoPresentPrefab, _trapPresentPrefab,
             _xpPresentPrefab)
public:
    void RegisterPresentSpawnPoint(BonusPresentSpawnPoint& point);

    void SpawnPresent(FloorHolder* floor, bool forceHealth);  // without a floor: on the heroes' way up

    // ---- the steps of it
    Ref<Template> ChoosePresent(const FloorHolder* floor) const;
    BonusPresentSpawnPoint* GetFurthestSpawnPoint();
    BonusPresentSpawnPoint* GetSpawnPointOnFloor(const FloorHolder& floor);

    // ---- games that players made
    void SpawnPromotionPresentForCustomGame(BonusPresentSpawnPoint* point);
    void SpawnPresentAtEndOfFloor(BonusPresentSpawnPoint* point, int currentFloor);

    void OnFrame() override;

private:
    using Points = std::vector<Ref<BonusPresentSpawnPoint>>;
    void ConsiderPromotionPresent();
    BonusPresentSpawnPoint* FirstPoint() const;
    void Place(const Template& present, const BonusPresentSpawnPoint& point, FloorHolder* floor) const;

    Ref<Template> _promotionPresentPrefab, _healthPresentPrefab, _ammoPresentPrefab, _trapPresentPrefab,
        _xpPresentPrefab;

    Points _presentSpawnPoints;  // as they came
    Ref<Template> _lastPresentPrefab;
    Ref<BonusPresentSpawnPoint> _lastSpawnPoint;
    int _lastPromotionToSpawnPresentOn = 0;  // counted in promotion doors
    int _spawnPresentCount = 0;
    float _spawnDelay = 0.5f;
};

}  // namespace game
