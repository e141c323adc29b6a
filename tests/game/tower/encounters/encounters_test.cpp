// What waits on some floors: help for the boss, a heap of sleepers, visitors at the window, the helicopter.
#include <gtest/gtest.h>

#include "engine/physics/collider.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/encounters/boss_helicopter.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/props/glass_shatter.h"
#include "game/tower/waves/delayed_spawn_enemies.h"
#include "game/tower/waves/enemy_spawner.h"
#include "tests/game/app/duel.h"

using namespace engine;

namespace {

constexpr float Storey = 4;  // the room is built on the one that the hero begins in

// The base Duel is built before the reference to the room, so Build finds a floor in the scene
// that it can replace.
struct Room : tests::Duel {
    explicit Room(const char* name) : room(Build(name)) { Frame(); }
    // The hero is set one above the ground of a storey: Enter() puts him at height 5, inside the
    // room, and Enter(0) at height 1, on the storey beneath it, where he is near but not yet
    // there.
    void Enter(float y = Storey) { Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({-4, y + 1, 0}); }
    static SceneObject& Build(const char* name) {
        // The floor that Duel brought has to go before the copies are made, since Find could
        // otherwise pick one of the new floors. The named room then stands at 4, one storey above
        // the ground of the office.
        Destroy(&Scenes::Find<game::FloorHolder>()->Owner());
        Assets::Get<Template>("Under The Tower").Copy(Placement{.position = {0, -4, 0}});
        Assets::Get<Template>("Open Office").Copy();
        return Assets::Get<Template>(name).Copy(Placement{.position = {0, Storey, 0}});
    }
    // This is a snapshot of raw pointers: take a new one after people have come or died, and do
    // not use an old one once its units may have been destroyed. Empty references in the list are
    // skipped.
    std::vector<game::Unit*> People() {
        std::vector<game::Unit*> people;
        for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
            if (unit && unit != &Hero() && unit->IsAlive()) people.push_back(unit.Get());
        return people;
    }
    SceneObject& room;
};

}  // namespace

TEST(SpawnWavesOfEnemies, TheBossesHealthDecidesWhoHelpsHim) {
    Room game("Corner Office");
    game::Unit& boss =
        *Assets::Get<Template>("ManagerBoss").Copy(Placement{.position = {3, Storey, 0}}).GetComponent<game::Unit>();
    // The test runs for 8 + 16 * 0.5 + 40 * 0.5 = 36, so a pause of 1000 outlasts it and the boss
    // does not act on his own.
    boss.AI()->PauseInput(1000);
    game.Enter();
    game.Run(8);
    EXPECT_EQ(game.People().size(), 1u) << "a boss in good health fights alone";
    boss.Health()->SetCurrentHealth(0.8f * boss.Health()->maxHealth);
    // The time is cut into halves so that the hero is looked after between them; in one long run
    // the helpers could finish him off.
    for (int i = 0; i < 16; ++i) game.Run(0.5f), game.KeepHeroAlive();
    // The boss himself is one of the three, so two helpers have come.
    EXPECT_EQ(game.People().size(), 3u);
    for (const game::Unit* const unit : game.People()) EXPECT_NEAR(unit->Position().z, 0, 1) << "out of the elevator";
    game::Damage end(game.Hero(), 100000, game::DamageType::OutOfBounds);
    // With the boss dead, People leaves him out and the two helpers remain. A further wave within
    // the next 20 would raise the count above 2.
    boss.Health()->TakeDamage(end);
    for (int i = 0; i < 40; ++i) game.Run(0.5f), game.KeepHeroAlive();
    EXPECT_EQ(game.People().size(), 2u) << "nobody comes for a dead one";
}

