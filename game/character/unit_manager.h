// Who is in the tower: every fighter, in the order in which they came, and who stands near whom.
//
//   unit_manager.cpp         the lists, the heroes, and what a floor-wide move or a pacifist does to all
//   unit_manager_search.cpp  who is near whom
#pragma once

#include "engine/core/routine.h"
#include "engine/physics/collider.h"
#include "game/character/unit.h"
#include "game/foundation/singleton_behaviour.h"

namespace game {

class UnitManager : public SingletonBehaviour<UnitManager> {
    DESIGNED(UnitManager, _maxConcurrentEnemies)
public:
    static constexpr int CallOrder = -50;  // before the first unit looks for it

    using Units = std::vector<Unit*>;

    std::vector<Ref<Unit>> allUnits;
    int noOfEnemies = 0;  // as they came: who changes sides still counts

    void RegisterUnit(Unit& unit);
    void RemoveUnit(const Unit& unit);
    void CalculateNumberOfEnemies() { noOfEnemies = static_cast<int>(_allEnemies.size()); }
    int MaxConcurrentEnemies() const { return _maxConcurrentEnemies; }
    bool HasRoomForMoreEnemies() const;  // counts those whom the heroes can reach
    static bool IsEnemy(FactionType thisFaction, FactionType otherFaction) {
        return IsHostile(thisFaction, otherFaction);
    }

    // ---- heroes; all of these may be none
    const std::vector<Ref<Unit>>& AllHeroes() const { return _allHeroes; }
    static Unit* FindHero();  // the local one; none in a scene without a tower
    static Unit* FindHero(int playerNumber);
    Unit* GetHero() const;
    Unit* GetHero(int playerNumber) const;
    Unit* GetOtherHero(int thisPlayerNum) const;
    Unit* GetHighestHero();
    static bool IsPuppetInP2P(const Unit* hero);
    Vec3 GetHeroCenter() const;  // of those that live or lived a second ago; zero without any
    int GetMoveIndex(int heroIndex) const;
    int GetCurrentlyPerformingMoveOrMoveIndex(int heroIndex) const;
    bool IsHeroHurt() const;
    bool IsHeroSeriouslyHurt() const;
    bool IsHeroNearby(Vec3 worldCenterOfMass, float distance) const;

    // ---- those whom the one who looks fights. A direction is +1 right (x 0 counts as right) or -1 left.
    Unit* FindNearestEnemyUnit(const Unit& lookingUnit, float sightDistance) const;
    Unit* FindNearestEnemyUnit(const Unit& lookingUnit, int xDirection, float sightXDistance,
                               float sightYDistance) const;
    Unit* FindNearestEnemyUnit(const Unit& lookingUnit, int xDirection,
                               int floorNumber) const;  // direction 0: both sides
    Unit* GetClosestEnemyOnFloor(const Unit* lookingUnit, int direction) const;
    Unit* GetFurthestEnemyOnFloor(const Unit* lookingUnit, int direction) const;
    Units GetAllEnemiesOnFloor(int floor, FactionType lookingFaction, bool includeDead) const;
    Units GetAllEnemiesOnFloor(const Unit* lookingUnit, bool includeDead) const;
    Units GetAllEnemiesOnFloorInDirection(const Unit& lookingUnit, int direction) const;  // 0: both sides
    Units GetNearbyEnemiesOnFloor(const Unit* lookingUnit, float xRange, bool includeDead) const;
    Unit* GetNearbyEnemy(const Unit* lookingUnit, float xRange, bool includeDead) const;
    int NumberOfEnemiesOnFloor(int floor, int floorCount, FactionType lookingFaction) const;

    // ---- by side alone
    Units GetAllOtherUnitsOnFloor(int floor, const Unit* searchingUnit, bool includeDead) const;
    int CountAliveOnFloor(int floor, FactionType faction) const;
    int NumberOfOthersOnFloor(int floor, int floorCount, FactionType lookingFaction) const;
    std::vector<Health*> GetAllEnemyHealthsInColliders(const std::vector<Collider*>& colliders,
                                                       const Unit& searchingUnit) const;
    Units GetAllEnemyUnitsInColliders(const std::vector<Collider*>& colliders, const Unit& searchingUnit) const;

    // A pacifist leaves his enemies behind, and may come back to them.
    void TriggerSkippedEnemies(Unit& heroUnit, int oldFloor, int healAmount);
    void CheckForAlreadySkippedEnemiesOnOldFloor(Unit& heroUnit, int returnedToFloor);

    // Runs outwards from the one who shouts, until it has reached everybody on the floor.
    void CauseHeadachesAcrossFloor(Unit& sourceUnit) { StartRoutine(HeadacheWave(sourceUnit)); }

private:
    template <class Wanted>
    Units Collect(Wanted&& wanted) const {
        Units found;
        for (const Ref<Unit>& unit : allUnits)
            if (unit && wanted(*unit)) found.push_back(unit.Get());
        return found;
    }
    Routine HeadacheWave(Ref<Unit> source);
    bool CanBeReached(const Unit& enemy) const;

    int _maxConcurrentEnemies = 7;  // the tower's own number stands in scenes/managers.json

    std::vector<Ref<Unit>> _allHeroes, _allEnemies;
    Ref<Unit> _highestHero;
};

}  // namespace game
