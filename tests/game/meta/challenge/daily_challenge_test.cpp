/*
 * Checks the rules of the daily challenge directly on its static functions, without a scene. Set
 * stores a challenge for a chosen goal and day, the Report functions move its progress, and
 * ClaimNext pays the stars that the progress has reached. All of this state lives in preferences
 * and the profile, so the tables of cases write what they depend on before each check and compare
 * coins and hammers as differences. The co-op flag and the sandbox are global too and are switched
 * off again before the next case.
 */
#include "game/meta/challenge/daily_challenge.h"

#include "game/coop/p2p_mode.h"
#include "tests/game/save/saved.h"

using namespace game;
using namespace std::chrono;

namespace {

using Goal = DailyChallenge::Goal;

// Packs a date into one number by decimal places: 7 January 2026 gives 2026 * 10000 + 1 * 100 + 7
// = 20260107. Month and day go through unsigned because chrono offers no direct conversion to int.
int Key(local_days date) {
    const year_month_day day(date);
    return static_cast<int>(day.year()) * 10000 + static_cast<int>(static_cast<unsigned>(day.month())) * 100 +
           static_cast<int>(static_cast<unsigned>(day.day()));
}
int DaysAgo(int count) {
    // The days are subtracted before packing. Taking 1 from the packed 20260301 would give
    // 20260300, which is no date.
    return Key(GameClock::Today() - days(count));
}

class DailyChallengeTest : public tests::Saved {
protected:
    DailyChallengeTest() { Start(); }

