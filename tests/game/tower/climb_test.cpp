// A run through the real tower: people come and fall, the way up opens, the ride leads on, floors far below go.
#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "engine/render/graphics.h"
#include "game/character/character_physics.h"
#include "game/character/player_input.h"
#include "game/combat/damage.h"
#include "game/progression/experience.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_list_object.h"
#include "game/save/data_manager.h"
#include "game/save/saved_keys.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/player_manager.h"
#include "game/tower/waves/delayed_spawn_enemies.h"
#include "tests/game/app/played.h"

using namespace engine;

static int Asked(const char* name, int otherwise) {
    const char* const value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

namespace {

double ProcessorSeconds() {
    timespec spent;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &spent);
    return static_cast<double>(spent.tv_sec) + 1e-9 * static_cast<double>(spent.tv_nsec);
}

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
            for (float t = 0; t < _fight; t += FrameTime) FightUnhurt();
            for (float t = 0; t < 120 && !IsClear(floor); t += 0.5f) StrikeDown();
            if (!IsClear(floor)) return IsStuck(storey);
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
        if (Level() != level + 1) return IsStuck(3 * level + 2);
        RunUnhurt(4);
        return true;
    }

private:
    const float _fight = static_cast<float>(Asked("FIGHT", 0));
    const double _slow = Asked("SLOW", 1000) / 1000.0;
    std::map<std::string, float> _lost;  // for how long

    bool IsStuck(int storey) {
        std::string report =
            "stuck on floor " + std::to_string(storey) + " " + Tower().GetFloor(storey)->Owner().GetName();
        for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
            if (unit && unit->IsAlive())
                report += "; " + unit->Owner().GetName() + " at " + std::to_string(unit->X()) + " " +
                          std::to_string(unit->Position().y);
        problems.push_back(report);
        ADD_FAILURE() << report;
        return false;
    }
    void FightUnhurt() {
        Hero().Health()->ReceiveHealing(Hero().Health()->maxHealth);
        const double before = ProcessorSeconds();
        FightOn();
        Watch(ProcessorSeconds() - before);
    }
    // Who has left the tower can't be fought, and would keep the way up shut.
    void Watch(double spent) {
        if (spent > _slow)
            std::printf("frame %llu took %.1f ms, hero at %.1f\n", static_cast<unsigned long long>(Time::Frame()),
                        1000 * spent, Hero().Position().y);
        std::map<std::string, float> lost;
        for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits) {
            if (!unit || !unit->IsAlive()) continue;
            const Vec3 at = unit->Position();
            const game::FloorHolder* const floor = Tower().GetFloor(unit->Floor());
            if (std::fabs(at.x) < 8 && std::fabs(at.z) < 6 && floor && at.y > floor->Base() - 0.5f) continue;
            std::string who = unit->Owner().GetName() + " " + std::to_string(reinterpret_cast<uintptr_t>(unit.Get()));
            const float before = _lost.contains(who) ? _lost[who] : 0;
            if (before < 3 && before + FrameTime >= 3)
                problems.push_back("lost: " + who + " at " + std::to_string(at.x) + " " + std::to_string(at.y) + " " +
                                   std::to_string(at.z) + " floor " + std::to_string(unit->Floor()));
            lost[who] = before + FrameTime;
        }
        _lost = std::move(lost);
    }
    void GoTo(int storey, float x) {
        Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({x, 4 * static_cast<float>(storey) + 1, 0});
        RunUnhurt(0.5f);
    }
    void RunUnhurt(float seconds) {
        for (float t = 0; t < seconds - FrameTime / 2; t += FrameTime) {
            Hero().Health()->ReceiveHealing(Hero().Health()->maxHealth);
            const double before = ProcessorSeconds();
            Frame();
            Watch(ProcessorSeconds() - before);
        }
    }
    static bool IsClear(const game::FloorHolder& floor) {
        return floor.HaveAllDelayedEnemiesSpawned() && game::UnitManager::Instance()->NumberOfOthersOnFloor(
                                                           floor.FloorNumber(), 1, game::FactionType::Hero) == 0;
    }
    void StrikeDown() {
        for (game::Unit* const enemy : game::UnitManager::Instance()->GetAllEnemiesOnFloor(&Hero(), false)) {
            game::Damage blow(Hero(), 10000, game::DamageType::Force);
            blow.damagePoint = enemy->Position();
            enemy->Health()->TakeDamage(blow);
        }
        RunUnhurt(0.5f);
    }
};

}  // namespace

// LEVELS=35 climbs a whole chapter; CHAPTER (0 to 3), SEED and FROM (a level) choose which, and how.
// With FIGHT=10 he fights for 10 seconds on each floor before people fall by themselves; SLOW=8 tells of frames above 8
// ms.
TEST(Climb, LevelByLevelUpTheTower) {
    const int from = Asked("FROM", 0), levels = Asked("LEVELS", 3);
    Climber game("BuildingScene", {.headless = true}, Asked("SEED", 5), [=] {
        const int chapter = Asked("CHAPTER", 0);
        game::GamePrefs::SetInt(game::SavedKeys::keyGame, 0);  // a profile that has been played with
        game::GamePrefs::SetInt(game::SavedKeys::updateVersion, 1);
        game::GamePrefs::SetInt(game::SavedKeys::roll, 1);  // nobody asks him for his moves, or for stars
        game::GamePrefs::SetInt(game::SavedKeys::rate, 5);
        game::GamePrefs::SetInt(game::SavedKeys::currentChap, chapter);
        game::GamePrefs::SetInt(game::SavedKeys::currentLevel[chapter], from);
    });
    game.Run(3);
    for (int level = from; level < levels; ++level) {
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

// The second one dies on the way: the first rides alone, and finds him at the next elevator.
TEST(Climb, TwoPlayersRideTogether) {
    Climber game("BuildingScene");
    game.Run(0.5f);
    game::GameProgressManager::Instance()->AddSecondPlayer(&game::OfficeArchitype::TheTemp());
    Scenes::Load("BuildingScene");
    game.Run(4);
    const auto& players = game::PlayerManager::Instance()->players;
    ASSERT_EQ(players.size(), 2u);
    EXPECT_EQ(players[1]->PlayerInput()->_playerNumber, 1);
    EXPECT_GT(players[1]->Movement()->MoveList()->MovesCount(), 0);

    game::Damage blow(game.Hero(), 10000, game::DamageType::Force);
    blow.damagePoint = players[1]->Position();
    players[1]->Health()->TakeDamage(blow);
    game.Run(0.1f);
    ASSERT_EQ(players.size(), 1u);
    ASSERT_TRUE(game.ClimbLevel());
    ASSERT_EQ(players.size(), 2u);
    EXPECT_TRUE(players[1]->IsAlive());
    EXPECT_EQ(players[1]->PlayerInput()->_playerNumber, 1);
    EXPECT_EQ(players[1]->Floor(), 3);
    std::erase(game.problems, "There is no health bar for player 1");  // the scene's screens are for one
    EXPECT_EQ(game.problems, std::vector<std::string>());
}
