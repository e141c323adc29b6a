#include <gtest/gtest.h>

#include <set>

#include "game/moves/character_movement_state.h"
#include "tests/game/app/played.h"

using namespace engine;

// Three minutes of waves against a hero who cannot be beaten for long.
TEST(Fight, NobodyIsStuckLostOrWithoutAState) {
    tests::Played game("Try Waves");
    std::map<const game::Unit*, double> downSince;
    std::map<int64_t, double> inDoorSince;
    std::set<std::string> played;
    size_t fought = 0;
    for (int frame = 0; frame < 3 * 60 * 60; ++frame) {
        game.FightOn();
        game.KeepHeroAlive();
        std::map<const game::Unit*, double> nowDown;
        for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits) {
            if (!unit || !unit->IsAlive()) continue;
            const game::CharacterMovement& fighter = *unit->Movement();
            const Vec3 place = unit->Position();
            SCOPED_TRACE(unit->Owner().GetName() + " at second " + std::to_string(frame / 60));
            ASSERT_TRUE(fighter.CurrentMovementState());
            ASSERT_LT(std::fabs(place.x), 7.7f);
            if (std::fabs(place.z) < 0.5f)
                inDoorSince.erase(unit->Id());
            else  // he has not come out yet
                ASSERT_LT(Time::Now() - inDoorSince.try_emplace(unit->Id(), Time::Now()).first->second, 5);
            ASSERT_GT(place.y, -0.1f);
            ASSERT_LT(place.y, 4);
            played.insert(fighter.CurrentMovementState()->prefab->GetName());
            if (place.y > 0.6f) continue;
            const auto before = downSince.find(unit.Get());
            const double since = before == downSince.end() ? Time::Now() : before->second;
            ASSERT_LT(Time::Now() - since, 12)
                << "never gets up from " << fighter.CurrentMovementState()->prefab->GetName();
            nowDown[unit.Get()] = since;
        }
        downSince = std::move(nowDown);
        fought = std::max(fought, game::UnitManager::Instance()->allUnits.size());
    }
    EXPECT_EQ(game.problems, std::vector<std::string>());
    EXPECT_GE(fought, 8u);
    for (const char* const state : {"Idle", "Run", "Punch", "Staggered", "Tumbling", "Get Up", "Jump Up"})
        EXPECT_TRUE(played.contains(state)) << state;
}
