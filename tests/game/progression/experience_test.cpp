/*
 * Checks the arithmetic of the experience bar: how gains and losses are multiplied, what a missed
 * promotion costs and how the bar grows. Begin resets the bar that the cases of a test share; the
 * case then changes it and compares the points. A bar filled to its cap has promotion doors, which
 * must be gone once they are missed or their floor is destroyed.
 */
#include "game/progression/experience.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "game/progression/passive_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/floors/level_generator.h"
#include "tests/game/app/in_tower.h"

using namespace game;

namespace {

struct Points : testing::Test {
    // Nothing is left over from the case before.
    void Begin(int points, int cap = 1000) {
        DataManager::Instance()->SetMaxXpPoint(cap);
        bar.CloseActivePromotionDoors();
        bar.numberOfDoubleXPDeaths = 0;
        // The double kills are cleared first, as a gain would use them up. No training card may be
        // in play either, or this misses zero: with one, taking back 12 points would take 16 and
        // leave -4. That is why a test that adds cards clears them before Begin.
        bar.AddExperience(-bar.XPPoints());
        bar.AddExperience(points);
    }

    tests::InTower game;
    Experience& bar = *Experience::Instance();
    PassiveManager::Cards& cards = PassiveManager::Instance()->activePassiveDictionary[0];
};

}  // namespace

TEST_F(Points, CountTwiceAndMoreForTheTrained) {
    struct Case {
        const char* rule;
        int before, gain;
        bool isTrained = false;
        int doubleKills = 0;
        bool isFastTrack = false;
        int expected;
    };
    // A third more is cut to whole points: a trained loss of 10 is 13.3, counted as 13, and 3 - 13
    // = -10.
    const Case cases[] = {
        {.rule = "as they come", .before = 4, .gain = 10, .expected = 14},
        {.rule = "a third more for who was trained", .before = 0, .gain = 9, .isTrained = true, .expected = 12},
        {.rule = "what is taken back may leave a debt", .before = 4, .gain = -10, .expected = -6},
        {.rule = "a third more of that too", .before = 3, .gain = -10, .isTrained = true, .expected = -10},
        {.rule = "a kill that counts twice", .before = 0, .gain = 9, .doubleKills = 1, .expected = 18},
        {.rule = "a loss does not use it up", .before = 9, .gain = -1, .doubleKills = 1, .expected = 8},
        {.rule = "all together",
         .before = 0,
         .gain = 9,
         .isTrained = true,
         .doubleKills = 1,
         .isFastTrack = true,
         .expected = 48},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        cards.clear();
        Begin(c.before);
        if (c.isTrained) cards.emplace_back(engine::Assets::Get<PassiveCards>("Trainee Programme"));
        bar.DoubleExperienceFor(c.doubleKills);
        // Begin does not end these ten seconds, so the case that uses them stands last. Its 9
        // points become 12 by training, then 24 and 48 by the two doublings.
        if (c.isFastTrack) bar.DoubleXPUntil(engine::Time::Now() + 10);
        bar.AddExperience(c.gain);
        EXPECT_EQ(bar.XPPoints(), c.expected);
        EXPECT_EQ(bar.numberOfDoubleXPDeaths, c.gain < 0 ? c.doubleKills : 0);
    }
}

TEST_F(Points, AFullBarThatRidesUpUnusedLosesATenth) {
    struct Case {
        int cap, points, left;
    };
    // What is left is rounded down: 35 - 3.5 = 31.5 gives 31, and 5 - 0.5 = 4.5 gives 4. At 19 of
    // 20 no door has opened, so nothing is lost.
    for (const Case& c : {Case{20, 20, 18}, {35, 35, 31}, {5, 5, 4}, {20, 19, 19}}) {
        Begin(c.points, c.cap);
        EXPECT_EQ(bar.AnyPromotionDoorsActive(), c.points >= c.cap);
        bar.PenalizeMissedPromotion();
        EXPECT_EQ(bar.XPPoints(), c.left) << "cap " << c.cap;
        EXPECT_FALSE(bar.AnyPromotionDoorsActive());
    }
}

TEST_F(Points, FillALongerBarAfterEachPromotion) {
    struct Case {
        int level, cap;
    };
    for (const Case& c : {Case{5, 30}, {20, 40}}) {
        // The cap goes back to 20 each time, so the bar grows by 10 at level 5 and by 20 at level
        // 20.
        Begin(0, 20);
        DataManager::Instance()->SetCurrentLevel(c.level);
        bar.IncreaseMaxXP();
        EXPECT_EQ(bar.MaxXPPoints(), c.cap) << "level " << c.level;
    }
}

TEST_F(Points, ADoorThatWentWithItsFloorIsForgotten) {
    Begin(20, 20);
    ASSERT_TRUE(bar.AnyPromotionDoorsActive());
    // The floor goes without its door being closed first, so the bar has to notice by itself that
    // the door is gone.
    engine::Destroy(&LevelGenerator::Instance()->GetFloor(game.Hero().Floor())->Owner());
    game.Frame();
    EXPECT_FALSE(bar.AnyPromotionDoorsActive()) << "the elevator would wait for it for ever";
}
