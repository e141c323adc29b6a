// The tower: which floors stand when, and that every floor of every chapter can be played.
#include "game/tower/floors/level_generator.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/assets/assets.h"
#include "game/audio/runtime_sound_pool.h"
#include "game/character/character_physics.h"
#include "game/combat/presents/delayed_spawn_present.h"
#include "game/coop/p2p_mode.h"
#include "game/save/data_manager.h"
#include "game/save/game_prefs.h"
#include "game/save/saved_keys.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/level_design_data_provider.h"
#include "game/tower/waves/delayed_spawn_enemies.h"
#include "game/tower/waves/enemy_type.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {

// A run in the chapter that begins on this level.
class Tower : public tests::Played {
public:
    // The four preferences are handed over as a function rather than set in a test body, because
    // they belong to the start of the game and not to a tower that already stands. The 5 is the
    // seed of the run, in the same place where NobodyStartsOutsideItsWalls passes its own.
    // currentLevel is kept per chapter, so the chapter must be a valid index into it.
    Tower(int chapter, int level)
        : Played("BuildingScene", {.headless = true}, 5, [=] {
              game::GamePrefs::SetInt(game::SavedKeys::keyGame, 0);  // a profile that has been played with
              game::GamePrefs::SetInt(game::SavedKeys::updateVersion, 1);
              game::GamePrefs::SetInt(game::SavedKeys::currentChap, chapter);
              game::GamePrefs::SetInt(game::SavedKeys::currentLevel[chapter], level);
          }) {}

    static game::LevelGenerator& Generator() { return *game::LevelGenerator::Instance(); }
    // Gives storey numbers instead of heights: a floor is 4 high, so a base of 84 is storey 21.
    // The order is that of Floors(), so a comparison with a list also checks that the floors are
    // kept from the lowest up. Empty entries and floors that are already dying are left out.
    static std::vector<int> Standing() {
        std::vector<int> floors;
        for (const Ref<game::FloorHolder>& floor : Generator().Floors())
            if (floor && !floor->IsDying()) floors.push_back(RoundToInt(floor->Base() / 4));
        return floors;
    }
};

}  // namespace

// A level is three floors, from 3 * level to 3 * level + 2, and the first floor of the next one
// stands on top of them. The way up is on the third floor, index 2, and not on the fourth, which
// belongs to the next level.
TEST(LevelGenerator, ALevelStandsWithTheFirstFloorOfTheNext) {
    struct Case {
        int level;
        std::vector<int> floors;
        int leadsUp;
    };
    // Level 7 begins at 3 * 7 = 21 and so shows 21 to 24. Level 34 is the last of the 105 floors
    // and ends at 104, so it has three floors and nothing above them.
    for (const Case& c : {Case{0, {0, 1, 2, 3}, 2}, Case{7, {21, 22, 23, 24}, 2}, Case{34, {102, 103, 104}, 2}}) {
        SCOPED_TRACE(c.level);
        Tower tower(0, c.level);
        tower.Frame();
        EXPECT_EQ(tower.Standing(), c.floors);
        for (int i = 0; i < static_cast<int>(c.floors.size()); ++i) {
            // GetFloorByIndex counts from the lowest floor that stands, whereas GetFloor takes the
            // storey number within the whole tower. At level 7, index 1 and storey 22 are the same
            // floor.
            const game::FloorHolder& floor = *tower.Generator().GetFloorByIndex(i);
            EXPECT_EQ(floor.indexFloor, 3 * c.level + i);
            EXPECT_EQ(floor.HasElevatorUp(), i == c.leadsUp) << i;
            EXPECT_TRUE(floor.Elevator());
        }
        // The two lookups treat bad input differently: an index out of range gives nothing, but a
        // storey below the tower gives the lowest floor that stands. Callers of the first must
        // check the result.
        EXPECT_FALSE(tower.Generator().GetFloorByIndex(-1));
        EXPECT_FALSE(tower.Generator().GetFloorByIndex(99));
        EXPECT_EQ(tower.Generator().GetFloor(c.floors[1]), tower.Generator().GetFloorByIndex(1));
        EXPECT_EQ(tower.Generator().GetFloor(-5), tower.Generator().GetFloorByIndex(0));
    }
}

// Two within one another would hurl each other through the ceiling.
TEST(FloorHolder, WhoeverAppearsFindsAPlaceOfHisOwn) {
    Tower tower(0, 0);
    tower.Frame();
    game::FloorHolder& floor = *tower.Generator().GetFloor(1);
    const game::Templates kind{Assets::Get<Template>("BasicEnemy")};
    // All seven appear without a frame between them, so the physics has no chance to push them
    // apart. What is measured is the places that the floor itself has chosen.
    for (int i = 0; i < 7; ++i) floor.SpawnOneWorker(i, kind, floor.Base(), {});
    std::vector<float> places;
    for (const game::Unit* const unit : game::UnitManager::Instance()->GetAllOtherUnitsOnFloor(1, nullptr, false))
        places.push_back(unit->Position().x);
    // At least seven, not exactly seven, since people who already were on the floor are counted
    // and must keep their distance too.
    ASSERT_GE(places.size(), 7u);
    std::sort(places.begin(), places.end());
    // Once the places are sorted it is enough to compare neighbours: if each gap is wider than
    // 0.8, no other pair can be closer.
    for (size_t i = 1; i < places.size(); ++i) EXPECT_GT(places[i] - places[i - 1], 0.8f);
}

