// A run through the real tower: people come and fall, the way up opens, the ride leads on, floors far below go.
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/render/graphics.h"
#include "game/character/character_physics.h"
#include "game/combat/damage.h"
#include "game/progression/experience.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/waves/delayed_spawn_enemies.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {

// Nobody can hurt him, and whoever comes near has a heart attack after a while.
class Climber : public tests::Played {
public:
    using Played::Played;

    static game::LevelGenerator& Tower() { return *game::LevelGenerator::Instance(); }
    int Level() { return game::DataManager::Instance()->CurrentLevel(); }
    int FloorsStanding() {
        int count = 0;
        for (const Ref<game::FloorHolder>& floor : Tower().Floors()) count += floor ? 1 : 0;
        return count;
    }

    // Through the floors of the level and into the elevator. False when it does not open within two minutes.
    bool ClimbLevel() {
        const int level = Level();
        for (int storey = 3 * level; storey < 3 * level + 3; ++storey) {
            GoTo(storey, 0);
            game::FloorHolder& floor = *Tower().GetFloor(storey);
            for (float t = 0; t < 120 && !IsClear(floor); t += 0.5f) StrikeDown();
            if (!IsClear(floor)) return false;
        }
        game::Elevator& up = *Tower().GetFloor(3 * level + 2)->Elevator();
        for (float t = 0; t < 120 && Level() == level; t += 0.5f) {
            if (game::Experience::HasInstance()) game::Experience::Instance()->CloseActivePromotionDoors();
            StrikeDown();
            if (std::fabs(Hero().Position().x - up.Owner().Position().x) > 0.8f)
                GoTo(3 * level + 2, up.Owner().Position().x);
            if (game::ElevatorEnterTrigger* const way = up.GetComponentInChildren<game::ElevatorEnterTrigger>())
                way->EnterElevatorNow();
        }
        Run(4);
        return Level() == level + 1;
    }

private:
    void GoTo(int storey, float x) {
        Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({x, 4 * static_cast<float>(storey) + 1, 0});
        Run(0.5f);
    }
    static bool IsClear(const game::FloorHolder& floor) {
        return floor.HaveAllDelayedEnemiesSpawned() && game::UnitManager::Instance()->NumberOfOthersOnFloor(
                                                           floor.FloorNumber(), 1, game::FactionType::Hero) == 0;
    }
    void StrikeDown() {
        KeepHeroAlive();
        for (game::Unit* const enemy : game::UnitManager::Instance()->GetAllEnemiesOnFloor(&Hero(), false)) {
            game::Damage blow(Hero(), 10000, game::DamageType::Force);
            blow.damagePoint = enemy->Position();
            enemy->Health()->TakeDamage(blow);
        }
        Run(0.5f);
    }
};

}  // namespace

// LEVELS=35 climbs a whole chapter.
TEST(Climb, LevelByLevelUpTheTower) {
    const char* const wanted = std::getenv("LEVELS");
    const int levels = wanted ? std::atoi(wanted) : 3;
    Climber game("BuildingScene");
    game.Run(3);
    for (int level = 0; level < levels; ++level) {
        SCOPED_TRACE("level " + std::to_string(level));
        EXPECT_LE(game.FloorsStanding(), 7);
        ASSERT_TRUE(game.ClimbLevel());
        if (level + 1 < game::DataManager::Instance()->CountFloor) {
            EXPECT_EQ(game.Hero().Floor(), 3 * (level + 1));
        }
        EXPECT_EQ(game.problems, std::vector<std::string>());
        game.problems.clear();
    }
}
