// Who is near whom, and on whose side.
#include "game/character/unit_manager.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/progression/experience.h"
#include "tests/game/app/duel.h"
#include "tests/game/app/in_tower.h"

using namespace engine;
using game::FactionType;
using game::Unit;
using game::UnitManager;

// Neutral and Enemy fight each other, while None and Skin are attacked by the other three and
// attack nobody.
TEST(UnitManager, HostilityIsNotSymmetric) {
    constexpr FactionType N = FactionType::Neutral, E = FactionType::Enemy, H = FactionType::Hero,
                          O = FactionType::None, S = FactionType::Skin;
    // The key is the one who asks and the set holds those he is hostile to. Factions without foes
    // need their empty row as well, because the lookup throws on a missing key.
    const std::map<FactionType, std::set<FactionType>> fights = {
        {N, {E, O, S}}, {E, {N, H, O, S}}, {H, {E, O, S}}, {O, {}}, {S, {}}};
    // Goes through all 25 ordered pairs, including each faction with itself, which is hostile in
    // no case.
    for (const FactionType one : {N, E, H, O, S})
        for (const FactionType other : {N, E, H, O, S})
            EXPECT_EQ(UnitManager::IsEnemy(one, other), fights.at(one).contains(other))
                << static_cast<int>(one) << " and " << static_cast<int>(other);
}

namespace {

// A duel with further enemies set down along the hero's floor.
class Room : public tests::Duel {
public:
    UnitManager& Units() { return *UnitManager::Instance(); }
    Unit& Put(float x) {
        Unit& unit = *Assets::Get<Template>("BasicEnemy").Copy(Placement{.position = {x, 0, 0}}).GetComponent<Unit>();
        // The enemy must stay where it was put, as the tests compare distances. Its input is
        // paused and its AI switched off.
        unit.AI()->PauseInput(1000);
        unit.AI()->SetEnabled(false);
        return unit;
    }
};

}  // namespace

// The hero has one enemy 3 to his left and two to his right, at 2 and 4. The questions differ in
// what they make of direction 0 and of a distance exactly at the limit, so a caller cannot
// exchange one for another.
TEST(UnitManager, QuestionsHaveTheirLimits) {
    Room room;
    const Unit& hero = room.Hero();
    const float x = hero.Position().x;
    Unit& right = room.Put(x + 2);
    Unit& far = room.Put(x + 4);
    Unit& left = room.Put(x - 3);
    room.Frame();  // they live from now on
    UnitManager& units = room.Units();
    // Measured after the frame and not taken as 2, so that the questions about the edge use the
    // very distance between the two.
    const float apart = right.Position().x - hero.Position().x;
    EXPECT_EQ(units.FindNearestEnemyUnit(hero, 10), &right);
    EXPECT_EQ(units.FindNearestEnemyUnit(hero, 1), nullptr);
    EXPECT_EQ(units.FindNearestEnemyUnit(hero, -1, 10, 2), &left);
    EXPECT_EQ(units.FindNearestEnemyUnit(hero, 0, 10, 2), nullptr) << "no side is no one here";
    EXPECT_EQ(units.FindNearestEnemyUnit(hero, 1, apart, 2), nullptr) << "exactly at the edge is outside";
    // This form takes a direction and a floor. With both sides allowed, the enemy at 2 is nearer
    // than the one at 3.
    EXPECT_EQ(units.FindNearestEnemyUnit(hero, 0, hero.Floor()), &right) << "and both sides here";
    EXPECT_EQ(units.FindNearestEnemyUnit(hero, 0, hero.Floor() + 1), nullptr);
    EXPECT_EQ(units.GetFurthestEnemyOnFloor(&hero, 1), &far);
    EXPECT_EQ(units.GetClosestEnemyOnFloor(&hero, 1), &right);
    EXPECT_EQ(units.GetClosestEnemyOnFloor(&hero, 0), nullptr);
    // Here 0 means both sides, whereas the closest enemy on the floor, asked for with 0, is
    // nobody.
    EXPECT_EQ(units.GetAllEnemiesOnFloorInDirection(hero, 0).size(), 3u);
    EXPECT_EQ(units.GetNearbyEnemiesOnFloor(&hero, apart, false), UnitManager::Units{&right}) << "the edge is inside";
    EXPECT_EQ(units.GetNearbyEnemy(&hero, apart, false), nullptr) << "and outside";
    EXPECT_EQ(units.NumberOfEnemiesOnFloor(hero.Floor(), 0, FactionType::Hero), 0);
    // Starting one floor lower and taking two floors reaches the hero's own, with all three
    // enemies. Zero floors, as above, hold nobody.
    EXPECT_EQ(units.NumberOfEnemiesOnFloor(hero.Floor() - 1, 2, FactionType::Hero), 3);
    // Four units are on the floor, the hero among them, and the one passed in is left out.
    EXPECT_EQ(units.GetAllOtherUnitsOnFloor(hero.Floor(), &right, false).size(), 3u);
}