TEST(ZombiePile, SleepersGetUpWhenAHeroComes) {
    Room game("Squat");
    // He begins on the storey below, so the pile can settle and be counted while everybody in it
    // still sleeps.
    game.Enter(0);
    game.Run(4);
    const size_t count = game.People().size();
    ASSERT_EQ(count, 5u);
    for (const game::Unit* const zombie : game.People()) EXPECT_LT(zombie->Position().y, Storey + 1);
    // A Ref and not a plain pointer, because the body may be removed while the loop below runs; an
    // empty one then passes the check.
    const Ref<game::Unit> dead = game.People().front();
    game::Damage end(game.Hero(), 1000, game::DamageType::Force);
    dead->Health()->TakeDamage(end);
    game.Enter();
    for (int i = 0; i < 20; ++i) {
        game.Run(0.5f), game.KeepHeroAlive();
        // The up axis of an upright torso has y = 1. Less than 0.7 means a tilt of more than about
        // 45 degrees, which is taken as lying.
        ASSERT_TRUE(!dead || dead->Movement()->Torso()->Owner().UpAxis().y < 0.7f) << "he sleeps for good";
    }
    size_t standing = 0;
    for (const game::Unit* const zombie : game.People())
        standing += zombie->Movement()->Torso()->Owner().UpAxis().y > 0.7f;
    // People no longer lists the dead one, yet count is still 5, and 5 / 2 gives 2: at least three
    // of the other four have to stand.
    EXPECT_GT(standing, count / 2);
}

TEST(GlassWall, PeopleRunThroughItOnlyWhenAHeroComes) {
    for (const char* const name : {"Glass Offices", "Hothouse", "Museum", "Office Meeting Room", "Visiting Room"}) {
        SCOPED_TRACE(name);
        Room game(name);
        game.Enter(0);
        const auto panes = game.room.GetComponentsInChildren<game::GlassShatter>();
        // A pane counts as whole while its collider is enabled. For a room without panes this
        // would be true for good, and the last check of the test would then fail.
        const auto areWhole = [&] {
            return std::all_of(panes.begin(), panes.end(), [](const game::GlassShatter* pane) {
                return pane->GetComponent<BoxCollider>()->IsEnabled();
            });
        };
        game::FloorHolder& floor = *game.room.GetComponent<game::FloorHolder>();
        // The place is drawn at random, so one draw proves little; a hundred are held against each
        // pane.
        for (int i = 0; i < 100; ++i)
            for (const game::GlassShatter* const pane : panes)
                ASSERT_GT(std::fabs(floor.RandomPosEnemy() - pane->Owner().Position().x), 0.5f)
                    << "a fat one breaks it";
        // The four are put into the room while the hero is still below, so that the glass has to
        // outlast 5 with them beside it.
        for (int i = 0; i < 4; ++i) floor.SpawnOneWorker(i, {&Assets::Get<Template>("FatEnemy")}, Storey, {});
        game.Run(5);
        EXPECT_TRUE(areWhole());
        game.Enter();
        // The loop ends with the first broken pane, and after 20 rounds, a time of 10, at the
        // latest.
        for (int i = 0; i < 20 && areWhole(); ++i) game.Run(0.5f), game.KeepHeroAlive();
        EXPECT_FALSE(areWhole());
    }
}

TEST(WindowWashingPlatform, ItsRidersWaitOnItAndThenJumpInThroughTheWindow) {
    Room game("Office Window Front");
    const std::vector<game::Unit*> riders = game.People();
    ASSERT_EQ(riders.size(), 2u);
    const auto place = [](const game::Unit* rider) { return rider->Movement()->Torso()->Owner().Position(); };
    const std::vector<Vec3> places{place(riders[0]), place(riders[1])};
    // The hero has not entered yet, so nothing should move them for 20. Each step is compared with
    // the first place and not with the one before, so slow sliding adds up and is noticed.
    for (int i = 0; i < 40; ++i) {
        game.Run(0.5f);
        for (size_t k = 0; k < 2; ++k)
            ASSERT_LT(Length(place(riders[k]) - places[k]), 0.1f) << "who falls off is out of reach for good";
    }
    game.Enter();
    game.Run(9);
    for (const game::Unit* const rider : riders) {
        // They must have left the platform for the line z = 0, with the torso between 3.5 and 6.5
        // high, which is in the room and not a storey lower.
        EXPECT_NEAR(place(rider).z, 0, 0.5f);
        EXPECT_NEAR(place(rider).y, Storey + 1, 1.5f);
    }
}

