// Who is near whom, and on whose side.
#include "game/character/unit_manager.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "tests/game/app/duel.h"

using namespace engine;
using game::FactionType;
using game::Unit;
using game::UnitManager;

TEST(UnitManager, HostilityIsNotSymmetric) {
    constexpr FactionType N = FactionType::Neutral, E = FactionType::Enemy, H = FactionType::Hero,
                          O = FactionType::None, S = FactionType::Skin;
    const std::map<FactionType, std::set<FactionType>> fights = {
        {N, {E, O, S}}, {E, {N, H, O, S}}, {H, {E, O, S}}, {O, {}}, {S, {}}};
    for (const FactionType one : {N, E, H, O, S})
        for (const FactionType other : {N, E, H, O, S})
            EXPECT_EQ(UnitManager::IsEnemy(one, other), fights.at(one).contains(other))
                << static_cast<int>(one) << " and " << static_cast<int>(other);
}

namespace {

class Room : public tests::Duel {
public:
    UnitManager& Units() { return *UnitManager::Instance(); }
    Unit& Put(float x) {
        Unit& unit = *Assets::Get<Template>("BasicEnemy").Copy(Placement{.position = {x, 0, 0}}).GetComponent<Unit>();
        unit.AI()->PauseInput(1000);
        unit.AI()->SetEnabled(false);
        return unit;
    }
};

}  // namespace

TEST(UnitManager, QuestionsHaveTheirLimits) {
    Room room;
    const Unit& hero = room.Hero();
    const float x = hero.Position().x;
    Unit& right = room.Put(x + 2);
    Unit& far = room.Put(x + 4);
    Unit& left = room.Put(x - 3);
    room.Frame();  // they live from now on
    UnitManager& units = room.Units();
    const float apart = right.Position().x - hero.Position().x;
    EXPECT_EQ(units.FindNearestEnemyUnit(hero, 10), &right);
    EXPECT_EQ(units.FindNearestEnemyUnit(hero, 1), nullptr);
    EXPECT_EQ(units.FindNearestEnemyUnit(hero, -1, 10, 2), &left);
    EXPECT_EQ(units.FindNearestEnemyUnit(hero, 0, 10, 2), nullptr) << "no side is no one here";
    EXPECT_EQ(units.FindNearestEnemyUnit(hero, 1, apart, 2), nullptr) << "exactly at the edge is outside";
    EXPECT_EQ(units.FindNearestEnemyUnit(hero, 0, hero.Floor()), &right) << "and both sides here";
    EXPECT_EQ(units.FindNearestEnemyUnit(hero, 0, hero.Floor() + 1), nullptr);
    EXPECT_EQ(units.GetFurthestEnemyOnFloor(&hero, 1), &far);
    EXPECT_EQ(units.GetClosestEnemyOnFloor(&hero, 1), &right);
    EXPECT_EQ(units.GetClosestEnemyOnFloor(&hero, 0), nullptr);
    EXPECT_EQ(units.GetAllEnemiesOnFloorInDirection(hero, 0).size(), 3u);
    EXPECT_EQ(units.GetNearbyEnemiesOnFloor(&hero, apart, false), UnitManager::Units{&right}) << "the edge is inside";
    EXPECT_EQ(units.GetNearbyEnemy(&hero, apart, false), nullptr) << "and outside";
    EXPECT_EQ(units.NumberOfEnemiesOnFloor(hero.Floor(), 0, FactionType::Hero), 0);
    EXPECT_EQ(units.NumberOfEnemiesOnFloor(hero.Floor() - 1, 2, FactionType::Hero), 3);
    EXPECT_EQ(units.GetAllOtherUnitsOnFloor(hero.Floor(), &right, false).size(), 3u);
}

TEST(UnitManager, WhoChangesSidesStillCountsAndComesBack) {
    Room room;
    Unit& first = room.Put(room.Hero().Position().x + 3);
    Unit& second = room.Put(room.Hero().Position().x + 5);
    room.Frame();
    EXPECT_EQ(room.Units().noOfEnemies, 2);
    first.AssignNewFaction(FactionType::Neutral, 100, /*revertWhenNoHostilesLeft*/ true);
    EXPECT_EQ(room.Units().noOfEnemies, 2);
    EXPECT_FALSE(room.Hero().IsHostileTo(first));
    room.Run(0.2f);
    EXPECT_EQ(first.Faction(), FactionType::Neutral);
    Destroy(&second.Owner());
    room.Run(0.1f);
    EXPECT_EQ(first.Faction(), FactionType::Enemy);
    EXPECT_EQ(room.Units().noOfEnemies, 1);
}
