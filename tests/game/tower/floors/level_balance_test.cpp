// What is said from afar about floors: the table of levels, and what retunes single floors.
#include <gtest/gtest.h>

#include "engine/assets/json.h"
#include "game/save/data_manager.h"
#include "game/tower/floors/level_balance_config.h"
#include "game/tower/floors/level_design_data_provider.h"
#include "tests/game/app/played.h"

using namespace engine;
using Balance = game::LevelBalanceConfig;
using Design = game::LevelDesignDataProvider;

// The entries are all the same, as it is their number that matters. The comma stands before each
// but the first, so a count of 0 still gives valid JSON with an empty list.
static std::string Overrides(size_t count) {
    std::string text = R"({"version": 3, "overrides": [)";
    for (size_t i = 0; i < count; ++i) text += std::string(i ? "," : "") + R"({"chapter": 0, "floor": 5})";
    return text + "]}";
}

TEST(LevelBalance, AnOverrideHoldsForTheFloorsItNames) {
    struct Case {
        const char* rule;
        game::LevelBalanceOverride said;
        int chapter, floor;
        bool expected;
    };
    // A field that is left out means any, but at least one has to be given. Level 2 covers the
    // floors 6, 7 and 8, as floors count from 0 and three make a level. Where floor and level are
    // both named, the floor decides.
    const Case cases[] = {
        {"a floor of one chapter", {.chapter = 0, .floor = 5}, 0, 5, true},
        {"not of another", {.chapter = 0, .floor = 5}, 1, 5, false},
        {"a floor of any chapter", {.floor = 5}, 3, 5, true},
        {"a floor goes before its level", {.level = 2, .floor = 5}, 0, 6, false},
        {"a level begins", {.level = 2}, 0, 6, true},
        {"and ends", {.level = 2}, 0, 8, true},
        {"with its third floor", {.level = 2}, 0, 9, false},
        {"a whole chapter", {.chapter = 1}, 1, 99, true},
        {"everything at once is a slip", {}, 1, 99, false},
        {"there is no such chapter", {.chapter = 4, .floor = 5}, 4, 5, false},
        {"there is no such floor", {.floor = 105}, 0, 105, false},
    };
    for (const Case& c : cases) EXPECT_EQ(c.said.Matches(c.chapter, c.floor), c.expected) << c.rule;
}

TEST(LevelBalance, CountsAreResolvedAndClamped) {
    struct Case {
        float multiplier;
        int base, said, expected;
    };
    // A count of -1 says nothing and leaves the base: 3 * 1.5 = 4.5 becomes 5. Any other count
    // takes the place of the base and is multiplied too, so 4 gives 8, and 0 means nobody. The
    // result stops at 60.
    for (const Case& c : {Case{1.5f, 3, -1, 5}, Case{0, 7, -1, 0}, Case{1, 3, 80, 60}, Case{1, 3, 0, 0},
                          Case{2, 3, 4, 8}, Case{1, 3, -1, 3}})
        EXPECT_EQ((game::LevelBalanceFloor{.countMultiplier = c.multiplier}).ResolveCount(c.base, c.said), c.expected);
}

TEST(LevelBalance, LaterOverridesAddToEarlierOnesAndAllAreClamped) {
    tests::Played game("BuildingScene");
    game.Frame();
    // Two entries fit floor 5 of chapter 0, with a null between them that must not stop the
    // reading. The last count is too large for an int of 32 bits and still has to end at 60.
    Balance::Apply(R"({"version": 3, "unknown": 1, "overrides": [
        {"chapter": 0, "floor": 5, "hpMultiplier": 10, "timeDelay": 0, "spawnRate": 0, "workerCount": 80},
        null,
        {"floor": 5, "damageBonus": 1, "workerCount": 99999999999}, {"floor": 6, "damageBonus": 3}]})");
    const game::LevelBalanceFloor floor = Balance::Get(0, 5);
    EXPECT_EQ(Balance::Version(), 3);
    EXPECT_EQ(floor.hpMultiplier, 4);
    EXPECT_EQ(floor.damageBonus, 1);
    EXPECT_EQ(floor.workerCount, 60);
    EXPECT_EQ(floor.timeDelay, 0);
    // A rate of 0 is turned into -1, while a delay of 0 is kept as a real value.
    EXPECT_EQ(floor.spawnRate, -1);
    EXPECT_TRUE(floor.ChangesStats());
    EXPECT_FALSE(Balance::Get(0, 7).hasOverride);

    // The overrides are still loaded, but in the menu none of them is given out.
    game::DataManager::Instance()->currentScence = game::CurrentScence::Menu;
    EXPECT_FALSE(Balance::Get(0, 5).hasOverride);

    // 500 entries are the most that is taken. One more and the whole text is refused, not just the
    // surplus, which shows in the version 0.
    Balance::Apply(Overrides(500));
    EXPECT_EQ(Balance::Version(), 3);
    for (const std::string& useless : {Overrides(501), std::string("{"), std::string(), Overrides(0)}) {
        Balance::Apply(useless);
        EXPECT_EQ(Balance::Version(), 0);
    }
}

TEST(LevelDesign, AChapterFromAfarTakesThePlaceOfTheWholeOwnOne) {
    tests::Played game("BuildingScene");
    Design::ResetCache();
    // The game's own table must have this floor, or its absence further down would prove nothing.
    ASSERT_TRUE(Design::GetTierData(0, 50));
    game::LevelDesignData remote;
    FromJson(R"({"chapters": [{"tiers": [{"workerCount": 100, "timeDelay": -5}, null]}, {"tiers": []}]})", remote);
    // The values are put right before the table is handed over: 100 workers become 60, a delay of
    // -5 becomes 0, and the rate that the text leaves out comes to 0.1.
    Design::Sanitize(remote);
    Design::RemoteLevelDesign = remote;
    const game::TierData* const first = Design::GetTierData(0, 0);
    ASSERT_TRUE(first);
    EXPECT_EQ(first->workerCount, 60);
    EXPECT_EQ(first->timeDelay, 0);
    EXPECT_FLOAT_EQ(first->spawnRate, 0.1f);
    EXPECT_FALSE(Design::GetTierData(0, 1)) << "nothing is said about this floor";
    EXPECT_FALSE(Design::GetTierData(0, 50)) << "the chapter ends earlier";
    EXPECT_FALSE(Design::GetTierData(0, -1));
    EXPECT_TRUE(Design::GetTierData(1, 50)) << "an empty chapter leaves the own one";
    // Switched off, the provider gives nothing at all, not even from the game's own table.
    Design::Enabled = false;
    EXPECT_FALSE(Design::GetTierData(1, 50));
    Design::Enabled = true;
    // Both settings are static and outlive the test, so they are put back for whoever comes next.
    Design::RemoteLevelDesign.reset();
}