TEST(FloorHolder, WhoeverFindsADeskWorksThereUntilTheFightComes) {
    tests::Played game("BuildingScene");
    // Goes in steps of a second and looks after the hero following each of them, so that a long
    // wait does not end with his death and change what the workers do.
    const auto run = [&](float seconds) {
        for (float t = 0; t < seconds; t += 1) {
            game.Run(1);
            game.KeepHeroAlive();
        }
    };
    run(8);
    std::vector<game::Unit*> workers = game::UnitManager::Instance()->GetAllOtherUnitsOnFloor(1, nullptr, false);
    // Not everybody finds a desk, so only those who are at work now are of interest. The list must
    // not be empty, or front() would have nothing to return.
    std::erase_if(workers, [](const game::Unit* unit) { return !unit->IsBusyWorking(); });
    ASSERT_FALSE(workers.empty());
    // A Ref, because the worker may die during the following seconds. It then becomes empty and
    // the assertion below reports it, where a plain pointer would dangle.
    const Ref<game::Unit> worker = workers.front();
    EXPECT_GT(worker->Position().z, 1) << "at the back wall";
    // Storey 1 begins at a height of 4, so the hero arrives one unit above its floor and drops in
    // among the workers.
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({2, 5, 0});
    run(3);
    ASSERT_TRUE(worker);
    EXPECT_FALSE(worker->IsBusyWorking());
    EXPECT_NEAR(worker->Position().z, 0, 0.3f) << "where he can be fought";
}

// Both devices of a common run come to the same rooms, whatever chance did before.
TEST(LevelGenerator, TwoDevicesBuildAlike) {
    std::vector<std::vector<std::string>> towers;
    // The two passes differ in the seed of common chance and agree in the seed of the shared run,
    // so rooms can only match if they are drawn from the latter.
    for (const int seed : {1, 2}) {
        Tower tower(0, 3);
        tower.Frame();
        game::P2PMode::Active = true;
        game::P2PMode::Seed = 77;
        Random::Seed(seed);
        // Taken after seeding and compared after building: the floors must not use up numbers of
        // the common sequence, or everything that is drawn from it later would depend on how much
        // was built.
        const Random::State before = Random::GetState();
        tower.Generator().GenerateBuildingUntil(60);
        EXPECT_EQ(Random::GetState(), before);
        // These switches are static and outlive the tower, so the mode is turned off again before
        // the next pass starts its own game.
        game::P2PMode::Active = false;
        std::vector<std::string>& rooms = towers.emplace_back();
        // Level 3 stands on storeys 9 to 12, whose bases are 36 to 48. They were there before the
        // shared seed was set, so only floors from 52 upwards are compared.
        for (const Ref<game::FloorHolder>& floor : tower.Generator().Floors())
            if (floor && floor->Base() >= 52)
                rooms.push_back(floor->Owner().GetName() + (floor->bonusEnemy ? " with more people" : ""));
    }
    // Two empty lists would be equal as well, so there must be something to compare.
    EXPECT_GE(towers[0].size(), 2u);
    EXPECT_EQ(towers[0], towers[1]);
}