TEST(WindowWashingPlatform, WhoIsKnockedOutOnItDropsDown) {
    Room game("Office Window Front");
    game::Unit& rider = *game.People().front();
    game::Damage end(game.Hero(), 1000, game::DamageType::Force);
    rider.Health()->TakeDamage(end);
    game.Run(1.5f);
    EXPECT_LT(rider.Movement()->Torso()->Owner().UpAxis().y, 0.7f) << "he stood there as if nothing had happened";
}

TEST(BossHelicopter, BringsSomebodyAndDropsHim) {
    tests::Duel game;
    // The ceiling would lie between the helicopter at height 6 and the floor on which the boss is
    // to land.
    Destroy(Scenes::Find<game::FloorHolder>()->Owner().FindChild("Ceiling"));
    Assets::Get<Template>("Helicopter").Copy(Placement{.position = {0, 6, 0}});
    game.Meet("ManagerBoss", 1, 4);
    game::BossHelicopter::Instance()->TeleportToHelicopter(*game.Enemy().Movement());
    game.Run(1);
    EXPECT_GT(game.Enemy().Position().y, 1.5f) << "he hangs there";
    game.Run(5);
    EXPECT_LT(game.Enemy().Position().y, 1.8f);
    // Landing is not enough: his movement has to be switched on again, or he could not fight.
    EXPECT_TRUE(game.Enemy().Movement()->IsEnabled());

    game.Meet("ManagerBoss", 1, 4);
    game::BossHelicopter::Instance()->TeleportToHelicopter(*game.Enemy().Movement());
    // After 1 he still hangs, as the first half has shown, so the blow meets him in the air and he
    // has to come down dead.
    game.Run(1);
    game::Damage end(game.Hero(), 100000, game::DamageType::Force);
    game.Enemy().Health()->TakeDamage(end);
    game.Run(1);
    EXPECT_LT(game.Enemy().Position().y, 1) << "nobody holds on for ever";
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST(EnemySpawner, ABonusWaveComesOutOfTheElevator) {
    tests::Played game("BuildingScene");
    game.Run(3);
    // The waves of the floors themselves are switched off, so that a change in the number of units
    // comes from the bonus wave.
    for (auto* const spawner : Scenes::FindAll<game::DelayedSpawnEnemies>()) spawner->SetEnabled(false);
    game::FloorHolder& floor = *game::LevelGenerator::Instance()->GetFloor(2);
    const size_t before = game::UnitManager::Instance()->allUnits.size();
    game::EnemySpawner::Instance()->SpawnBonusWave(floor, 3);
    game.Run(0.9f);
    // The wave takes a while to arrive: nobody is there after 0.9, and all three must be by 2.9.
    EXPECT_EQ(game::UnitManager::Instance()->allUnits.size(), before);
    game.Run(2);
    EXPECT_GE(game::UnitManager::Instance()->allUnits.size(), before + 3);
}

// A wave that comes in between closes them behind it, and the next one walked through the steel.
TEST(EnemySpawner, NobodyComesThroughClosedDoors) {
    tests::Played game("BuildingScene");
    game.Run(3);
    for (auto* const spawner : Scenes::FindAll<game::DelayedSpawnEnemies>()) spawner->SetEnabled(false);
    game::FloorHolder& floor = *game::LevelGenerator::Instance()->GetFloor(0);
    auto& spawner = *floor.GetComponent<game::DelayedSpawnEnemies>();
    spawner.Setup(0.5f, 3, {&Assets::Get<Template>("BasicEnemy")}, 3, {});
    spawner.SetEnabled(true);
    const auto& units = game::UnitManager::Instance()->allUnits;
    int came = 0;
    for (int i = 0; i < 600; ++i) {
        // The bonus wave falls in the middle of the spawner's own one, so that two waves use the
        // same doors.
        if (i == 45) game::EnemySpawner::Instance()->SpawnBonusWave(floor, 1);
        // The list is held by reference and changes during the frame, so its size has to be noted
        // before.
        const size_t before = units.size();
        game.Frame();
        game.KeepHeroAlive();
        if (units.size() <= before) continue;
        ++came;
        EXPECT_FALSE(floor.Elevator()->IsClosed() || floor.Elevator()->IsClosing()) << i;
    }
    // Three from the spawner and one from the bonus wave. What is counted is frames in which the
    // list grew, so two who appeared in the same frame would count once and the test would fail.
    EXPECT_EQ(came, 4);
}
