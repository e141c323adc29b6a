// Who is in the tower: every fighter, in the order in which they came, and who stands near whom.
#pragma once

#include "game/character/unit.h"
#include "game/foundation/singleton_behaviour.h"

namespace game {

class UnitManager : public SingletonBehaviour<UnitManager> {
    DESIGNED(UnitManager)
public:
    static constexpr int CallOrder = -50;  // before the first unit looks for it

    using Units = std::vector<Unit*>;

    std::vector<Ref<Unit>> allUnits;

    void RegisterUnit(Unit& unit);
    void RemoveUnit(const Unit& unit);

    static Unit* FindHero();  // the local one; none in a scene without a tower
    Unit* GetHero() const;
    Unit* GetHero(int playerNumber) const;
    Unit* GetOtherHero(int thisPlayerNum) const;
    Vec3 GetHeroCenter() const;  // of those that live or lived a second ago; zero without any
    int GetMoveIndex(int heroIndex) const;
    bool IsHeroHurt() const;
    bool IsHeroSeriouslyHurt() const;
    bool IsHeroNearby(Vec3 worldCenterOfMass, float distance) const;

    // Hostile to the one who looks. A direction is +1 right (0 counts as right) or -1 left.
    Unit* FindNearestEnemyUnit(const Unit& lookingUnit, int xDirection, float sightXDistance,
                               float sightYDistance) const;
    Unit* FindNearestEnemyUnit(const Unit& lookingUnit, int xDirection,
                               int floorNumber) const;  // direction 0: both sides
    Unit* GetClosestEnemyOnFloor(const Unit* lookingUnit, int direction) const;
    Unit* GetFurthestEnemyOnFloor(const Unit* lookingUnit, int direction) const;
    Units GetAllEnemiesOnFloor(const Unit* lookingUnit, bool includeDead) const;
    Units GetNearbyEnemiesOnFloor(const Unit* lookingUnit, float xRange, bool includeDead) const;
    Unit* GetNearbyEnemy(const Unit* lookingUnit, float xRange, bool includeDead) const;
    int CountAliveOnFloor(int floor, FactionType faction) const;
    int NumberOfEnemiesOnFloor(int floor, int floorCount, FactionType lookingFaction) const;

    // A pacifist leaves his enemies behind, and may come back to them.
    void TriggerSkippedEnemies(Unit& heroUnit, int oldFloor, int healAmount);
    void CheckForAlreadySkippedEnemiesOnOldFloor(Unit& heroUnit, int returnedToFloor);

private:
    template <class Wanted>
    Units Collect(Wanted&& wanted) const {
        Units found;
        for (const Ref<Unit>& unit : allUnits)
            if (unit && wanted(*unit)) found.push_back(unit.Get());
        return found;
    }
    Units Heroes() const;
};

}  // namespace game