// Everything that designers wrote about the 105 floors of four chapters fits together.
TEST(Tower, EveryFloorCanBeEnteredClearedAndLeft) {
    for (int chapter = 0; chapter < game::DataManager::ChapterCount; ++chapter) {
        Tower tower(chapter, 0);
        // The same room serves many floors. Its own parts are checked once per chapter, after the
        // loop over the floors has gathered the rooms.
        std::set<const Template*> rooms;
        // The provider keeps results between calls, and the chapter has just changed, so each
        // chapter starts with an empty cache.
        game::LevelDesignDataProvider::ResetCache();
        std::vector<Ref<game::FloorInfo>> infos;
        // The assets are numbered from 1 and the code counts from 0, so storey 0 is described by
        // "Floor 1" and storey 104 by "Floor 105".
        for (int floor = 1; floor <= 105; ++floor)
            infos.emplace_back(Assets::Get<game::FloorInfo>("Floor " + std::to_string(floor)));
        for (int floor = 0; floor < 105; ++floor) {
            SCOPED_TRACE("chapter " + std::to_string(chapter) + ", floor " + std::to_string(floor));
            const game::FloorInfo& info = *infos[static_cast<size_t>(floor)];
            EXPECT_EQ(info.alwaysUseElevator, floor % 3 == 2) << "the way up";
            EXPECT_FALSE(info.floorHolders().empty());
            // True for 15, 30 and so on up to 90. Storey 0 is divisible as well but has no boss
            // before it, hence the first condition.
            const bool isAfterBoss = floor > 0 && floor % 15 == 0;
            for (const Ref<Template>& room : info.floorHolders()) {
                rooms.insert(room.Get());
                EXPECT_TRUE(!isAfterBoss || room->Root().GetComponent<game::DelayedSpawnPresent>()) << "no food";
            }
            const game::TierData* const tier = game::LevelDesignDataProvider::GetTier(chapter, floor, infos);
            ASSERT_TRUE(tier);
            for (const std::vector<std::string>* const names : {&tier->workerEnemyNames, &tier->delayedEnemyNames}) {
                // ResolveNames drops a name that it does not know, so a misspelt enemy shows only
                // in the smaller number.
                const game::Templates known = game::LevelDesignDataProvider::ResolveNames(*names);
                EXPECT_EQ(known.size(), names->size()) << "somebody is left out without a word";
                for (const Ref<Template>& kind : known) {
                    const game::Unit* const unit = kind->Root().GetComponent<game::Unit>();
                    ASSERT_TRUE(unit) << kind->GetName();
                    EXPECT_EQ(unit->Faction(), game::FactionType::Enemy)
                        << kind->GetName() << " cannot be fought, and the elevator would stay shut";
                }
            }
        }
        for (const Template* const room : rooms) {
            SCOPED_TRACE(room->GetName());
            const game::FloorHolder* const floor = room->Root().GetComponent<game::FloorHolder>();
            ASSERT_TRUE(floor);
            // Storey numbers are computed elsewhere as base / 4, which holds only while each room
            // has this height.
            EXPECT_EQ(floor->height, 4);
            EXPECT_TRUE(room->Root().GetComponent<game::DelayedSpawnEnemies>());
            EXPECT_TRUE(room->Root().GetComponentInChildren<game::Elevator>(/*includeInactive*/ true));
        }
    }
}

// Who starts within furniture is hurled through the wall, and the level could never be cleared.
TEST(Tower, NobodyStartsOutsideItsWalls) {
    for (int chapter = 0; chapter < game::DataManager::ChapterCount; ++chapter)
        for (int seed = 100; seed < 115; ++seed) {
            // Fifteen seeds for each chapter, since the rooms and the places in them are drawn by
            // chance and a bad one may turn up in few runs. The 0.4 seconds below give the physics
            // time to throw out whoever overlaps with something.
            SCOPED_TRACE("chapter " + std::to_string(chapter) + ", seed " + std::to_string(seed));
            tests::Played game("BuildingScene", {.headless = true}, seed, [chapter] {
                game::GamePrefs::SetInt(game::SavedKeys::keyGame, 0);
                game::GamePrefs::SetInt(game::SavedKeys::updateVersion, 1);
                game::GamePrefs::SetInt(game::SavedKeys::currentChap, chapter);
            });
            game.Run(0.4f);
            for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
                EXPECT_LT(std::fabs(unit->X()), 7.8f) << unit->Owner().GetName();
        }
}

// A run builds a hundred of them, one after another.
TEST(Tower, RoomsThatAreGoneAreSilent) {
    tests::Played game("Practice");
    game.Frame();
    std::set<const Template*> rooms;
    // Gathers the rooms of all four lists, whatever chapter they are for. The set keeps a room
    // that is named by several floors from being built more than once.
    for (const game::FloorInfo* const floor : Assets::All<game::FloorInfo>())
        for (const game::Templates* const some :
             {&floor->floorPrefabs, &floor->floorPrefabsEscape, &floor->floorPrefabsChap3, &floor->floorPrefabsChap4})
            for (const Ref<Template>& room : *some) rooms.insert(room.Get());
    ASSERT_GT(rooms.size(), 20u);
    for (const bool isSoundOn : {true, false}) {
        game::RuntimeSoundPool& pool = *game::RuntimeSoundPool::Instance();
        pool.ClearSound(isSoundOn);
        const int before = pool.ActiveCount();
        int most = 0;
        for (const Template* const room : rooms) {
            // Each room lives for a twentieth of a second, long enough to start its sounds, and is
            // gone a frame later. If its sounds stayed behind, they would add up over more than
            // twenty rooms.
            SceneObject& copy = room->Copy(Placement{.position = {0, 40, 0}});
            game.Run(0.05f);
            most = std::max(most, pool.ActiveCount());
            Destroy(&copy);
            game.Frame();
        }
        // The lower bound shows that rooms make sounds at all, without which the upper one would
        // prove nothing. Both are measured from what was playing before the first room.
        EXPECT_GT(most, before);
        EXPECT_LT(most, before + 25) << (isSoundOn ? "" : "with the sound off");
    }
}

TEST(EnemyType, EveryKindIsThere) {
    tests::Played game("BuildingScene");
    EXPECT_EQ(game::EnemyType::AllEnemyTypes().size(), 17u);
    // Wait is the one kind without anybody to spawn, so of the 17 kinds 16 must have a prefab.
    for (const Ref<game::EnemyType>& kind : game::EnemyType::AllEnemyTypes())
        EXPECT_EQ(static_cast<bool>(kind->prefab), kind != &game::EnemyType::Wait()) << kind->GetName();
}
