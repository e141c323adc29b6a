/*
 * Checks the weekly race: when a week turns, which cleared levels count, when milestones pay
 * hammers, and what is left after the program is killed. The fixture's tests call Open first,
 * report levels through Climb or Board, and read the result back from WeekBest and Hammers. A
 * level that counts adds 3 to the week's score, which is where the expected numbers come from.
 */
#include "game/online/leaderboard/weekly_leaderboard.h"

#include "game/coop/p2p_mode.h"
#include "game/save/saved_keys.h"
#include "tests/game/online/leaderboard/race.h"

using namespace game;
using namespace std::chrono;

namespace {

using WeeklyRace = tests::Race;

TEST(WeeklyLeaderboard, WeeksBeginOnSundaysAtSeven) {
    const auto weekOf = [](sys_days day, auto time) { return WeeklyLeaderboard::WeekOf(day + time); };
    const sys_days sunday = 2026y / December / 20;
    const int week = weekOf(sunday, 7h);
    EXPECT_EQ(weekOf(sunday, 6h + 59min + 59s), week - 1);
    EXPECT_EQ(weekOf(sunday + days(7), 6h + 59min + 59s), week);
    EXPECT_EQ(weekOf(sunday + days(7), 7h), week + 1);
    // Week 0 starts at seven on the first Sunday of 1970. An hour earlier must give -1, so the
    // count has to round down; rounding towards zero would merge it with week 0.
    EXPECT_EQ(weekOf(1970y / January / 4, 7h), 0);
    EXPECT_EQ(weekOf(1970y / January / 4, 6h), -1) << "a clock that was never set";
    EXPECT_GT(WeeklyLeaderboard::TimeLeft(), 0ms);
    EXPECT_LE(WeeklyLeaderboard::TimeLeft(), days(7));
}

TEST_F(WeeklyRace, EachLevelCountsOnceAWeek) {
    struct Case {
        const char* rule;
        int chapter, level;
        bool counts = true;
    };
    const Case cases[] = {
        {"a new one", 0, 1},
        {"the same again", 0, 1, false},
        {"in another chapter it is another one", 1, 1},
        {"the first two floors are no level yet", 0, 0, false},
        {"nor is there a 36th one", 0, 36, false},
        {"chapters to come share the levels of the last", 5, 10},
        {"so this one has counted", 3, 10, false},
        {"the last of all", 3, 35},
    };
    Open();
    // Four of the eight cases count, so a week ends at 4 * 3 = 12. Chapter 5 is counted as chapter
    // 3, which is why level 10 there cannot count again. The second week shows that the memory of
    // counted levels goes with the week.
    for (const int week : {1, 2}) {
        int expected = 0;
        for (const Case& c : cases) {
            SCOPED_TRACE(std::string(c.rule) + ", week " + std::to_string(week));
            int from = -1, to = -1;
            Board::RecordLine line;
            EXPECT_EQ(Board::ReportLevelCleared(c.chapter, c.level, from, to, line), c.counts);
            EXPECT_EQ(from, expected);
            if (c.counts) expected += 3;
            EXPECT_EQ(to, expected);
            EXPECT_EQ(Board::WeekBest(), expected);
            EXPECT_EQ(line.kind, c.counts ? Board::LineKind::Generic : Board::LineKind::None);
        }
        LetAWeekPass();
        EXPECT_EQ(Board::WeekBest(), 0);
    }
    // A new week has just begun, so this level would count if it were not for the P2P mode.
    P2PMode::Active = true;
    Climb(1);
    P2PMode::Active = false;
    EXPECT_EQ(Board::WeekBest(), 0);
}

TEST_F(WeeklyRace, MilestonesPayOnceAWeek) {
    Open();
    const int before = Hammers();
    // Four chapters of 35 levels at 3 each make 420, enough for five milestones.
    for (int chapter = 0; chapter < 4; ++chapter) Climb(35, chapter);
    EXPECT_EQ(Board::WeekBest(), 420);
    EXPECT_EQ(Hammers(), before + 2 + 3 + 5 + 10 + 15);
    LetAWeekPass();
    Climb(10);
    EXPECT_EQ(Hammers(), before + 35 + 2) << "what last week has paid is due again";
    // With the paid mark back at 0 and the score at 60, one more level makes 63 and pays the first
    // two milestones together: 2 + 3 = 5.
    GamePrefs::SetInt(SavedKeys::boardWeekMilestone, 0);
    SetWeekBest(60);
    Climb(1, 2);
    EXPECT_EQ(Hammers(), before + 35 + 2 + 5) << "those that were missed come together";
}

TEST_F(WeeklyRace, ScoresOfOtherRulesAreForgotten) {
    Open();
    Climb(3);
    Open();
    EXPECT_EQ(Board::WeekBest(), 9);
    GamePrefs::SetInt(SavedKeys::boardScoreModel, 1);
    Open();
    EXPECT_EQ(Board::WeekBest(), 0);
}

// Wherever the program is killed, playing on brings what was promised: once.
TEST_F(WeeklyRace, NoEndOfTheProgramCostsHammersOrDoublesThem) {
    enum Moment { WhileItIsReported, WhenItIsTold, Later };
    for (const Moment moment : {WhileItIsReported, WhenItIsTold, Later}) {
        SCOPED_TRACE(moment);
        Open();
        SignIn();
        // Nine levels make 27, just short of the first milestone; level 10 makes 30 and pays 2. If
        // the disk was caught before that level was kept, playing it again must count it,
        // otherwise it must add nothing, so both ways end at 30.
        Climb(9);
        Snapshot();
        const int before = Hammers();
        Disk disk;
        if (moment == WhileItIsReported) Games().onReport = [&] { disk = DiskNow(); };
        if (moment == WhenItIsTold) Board::Changed().Add({[&] { disk = DiskNow(); }});
        Climb(1, 0, 10);
        if (moment == Later) disk = Snapshot();
        Restore(disk);
        Open();
        Climb(1, 0, 10);
        EXPECT_EQ(Hammers(), before + 2);
        EXPECT_EQ(Board::WeekBest(), 30);
        Quit();
        std::filesystem::remove_all(folder);
    }
}

}  // namespace