TEST(UnitManager, WhoChangesSidesStillCountsAndComesBack) {
    Room room;
    Unit& first = room.Put(room.Hero().Position().x + 3);
    Unit& second = room.Put(room.Hero().Position().x + 5);
    room.Frame();
    EXPECT_EQ(room.Units().noOfEnemies, 2);
    // He stays in the count of enemies although the hero may no longer fight him.
    first.AssignNewFaction(FactionType::Neutral, 100, /*revertWhenNoHostilesLeft*/ true);
    EXPECT_EQ(room.Units().noOfEnemies, 2);
    EXPECT_FALSE(room.Hero().IsHostileTo(first));
    room.Run(0.2f);
    // The second enemy is still there and hostile to a neutral, so it is too early to change back.
    EXPECT_EQ(first.Faction(), FactionType::Neutral);
    // With him the last hostile goes, and the first returns to his old side shortly after.
    Destroy(&second.Owner());
    room.Run(0.1f);
    EXPECT_EQ(first.Faction(), FactionType::Enemy);
    EXPECT_EQ(room.Units().noOfEnemies, 1);
}

// He went up and down past the same people, and earned without a blow.
TEST(UnitManager, WhoComesBackToThoseHeLeftGivesBackWhatHeGained) {
    tests::InTower game;
    Unit& hero = game.Hero();
    // Walks over a copy of the list, so that removing units cannot disturb the loop.
    for (const Ref<Unit>& unit : std::vector(UnitManager::Instance()->allUnits))
        if (unit != &hero) Destroy(&unit->Owner());
    Assets::Get<Template>("BasicEnemy").Copy(Placement{.position = {0, 0, 0}});
    game.Run(0.1f);
    game::Experience& experience = *game::Experience::Instance();
    experience.DoubleExperienceFor(1);
    // One point below the maximum, so that the point gained by passing the enemy can be seen; at
    // full health it would have no room.
    hero.Health()->SetCurrentHealth(hero.Health()->maxHealth - 1);
    const int before = experience.XPPoints();
    UnitManager::Instance()->TriggerSkippedEnemies(hero, 0, 2);
    EXPECT_EQ(experience.XPPoints(), before + 6);
    EXPECT_EQ(hero.Health()->CurrentHealth(), hero.Health()->maxHealth);
    // Doubling is started again before the way back, and still exactly the 6 points gained must
    // go, along with the point of health.
    experience.DoubleExperienceFor(1);
    UnitManager::Instance()->CheckForAlreadySkippedEnemiesOnOldFloor(hero, 0);
    EXPECT_EQ(experience.XPPoints(), before);
    EXPECT_EQ(hero.Health()->CurrentHealth(), hero.Health()->maxHealth - 1);
}

// Seven whom he could not get at kept his floor empty.
TEST(UnitManager, OnlyThoseWithinReachFillTheTower) {
    const struct {
        const char* where;
        float x, y;
        bool isRoom;
    } cases[] = {{"beside him", 0, 0, false},
                 {"two storeys up", 0, 8, false},
                 {"outside", 9.5f, 4, true},
                 {"above the next elevator", 0, 12, true}};
    for (const auto& [where, x, y, isRoom] : cases) {
        SCOPED_TRACE(where);
        tests::InTower game;
        for (const Ref<Unit>& unit : std::vector(UnitManager::Instance()->allUnits))
            if (unit != &game.Hero()) Destroy(&unit->Owner());
        game.Run(2);
        // As many as the limit allows, so there is room left only if they are not counted.
        for (int i = 0; i < UnitManager::Instance()->MaxConcurrentEnemies(); ++i)
            Assets::Get<Template>("BasicEnemy").Copy(Placement{.position = {x, y, 0}});
        // A single frame passes before the question, so they are still about where they were put.
        game.Frame();
        EXPECT_EQ(UnitManager::Instance()->HasRoomForMoreEnemies(), isRoom);
    }
}
