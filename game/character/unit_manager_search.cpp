/*
 * Answers who is near, who is on a floor and how many they are, from the manager's list of units.
 * A search for the nearest or furthest unit gives Least a measure that returns Infinity for
 * whoever doesn't qualify; the list searches filter by faction, floor and life.
 * FindNearestEnemyUnit measures the full distance, the closest and furthest on a floor only the
 * horizontal one, so they can name different units. Nothing here changes a unit or keeps state
 * between calls.
 */
#include "game/character/forces/body_forces.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"

namespace game {

static float Aside(const Unit& from, const Unit& to) {
    return to.Position().x - from.Position().x;
}

// The first of the least: who came first wins a tie. Infinity is nobody.
template <class Measure>
static Unit* Least(const std::vector<Ref<Unit>>& units, Measure&& measure) {
    // The comparison is strict, so a measure of Infinity can't replace the starting best, and an
    // empty or fully rejected list gives null. With sizes 4, 2, 2 the first 2 is kept.
    Unit* least = nullptr;
    float best = Infinity;
    for (const Ref<Unit>& unit : units) {
        if (!unit) continue;
        if (const float size = measure(*unit); size < best) {
            best = size;
            least = unit.Get();
        }
    }
    return least;
}

// A unit that is busy working is passed over by the FindNearestEnemyUnit searches, which ask this;
// the floor searches and counts below don't look at that state.
static bool IsWorthFighting(const Unit& looking, const Unit& unit) {
    return looking.IsHostileTo(unit) && unit.IsAlive() && !unit.IsBusyWorking();
}

Unit* UnitManager::FindNearestEnemyUnit(const Unit& looking, float sightDistance) const {
    const Vec3 here = looking.Position();
    return Least(allUnits, [&](const Unit& unit) {
        const float distance = IsWorthFighting(looking, unit) ? Distance(unit.Position(), here) : Infinity;
        // The reach is 0.2 longer than asked: with a sight of 5, a unit at 5.1 is found and one at
        // 5.3 is not.
        return distance < sightDistance + 0.2f ? distance : Infinity;
    });
}

Unit* UnitManager::FindNearestEnemyUnit(const Unit& looking, int xDirection, float sightXDistance,
                                        float sightYDistance) const {
    const Vec3 here = looking.Position();
    return Least(allUnits, [&](const Unit& unit) {
        if (!IsWorthFighting(looking, unit)) return Infinity;
        const Vec3 way = unit.Position() - here;
        // The box alone isn't enough, the straight distance counts too: with sights of 5 and 4, a
        // unit at x 4.5 and y 3 fits the box but is 5.4 away, beyond 5.2, and isn't seen.
        const bool isSeen = std::fabs(way.x) < sightXDistance && SideOf(way.x) == xDirection &&
                            std::fabs(way.y) < sightYDistance && Length(way) < sightXDistance + 0.2f;
        return isSeen ? Length(way) : Infinity;
    });
}

Unit* UnitManager::FindNearestEnemyUnit(const Unit& looking, int xDirection, int floorNumber) const {
    const Vec3 here = looking.Position();
    return Least(allUnits, [&](const Unit& unit) {
        if (!IsWorthFighting(looking, unit) || unit.Floor() != floorNumber) return Infinity;
        // An xDirection of 0 means both sides.
        if (xDirection != 0 && SideOf(Aside(looking, unit)) != xDirection) return Infinity;
        const float distance = Distance(unit.Position(), here);
        return distance < 100 ? distance : Infinity;
    });
}

UnitManager::Units UnitManager::GetAllEnemiesOnFloor(int floor, FactionType lookingFaction, bool includeDead) const {
    return Collect([&](const Unit& unit) {
        return IsHostile(lookingFaction, unit.Faction()) && unit.Floor() == floor && (includeDead || unit.IsAlive());
    });
}

UnitManager::Units UnitManager::GetAllEnemiesOnFloor(const Unit* looking, bool includeDead) const {
    if (!looking) return {};
    return GetAllEnemiesOnFloor(looking->Floor(), looking->Faction(), includeDead);
}

UnitManager::Units UnitManager::GetAllEnemiesOnFloorInDirection(const Unit& looking, int direction) const {
    Units found = GetAllEnemiesOnFloor(&looking, /*includeDead*/ false);
    // Here too a direction of 0 keeps both sides.
    std::erase_if(found,
                  [&](const Unit* unit) { return direction != 0 && SideOf(Aside(looking, *unit)) != direction; });
    return found;
}

UnitManager::Units UnitManager::GetNearbyEnemiesOnFloor(const Unit* looking, float xRange, bool includeDead) const {
    Units found = GetAllEnemiesOnFloor(looking, includeDead);
    // For a null looking the list is already empty, so the lambda doesn't run and nothing is
    // dereferenced. A unit exactly at xRange stays, while GetNearbyEnemy below wants it strictly
    // nearer.
    std::erase_if(found, [&](const Unit* unit) { return std::fabs(Aside(*looking, *unit)) > xRange; });
    return found;
}

Unit* UnitManager::GetNearbyEnemy(const Unit* looking, float xRange, bool includeDead) const {
    // Gives the first match in the order of the list, not the nearest.
    for (Unit* const unit : GetAllEnemiesOnFloor(looking, includeDead))
        if (std::fabs(Aside(*looking, *unit)) < xRange) return unit;
    return nullptr;
}

// Asked every frame by every fighter, so no list is made for these two.
static float AsideOnFloor(const Unit* looking, const Unit& unit, int direction) {
    // Infinity means "not this one", also when looking is null, so both callers below accept null
    // and then find nobody.
    if (!looking || !looking->IsHostileTo(unit) || unit.Floor() != looking->Floor() || !unit.IsAlive()) return Infinity;
    const float aside = Aside(*looking, unit);
    return SideOf(aside) == direction ? std::fabs(aside) : Infinity;
}

Unit* UnitManager::GetClosestEnemyOnFloor(const Unit* looking, int direction) const {
    return Least(allUnits, [&](const Unit& unit) {
        const float aside = AsideOnFloor(looking, unit, direction);
        return aside < 60 ? aside : Infinity;
    });
}

Unit* UnitManager::GetFurthestEnemyOnFloor(const Unit* looking, int direction) const {
    return Least(allUnits, [&](const Unit& unit) {
        const float aside = AsideOnFloor(looking, unit, direction);
        // Negated so that the least is the furthest: 3 and 8 become -3 and -8, and -8 wins.
        // Infinity must be caught before that, since -Infinity would beat every real distance.
        return aside > 0 && aside < Infinity ? -aside : Infinity;
    });
}

UnitManager::Units UnitManager::GetAllOtherUnitsOnFloor(int floor, const Unit* searching, bool includeDead) const {
    // Any faction counts, and a null searching leaves nobody out.
    return Collect([&](const Unit& unit) {
        return &unit != searching && unit.Floor() == floor && (includeDead || unit.IsAlive());
    });
}

template <class Wanted>
static int Count(const std::vector<Ref<Unit>>& units, Wanted&& wanted) {
    return static_cast<int>(std::count_if(
        units.begin(), units.end(), [&](const Ref<Unit>& unit) { return unit && unit->IsAlive() && wanted(*unit); }));
}

int UnitManager::CountAliveOnFloor(int floor, FactionType faction) const {
    return Count(allUnits, [&](const Unit& unit) { return unit.Faction() == faction && unit.Floor() == floor; });
}

int UnitManager::NumberOfEnemiesOnFloor(int floor, int floorCount, FactionType lookingFaction) const {
    return Count(allUnits, [&](const Unit& unit) {
        // The range is half open: floor 3 with a floorCount of 2 covers 3 and 4, and a floorCount
        // of 0 counts nobody.
        return IsHostile(lookingFaction, unit.Faction()) && unit.Floor() >= floor && unit.Floor() < floor + floorCount;
    });
}

int UnitManager::NumberOfOthersOnFloor(int floor, int floorCount, FactionType lookingFaction) const {
    return Count(allUnits, [&](const Unit& unit) {
        // Another faction is enough here, hostile or not.
        return unit.Faction() != lookingFaction && unit.Floor() >= floor && unit.Floor() < floor + floorCount;
    });
}

// ---- what a blow or a blast touches: everybody of another side, also those one doesn't fight

std::vector<Health*> UnitManager::GetAllEnemyHealthsInColliders(const std::vector<Collider*>& colliders,
                                                                const Unit& searching) const {
    std::vector<Health*> found;
    for (const Collider* const collider : colliders) {
        Health* const health = collider ? collider->GetComponentInParents<Health>() : nullptr;
        const Unit* const unit = health ? health->GetComponent<Unit>() : nullptr;
        // Whether the unit lives isn't asked, so the dead are in the result too, unlike in
        // GetAllEnemyUnitsInColliders.
        if (!unit || unit->Faction() == searching.Faction() || unit->Floor() != searching.Floor()) continue;
        // Several colliders may lead to the same Health; without this it would be listed once for
        // each of them.
        if (std::find(found.begin(), found.end(), health) == found.end()) found.push_back(health);
    }
    return found;
}

UnitManager::Units UnitManager::GetAllEnemyUnitsInColliders(const std::vector<Collider*>& colliders,
                                                            const Unit& searching) const {
    Units found;
    for (const Collider* const collider : colliders) {
        Unit* const unit = collider ? collider->GetComponentInParents<Unit>() : nullptr;
        if (!unit || unit->Faction() == searching.Faction() || unit->Floor() != searching.Floor() || !unit->IsAlive())
            continue;
        if (std::find(found.begin(), found.end(), unit) == found.end()) found.push_back(unit);
    }
    return found;
}

}  // namespace game