    // Makes the stored challenge one for that goal, as it would be with everybody's targets.
    static void Set(Goal goal, int progress = 0, int claimed = 0, int daysAgo = 0) {
        // Takes the first theme with that goal. The goal must occur in Themes, since the result is
        // dereferenced below without a check for the end.
        const auto theme = std::find_if(DailyChallenge::Themes.begin(), DailyChallenge::Themes.end(),
                                        [&](const DailyChallenge::Theme& one) { return one.goal == goal; });
        // With daysAgo at 0 the challenge is today's and stays as written. Any other value makes
        // it an old one, which the next read replaces.
        GamePrefs::SetInt("dc_day", DaysAgo(daysAgo));
        GamePrefs::SetInt("dc_theme", static_cast<int>(theme - DailyChallenge::Themes.begin()));
        for (size_t tier = 0; tier < 3; ++tier)
            GamePrefs::SetInt("dc_target_" + std::to_string(tier), theme->tiers[tier]);
        GamePrefs::SetInt("dc_progress", progress);
        GamePrefs::SetInt("dc_claimed", claimed);
        // The kills of the current run are kept apart from the progress, so they are cleared as
        // well, or a one-run goal would begin with those of the case before.
        GamePrefs::SetInt("dc_run_kills", 0);
    }
};

TEST_F(DailyChallengeTest, EverybodyHasTheSameThemeOnADay) {
    struct Case {
        const char* rule;
        local_days date;
        int theme, withoutBosses;
    };
    // The themes repeat every 14 days from 1 January 2026. 16 January is 15 days on, and 15 - 14 =
    // 1; 30 December is 2 days before, and 14 - 2 = 12, so days before the start must not give a
    // negative index. Themes 6 and 13 are about bosses: without a beaten boss the next one is
    // taken, 7 for 6, and 0 for 13 as the table wraps round.
    const Case cases[] = {
        {"the table begins with 2026", local_days(2026y / January / 1), 0, 0},
        {"and begins again after two weeks", local_days(2026y / January / 16), 1, 1},
        {"before that too", local_days(2025y / December / 30), 12, 12},
        {"bosses are for those who have beaten one", local_days(2026y / January / 7), 6, 7},
        {"the first theme follows the last", local_days(2026y / January / 14), 13, 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Profile().SetBossKillMax(1);
        EXPECT_EQ(DailyChallenge::PickTheme(c.date), c.theme);
        Profile().SetBossKillMax(0);
        EXPECT_EQ(DailyChallenge::PickTheme(c.date), c.withoutBosses);
        // A mission value of 1 is enough to count as a beaten boss, even with the maximum at 0. It
        // is set back below, or the next case would find a boss beaten where it expects none.
        Profile().listMissionData[1].SetValue(1);  // one whom a later run has not counted
        EXPECT_EQ(DailyChallenge::PickTheme(c.date), c.theme);
        Profile().listMissionData[1].SetValue(0);
    }
}

TEST_F(DailyChallengeTest, TargetsGrowWithTheBestFloor) {
    struct Case {
        int bestFloor, base, expected;
        // Most rows are about an ordinary count. Combo and DefeatBoss are named in their rows
        // because their targets stay as they are: 40 and 4 are unchanged at floor 75, where others
        // double.
        Goal goal = Goal::KnockOut;
    };
    // The factor is 1 at floor 15, 1.5 at floor 45 and 2 at floor 75, and floor 300 gives no more
    // than 2. Results are rounded to even-looking numbers: 25 * 1.5 = 37.5 becomes 40, 55 * 1.5 =
    // 82.5 becomes 80, and 450 * 1.5 = 675 becomes 680.
    const Case cases[] = {
        {15, 130, 130},
        {45, 20, 30},
        {45, 55, 80},
        {45, 130, 200},
        {45, 25, 40},
        {45, 450, 680},
        {75, 20, 40},
        {75, 55, 110},
        {75, 130, 260},
        {300, 130, 260},
        {16, 25, 25},
        {45, 10, 15},
        {45, 250, 380},
        {75, 40, 40, Goal::Combo},
        {75, 4, 4, Goal::DefeatBoss},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::to_string(c.base) + " at floor " + std::to_string(c.bestFloor));
        // DifficultyScale reads the best floor from the preferences, so it has to be stored before
        // the call below.
        GamePrefs::SetInt("highLestFloorHero", c.bestFloor);
        EXPECT_EQ(DailyChallenge::Scaled(c.base, DailyChallenge::DifficultyScale(), c.goal), c.expected);
    }
}

TEST_F(DailyChallengeTest, ANewDayPaysWhatWasReachedAndBeginsAnew) {
    struct Case {
        const char* rule;
        int progress, claimed;
        int coins, hammers;
        bool isSandboxed = false;
    };
    // The stars are worth 200 coins, 400 coins and 3 hammers. Progress 130 with none claimed pays
    // 200 + 400 and the hammers; progress 60 with the first one claimed pays only the 400. In the
    // sandbox the day still changes, but nothing is paid.
    const Case cases[] = {
        {"the second star waited", 60, 1, 400, 0}, {"nothing was reached", 19, 0, 0, 0},
        {"all stars waited", 130, 0, 600, 3},      {"all were claimed", 500, 3, 0, 0},
        {"a co-op run", 130, 0, 0, 0, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Set(Goal::KnockOut, c.progress, c.claimed, /*daysAgo*/ 1);
        const int coins = Profile().Coin(), hammers = Profile().NumHammer();
        int changes = 0;
        const Ref<DataManager> listener = &Profile();
        const Event<>::Listener count(
            listener.Get(), [&] { ++changes; }, "count");
        DailyChallenge::Changed().Add(count);
        if (c.isSandboxed) GamePrefs::BeginSandbox();
        // This first read finds yesterday's date, pays what is owed and starts the new day. The
        // reads after it must find the day already changed, which is why Changed is raised just
        // once.
        EXPECT_EQ(DailyChallenge::Progress(), 0);
        EXPECT_EQ(DailyChallenge::Claimed(), 0);
        EXPECT_EQ(GamePrefs::GetInt("dc_day"), DaysAgo(0));
        GamePrefs::EndSandbox();
        EXPECT_EQ(Profile().Coin() - coins, c.coins);
        EXPECT_EQ(Profile().NumHammer() - hammers, c.hammers);
        EXPECT_EQ(changes, 1);
        // Changed outlives this loop while the listener refers to the local counter, so it must be
        // removed before the counter goes out of scope.
        DailyChallenge::Changed().Remove(count);
    }
}

TEST_F(DailyChallengeTest, TheFirstChallengeEver) {
    const int coins = Profile().Coin();
    // Asked before anything else, as the first call that reads the challenge may store a day.
    EXPECT_FALSE(GamePrefs::HasKey("dc_day"));
    EXPECT_EQ(DailyChallenge::Reached(), 0);
    EXPECT_GT(DailyChallenge::GoalTarget(), DailyChallenge::Target(0));
    EXPECT_NE(DailyChallenge::GoalText().find(std::to_string(DailyChallenge::GoalTarget())), std::string::npos);
    EXPECT_EQ(Profile().Coin(), coins);
    EXPECT_EQ(DailyChallenge::FormatTimeLeft().size(), 8u);
    EXPECT_GT(DailyChallenge::TimeLeft(), 0ms);
    EXPECT_LE(DailyChallenge::TimeLeft(), 24h);
}

TEST_F(DailyChallengeTest, CountsWhatItsGoalAsksFor) {
    struct Case {
        const char* rule;
        Goal goal;
        std::function<void()> happens;
        int expected;
    };
    // Two kills, a new run and one more kill: a goal over the whole day counts 3, a goal for one
    // run keeps the better run's 2.
    const auto kills = [] {
        DailyChallenge::ReportKill();
        DailyChallenge::ReportKill();
        DailyChallenge::ResetRun();
        DailyChallenge::ReportKill();
    };
    // Sums leave out negative reports, so floors 2, -3, 1 make 3 and coins 30, -10, 20 make 50. A
    // combo is a maximum instead: 3, 7, 5 gives 7.
    const Case cases[] = {
        {"enemies", Goal::KnockOut, kills, 3},
        {"the best run", Goal::KnockOutOneRun, kills, 2},
        {"not bosses", Goal::KnockOut, [] { DailyChallenge::ReportBossKill(); }, 0},
        {"bosses", Goal::DefeatBoss, [] { DailyChallenge::ReportBossKill(); }, 1},
        {"floors", Goal::ClimbFloors,
         [] {
             DailyChallenge::ReportFloorsClimbed(2);
             DailyChallenge::ReportFloorsClimbed(-3);
             DailyChallenge::ReportFloorsClimbed(1);
         },
         3},
        {"things", Goal::SmashProps, DailyChallenge::ReportPropSmashed, 1},
        {"the longest combo", Goal::Combo,
         [] {
             for (const int combo : {3, 7, 5}) DailyChallenge::ReportCombo(combo);
         },
         7},
        {"coins", Goal::EarnCoins,
         [] {
             for (const int coins : {30, -10, 20}) DailyChallenge::ReportCoinsEarned(coins);
         },
         50},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Set(c.goal);
        c.happens();
        EXPECT_EQ(DailyChallenge::Progress(), c.expected);
        // Stored afresh, so that the progress of the first pass is gone and a 0 proves that co-op
        // added nothing.
        Set(c.goal);
        P2PMode::Active = true;
        c.happens();
        P2PMode::Active = false;
        EXPECT_EQ(DailyChallenge::Progress(), 0) << "two players' deeds";
    }
}

TEST_F(DailyChallengeTest, StarsAreClaimedInTheirOrder) {
    Set(Goal::EarnCoins);
    // ClaimNext returns the index of the star it paid, or -1 when none is waiting. It pays one
    // star a call, so two reached stars take two calls.
    EXPECT_EQ(DailyChallenge::ClaimNext(), -1);
    const int coins = Profile().Coin(), hammers = Profile().NumHammer();
    DailyChallenge::ReportCoinsEarned(260);
    EXPECT_EQ(DailyChallenge::Reached(), 2);
    GamePrefs::BeginSandbox();
    EXPECT_EQ(DailyChallenge::ClaimNext(), -1) << "it would be forgotten that this one was paid";
    GamePrefs::EndSandbox();
    EXPECT_EQ(DailyChallenge::ClaimNext(), 0);
    EXPECT_EQ(DailyChallenge::ClaimNext(), 1);
    EXPECT_EQ(DailyChallenge::ClaimNext(), -1);
    EXPECT_EQ(Profile().Coin(), coins + 600);
    DailyChallenge::ReportCoinsEarned(1000);
    EXPECT_EQ(DailyChallenge::Progress(), 1260) << "no upper bound";
    // Starts again from what was saved. Had the claims been lost, the next call would return 0 and
    // pay the first star twice; had the progress been lost, it would return -1.
    Start();  // all of it is saved
    EXPECT_EQ(DailyChallenge::ClaimNext(), 2);
    EXPECT_EQ(Profile().NumHammer(), hammers + 3);
}

TEST_F(DailyChallengeTest, DaysInARowPayMore) {
    struct Case {
        const char* rule;
        int lastDay, before, after, hammers;
    };
    // The streak goes on only if the day last counted was yesterday: 2 becomes 3, while a gap of
    // two days turns 8 into 1. A day already counted leaves 5 at 5. From 3 days on, the last star
    // pays 4 hammers instead of 3.
    const Case cases[] = {
        {"the first day", 0, 0, 1, 3},
        {"the third day", DaysAgo(1), 2, 3, 4},
        {"a day was missed", DaysAgo(2), 8, 1, 3},
        {"counted today already", DaysAgo(0), 5, 5, 4},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        // One short of what counts the day, so that the single prop reported below moves the
        // streak.
        Set(Goal::SmashProps, 14);
        GamePrefs::SetInt("dc_streak", c.before);
        GamePrefs::SetInt("dc_streak_day", c.lastDay);
        DailyChallenge::ReportPropSmashed();
        EXPECT_EQ(DailyChallenge::Streak(), c.after);
        EXPECT_EQ(DailyChallenge::RewardValue(2), c.hammers);
        // The streak adds to the hammers only; the second star stays at 400 coins.
        EXPECT_EQ(DailyChallenge::RewardValue(1), 400);
    }
}

TEST_F(DailyChallengeTest, DamagedValuesDoNoHarm) {
    Set(Goal::KnockOut);
    // An index beyond the table falls back to a theme that exists, and a negative target is raised
    // to 1, so that it is not reached at progress 0.
    GamePrefs::SetInt("dc_theme", 99);
    GamePrefs::SetInt("dc_target_0", -5);
    EXPECT_STREQ(DailyChallenge::Today().title, "FIRE THE BOSS");
    EXPECT_EQ(DailyChallenge::Target(0), 1);
}

}  // namespace
