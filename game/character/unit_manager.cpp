#include "game/character/unit_manager.h"

#include "game/character/body_forces.h"
#include "game/character/character_movement.h"
#include "game/character/skipped_enemy.h"
#include "game/combat/health.h"
#include "game/progression/experience.h"

namespace game {

void UnitManager::RegisterUnit(Unit& unit) {
    RemoveUnit(unit);
    allUnits.emplace_back(unit);
}

void UnitManager::RemoveUnit(const Unit& unit) {
    std::erase_if(allUnits, [&](const Ref<Unit>& known) { return !known || known == &unit; });
}

// ---- heroes

UnitManager::Units UnitManager::Heroes() const {
    return Collect([](const Unit& unit) { return unit.Faction() == FactionType::Hero; });
}

static bool IsPuppet(const Unit& unit) {
    return unit.Health() && unit.Health()->IsPuppetUnit();
}

Unit* UnitManager::FindHero() {
    return HasInstance() ? Instance()->GetHero() : nullptr;
}

Unit* UnitManager::GetHero() const {
    for (const Ref<Unit>& unit : allUnits)  // many ask in each frame: no list is made for them
        if (unit && unit->Faction() == FactionType::Hero && !IsPuppet(*unit)) return unit.Get();
    return nullptr;
}

Unit* UnitManager::GetHero(int playerNumber) const {
    for (Unit* const hero : Heroes())
        if (!IsPuppet(*hero) && hero->Movement() && hero->Movement()->PlayerNumber() == playerNumber) return hero;
    return nullptr;
}

Unit* UnitManager::GetOtherHero(int thisPlayerNum) const {
    for (Unit* const hero : Heroes())
        if (hero->Movement() && hero->Movement()->PlayerNumber() != thisPlayerNum) return hero;
    return nullptr;
}

Vec3 UnitManager::GetHeroCenter() const {
    Vec3 sum = Zero;
    float count = 0;
    for (const Unit* const hero : Heroes())
        if (hero->Movement() && hero->Health() && hero->Health()->WasRecentlyAlive(1)) {
            sum += hero->Movement()->GetFollowPosition();
            ++count;
        }
    return count > 0 ? sum / count : Zero;
}

int UnitManager::GetMoveIndex(int heroIndex) const {
    const Unit* hero = GetHero(heroIndex);
    if (!hero) hero = GetHero();
    return hero && hero->Movement() ? hero->Movement()->MoveIndex() : 0;
}

bool UnitManager::IsHeroHurt() const {
    const Units heroes = Heroes();
    return std::any_of(heroes.begin(), heroes.end(),
                       [](const Unit* hero) { return hero->Health() && hero->Health()->IsHurt(); });
}
bool UnitManager::IsHeroSeriouslyHurt() const {
    const Units heroes = Heroes();
    return std::any_of(heroes.begin(), heroes.end(),
                       [](const Unit* hero) { return hero->Health() && hero->Health()->IsSeriouslyHurt(); });
}

bool UnitManager::IsHeroNearby(Vec3 worldCenterOfMass, float distance) const {
    for (const Unit* const hero : Heroes())
        if (hero->IsAlive() && Distance(Vec2(hero->Position()), Vec2(worldCenterOfMass)) < distance) return true;
    return false;
}

// ---- enemies of the one who looks

static float Aside(const Unit& from, const Unit& to) {
    return to.Position().x - from.Position().x;
}

template <class Measure>
static Unit* Least(const UnitManager::Units& units, Measure&& measure) {
    Unit* least = nullptr;
    float best = Infinity;
    for (Unit* const unit : units)
        if (const float size = measure(*unit); size < best) {
            best = size;
            least = unit;
        }
    return least;
}

Unit* UnitManager::FindNearestEnemyUnit(const Unit& looking, int xDirection, float sightXDistance,
                                        float sightYDistance) const {
    const Vec3 here = looking.Position();
    const Units seen = Collect([&](const Unit& unit) {
        const Vec3 way = unit.Position() - here;
        return looking.IsHostileTo(unit) && unit.IsAlive() && !unit.IsBusyWorking() && SideOf(way.x) == xDirection &&
               std::fabs(way.x) < sightXDistance && std::fabs(way.y) < sightYDistance &&
               Length(way) < sightXDistance + 0.2f;
    });
    return Least(seen, [&](const Unit& unit) { return Distance(unit.Position(), here); });
}

Unit* UnitManager::FindNearestEnemyUnit(const Unit& looking, int xDirection, int floorNumber) const {
    const Vec3 here = looking.Position();
    const Units seen = Collect([&](const Unit& unit) {
        return looking.IsHostileTo(unit) && unit.IsAlive() && !unit.IsBusyWorking() && unit.Floor() == floorNumber &&
               (xDirection == 0 || SideOf(Aside(looking, unit)) == xDirection) && Distance(unit.Position(), here) < 100;
    });
    return Least(seen, [&](const Unit& unit) { return Distance(unit.Position(), here); });
}

UnitManager::Units UnitManager::GetAllEnemiesOnFloor(const Unit* looking, bool includeDead) const {
    if (!looking) return {};
    return Collect([&](const Unit& unit) {
        return looking->IsHostileTo(unit) && unit.Floor() == looking->Floor() && (includeDead || unit.IsAlive());
    });
}

Unit* UnitManager::GetClosestEnemyOnFloor(const Unit* looking, int direction) const {
    return Least(GetAllEnemiesOnFloor(looking, false), [&](const Unit& unit) {
        const float aside = Aside(*looking, unit);
        return SideOf(aside) == direction && std::fabs(aside) < 60 ? std::fabs(aside) : Infinity;
    });
}

Unit* UnitManager::GetFurthestEnemyOnFloor(const Unit* looking, int direction) const {
    return Least(GetAllEnemiesOnFloor(looking, false), [&](const Unit& unit) {
        const float aside = Aside(*looking, unit);
        return SideOf(aside) == direction && aside != 0 ? -std::fabs(aside) : Infinity;
    });
}

UnitManager::Units UnitManager::GetNearbyEnemiesOnFloor(const Unit* looking, float xRange, bool includeDead) const {
    Units near = GetAllEnemiesOnFloor(looking, includeDead);
    std::erase_if(near, [&](const Unit* unit) { return std::fabs(Aside(*looking, *unit)) > xRange; });
    return near;
}

Unit* UnitManager::GetNearbyEnemy(const Unit* looking, float xRange, bool includeDead) const {
    for (Unit* const unit : GetAllEnemiesOnFloor(looking, includeDead))
        if (std::fabs(Aside(*looking, *unit)) < xRange) return unit;
    return nullptr;
}

int UnitManager::CountAliveOnFloor(int floor, FactionType faction) const {
    return static_cast<int>(Collect([&](const Unit& unit) {
                                return unit.Faction() == faction && unit.Floor() == floor && unit.IsAlive();
                            }).size());
}

int UnitManager::NumberOfEnemiesOnFloor(int floor, int floorCount, FactionType lookingFaction) const {
    return static_cast<int>(Collect([&](const Unit& unit) {
                                return IsHostile(lookingFaction, unit.Faction()) && unit.IsAlive() &&
                                       unit.Floor() >= floor && unit.Floor() < floor + floorCount;
                            }).size());
}

// ---- left behind

void UnitManager::TriggerSkippedEnemies(Unit& heroUnit, int oldFloor, int healAmount) {
    Health* const hero = heroUnit.Health();
    if (!hero) return;
    for (Unit* const enemy : Collect([&](const Unit& unit) {
             return unit.Faction() == FactionType::Enemy && unit.IsAlive() && unit.Floor() == oldFloor &&
                    unit.Movement() && !unit.Movement()->SkippedEnemy();
         })) {
        const float healed = std::min(static_cast<float>(healAmount), hero->maxHealth - hero->CurrentHealth());
        const int points =
            Experience::HasInstance() ? std::min(enemy->Health()->XPPoints(), Experience::Instance()->Missing()) : 0;
        hero->ReceiveHealing(healed);
        if (points > 0) Experience::Instance()->AddExperience(points);
        enemy->Movement()->TriggerBeenSkipped(healed, points);
    }
}

void UnitManager::CheckForAlreadySkippedEnemiesOnOldFloor(Unit& heroUnit, int returnedToFloor) {
    for (Unit* const enemy : Collect([&](const Unit& unit) {
             return unit.Floor() == returnedToFloor && unit.Movement() && unit.Movement()->SkippedEnemy();
         })) {
        const Ref<SkippedEnemy> marker = enemy->Movement()->SkippedEnemy();
        if (heroUnit.Health()) heroUnit.Health()->ReceiveHealing(-marker->healthGained);
        if (Experience::HasInstance()) Experience::Instance()->AddExperience(-marker->xpGained);
        enemy->Movement()->UndoSkippedEnemy();
    }
}

}  // namespace game
