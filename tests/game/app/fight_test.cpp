/*
 * Runs 10800 frames of a brawl and stops at the first living fighter who has no state, leaves the
 * bounds or stays down too long. Each frame refills the enemies, fights on and keeps the hero
 * alive before the units are looked at. Names of states gather on the way, and after the loop they
 * and the recorded problems are checked.
 */
#include <gtest/gtest.h>

#include <set>

#include "game/moves/character_movement_state.h"
#include "tests/game/app/brawl.h"

using namespace engine;

// Three minutes of enemies against a hero who cannot be beaten for long.
TEST(Fight, NobodyIsStuckLostOrWithoutAState) {
    tests::Brawl game;
    std::map<const game::Unit*, double> downSince;
    std::set<std::string> played;
    for (int frame = 0; frame < 3 * 60 * 60; ++frame) {
        game.Refill(4);
        game.FightOn();
        game.KeepHeroAlive();
        std::map<const game::Unit*, double> nowDown;
        for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits) {
            if (!unit || !unit->IsAlive()) continue;
            const game::CharacterMovement& fighter = *unit->Movement();
            const Vec3 place = unit->Position();
            SCOPED_TRACE(unit->Owner().GetName() + " at second " + std::to_string(frame / 60));
            // Ends the test on failure, since the lines below dereference the state.
            ASSERT_TRUE(fighter.CurrentMovementState());
            ASSERT_LT(std::fabs(place.x), 7.7f);
            ASSERT_LT(std::fabs(place.z), 0.5f);
            ASSERT_GT(place.y, -0.1f);
            ASSERT_LT(place.y, 4);
            played.insert(fighter.CurrentMovementState()->prefab->GetName());
            if (place.y > 0.6f) continue;
            const auto before = downSince.find(unit.Get());
            // Down since second 10 and never above 0.6 again, he fails at second 22. Rising for
            // one frame leaves him out of nowDown, so his time starts anew.
            const double since = before == downSince.end() ? Time::Now() : before->second;
            ASSERT_LT(Time::Now() - since, 12)
                << "never gets up from " << fighter.CurrentMovementState()->prefab->GetName();
            nowDown[unit.Get()] = since;
        }
        downSince = std::move(nowDown);
    }
    EXPECT_EQ(game.problems, std::vector<std::string>());
    for (const char* const state : {"Idle", "Run", "Punch", "Staggered", "Tumbling", "Get Up", "Jump Up"})
        EXPECT_TRUE(played.contains(state)) << state;
}
