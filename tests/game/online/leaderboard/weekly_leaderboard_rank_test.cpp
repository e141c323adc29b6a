/*
 * Checks what the weekly board makes of the rows and totals it is given: estimated places,
 * percentages, rewards and the sentences on screen. Tests set the player's best with SetWeekBest,
 * hand over rows with Load and read the static functions of Board. The fixture has already signed
 * in and settled a first, empty board, so no question of its own is open when a test loads
 * another. The last two tests need no game, as they only turn names, ranks and times into text.
 */
#include "tests/game/online/leaderboard/race.h"

using namespace game;
using namespace std::chrono;

namespace {

class WeeklyRank : public tests::Race {
protected:
    WeeklyRank() {
        Open();
        SignIn();
        AnswerBoard({}, 0);
    }
};

TEST_F(WeeklyRank, IsEstimatedFromWhatTheBoardShows) {
    const std::vector<Row> ties = {{"a", 90, 3}, {"b", 60, 4}, {"c", 60, 5}, {"d", 30, 6}};
    const std::vector<Row> gap = {{"a", 90, 3}, {"d", 30, 10}};
    const std::vector<Row> ahead = {{"a", 90, 39}, {"b", 80, 40}};
    struct Case {
        const char* rule;
        std::vector<Row> rows;
        int64_t total;
        int score, rank;
        bool exact = false;
    };
    // The place is one behind the last rival with as many floors or more. In ties, 60 comes after
    // 90, 60 and 60, so 6, while 61 comes right after the 90 at 3, so 4. In gap the rivals stand
    // at 3 and 10, and the worse end, 10, is given as inexact. Behind the last row shown, the
    // place is known only if the total ends there: row 40 of 40 gives 41, row 40 of 41 gives 0. A
    // place too big for an int becomes the highest int.
    const Case cases[] = {
        {"who has as much is ahead", ties, 6, 60, 6, true},
        {"one more passes both", ties, 6, 61, 4, true},
        {"between two rows others may stand", gap, 90, 60, 10},
        {"behind all that there are", ahead, 40, 60, 41, true},
        {"behind all that are shown", ahead, 41, 60, 0},
        {"alone", {}, 1, 3, 1, true},
        {"alone on a board that does not say how many play", {}, -1, 3, 1, true},
        {"others play, but nobody knows who", {}, 5, 3, 0},
        {"without a score there is no place", ties, 6, 0, 0},
        {"his own row leaves a place", {{"a", 90, 1}, {"me", 30, 2}, {"b", 27, 3}}, 3, 60, 2, true},
        {"his own old place is no rival's", {{"a", 50, 1}, {"me", 30, 2}}, 2, 60, 1, true},
        {"rows of nobody count for nothing", {{"", 10, 1}, {"a", 90, 5}, {"b", 30, 6}}, 9, 60, 6, true},
        {"a place that nobody can have", {{"a", 90, int64_t{1} << 40}}, 1, 60, std::numeric_limits<int>::max(), true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Load(c.rows, c.total);
        bool exact = false;
        EXPECT_EQ(Board::EstimateRank(c.score, exact), c.rank);
        EXPECT_EQ(exact, c.exact);
    }
}

TEST_F(WeeklyRank, PercentAreForBoardsWithManyPlayers) {
    struct Case {
        int64_t total;
        int rank, percentile, hammers;
    };
    // Percentages round up: 21 of 200 is 10.5, so 11 and outside the top 10; 51 is 25.5, so 26 and
    // outside the top 25. The top 25 pays 2 and the top 10 pays 5 more, 7 together. 49 players are
    // too few for a percentage.
    const Case cases[] = {{49, 1, 0, 0},    {200, 1, 1, 7},   {200, 21, 11, 2},
                          {200, 20, 10, 7}, {200, 50, 25, 2}, {200, 51, 26, 0}};
    SetWeekBest(30);
    for (const Case& c : cases) {
        SCOPED_TRACE(std::to_string(c.rank) + " of " + std::to_string(c.total));
        // Forgets what was paid for this week, so that each case can pay anew.
        GamePrefs::SetInt(SavedKeys::boardWeekRankReward, 0);
        const int before = Hammers();
        Load({{"me", 30, c.rank}, {"next", 27, c.rank + 1}}, c.total);
        EXPECT_EQ(Board::Percentile(), c.percentile);
        EXPECT_EQ(Hammers(), before + c.hammers);
    }
}

TEST_F(WeeklyRank, EachRewardIsPaidOnceAWeek) {
    SetWeekBest(30);
    const int before = Hammers();
    const auto stand = [](int rank) { Load({{"me", 30, rank}, {"next", 0, rank + 1}}, 200); };
    // Place 40 of 200 is 20 %, worth 2, and place 10 is 5 %, worth 5 more. Falling back and rising
    // again pays nothing.
    for (const int rank : {40, 40, 10, 40, 10}) stand(rank);
    EXPECT_EQ(Hammers(), before + 2 + 5);
    Restore(Snapshot());  // killed
    Open();
    AnswerSignIn();
    AnswerBoard({{"me", 30, 10}, {"next", 27, 11}}, 200);
    EXPECT_EQ(Hammers(), before + 7);
    LetAWeekPass();
    stand(10);
    EXPECT_EQ(Hammers(), before + 7) << "he has not climbed yet";
    // The new week has no best until he climbs, and only then does the same place pay its 7 again.
    Climb(1);
    stand(10);
    EXPECT_EQ(Hammers(), before + 14);
}

TEST_F(WeeklyRank, ARecordSaysWhomItHasPassed) {
    using Kind = Board::LineKind;
    struct Case {
        const char* rule;
        std::vector<Row> rows;
        int64_t total;
        int from;
        Kind kind;
        int rank = 0, percent = 0;
        const char* passed = "";
        bool exact = true;
    };
    const std::vector<Row> close = {{"a", 90, 1}, {"b", 31, 2}, {"c", 30, 3}, {"me", 30, 4}, {"d", 27, 5}};
    // Each record is three floors above from. 33 passes b at 31 and c at 30, and the better one is
    // named. 401 of 5000 is 8.02, rounded up to 9 %, and is told as a percentage; 401 of 500 is
    // over 80 %, so the name is told instead. In the last case 3 floors lie somewhere between
    // places 1 and 25, which is inexact, yet b with 1 floor is surely passed.
    const Case cases[] = {
        {"the best of two", close, 5, 30, Kind::Passed, 2, 0, "b"},
        {"nobody in between", close, 5, 60, Kind::Rank, 2},
        {"far down a name says little",
         {{"a", 40, 400}, {"b", 32, 401}, {"d", 9, 402}},
         5000,
         30,
         Kind::Percent,
         401,
         9,
         "b"},
        {"but more than a poor place",
         {{"a", 40, 400}, {"b", 32, 401}, {"d", 9, 402}},
         500,
         30,
         Kind::Passed,
         401,
         0,
         "b"},
        {"a poor place by estimate", {{"a", 40, 300}, {"d", 9, 402}}, 500, 30, Kind::Generic, 402, 0, "", false},
        {"nothing is known", {{"a", 90, 1}}, 9, 30, Kind::Generic, 0, 0, "", false},
        {"the first floors: one player more",
         {{"a", 9, 1}, {"b", 1, 25}, {"c", 0, 26}},
         49,
         0,
         Kind::Passed,
         25,
         0,
         "b",
         false},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        SetWeekBest(c.from);
        Load(c.rows, c.total);
        const Board::RecordLine line = Board::BuildRecordLine(c.from, c.from + 3);
        EXPECT_EQ(line.kind, c.kind);
        EXPECT_EQ(line.rank, c.rank);
        EXPECT_EQ(line.percent, c.percent);
        // An empty id means that nobody was passed. A line of kind Percent may still carry a name.
        EXPECT_EQ(line.passed.value_or(LeaderboardEntry()).id, c.passed);
        EXPECT_EQ(line.rankExact, c.exact);
    }
}

TEST_F(WeeklyRank, SentencesNameTheNextOne) {
    struct Case {
        const char* rule;
        int best;
        std::vector<Row> rows;
        int64_t total;
        const char *motivation, *revive;
    };
    // To pass takes one floor more than the rival has: 34 - 30 + 1 = 5, and 1 for a tie, which
    // also needs the singular. The percentage shows on the board of 100, not on those with 2 or 3
    // players.
    const Case cases[] = {
        {"not climbed yet", 0, {{"ana", 9, 1}}, 1, "", ""},
        {"the nearest one",
         30,
         {{"bob", 60, 1}, {"ana", 34, 2}, {"me", 30, 3}},
         3,
         "5 FLOORS TO PASS ana",
         "Just <color=#FFD23F>5</color> more floors to pass <color=#7FE3FF>ana</color> (#2)!"},
        {"as many as he",
         30,
         {{"ana", 30, 1}, {"me", 30, 2}},
         2,
         "1 FLOOR TO PASS ana",
         "Just <color=#FFD23F>1</color> more floor to pass <color=#7FE3FF>ana</color> (#1)!"},
        {"the first",
         30,
         {{"me", 30, 1}, {"ana", 9, 2}},
         2,
         "YOU'RE #1 THIS WEEK. STAY ON TOP!",
         "You're <color=#FFD23F>#1</color> this week. Stay on top!"},
        {"the first of many",
         30,
         {{"me", 30, 1}, {"ana", 9, 2}},
         100,
         "TOP 1% THIS WEEK  ·  YOU'RE #1. STAY ON TOP!",
         "You're <color=#FFD23F>#1</color> this week. Stay on top!"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        SetWeekBest(c.best);
        Load(c.rows, c.total);
        EXPECT_EQ(Board::MotivationLine(), c.motivation);
        EXPECT_EQ(Board::ReviveLineText(), c.revive);
    }
    SetWeekBest(30);
    EXPECT_EQ(Board::NextRewardLine(), "REWARD AT 60 FLOORS  ·  +3 HAMMERS");
    Board::SignOutLocal();
    EXPECT_EQ(Board::MotivationLine() + Board::ReviveLineText(), "");
}

TEST_F(WeeklyRank, StrangersCannotPlayWithTheBoard) {
    SetWeekBest(30);
    const int64_t wraps = (int64_t{1} << 32) + 60;  // would be 60 in 32 bits
    Load({{"cheat", wraps, 1}, {"below", -3, 2}, {"<size=900%>BIG</size>", 33, 3}, {"me", 30, 4}}, 4);
    // One row has far more than 420 floors and one fewer than zero, so both are dropped. Cut to 32
    // bits, the first would have come in as 60.
    ASSERT_EQ(Board::Top(10).size(), 2u);
    EXPECT_EQ(Board::Top(10)[0].name, "<size=900%>BIG</size>") << "kept as it is";
    // The name is cut to 14 characters, the ellipsis among them, and only then loses its opening
    // bracket, so 13 are left. 33 - 30 + 1 gives the 4.
    EXPECT_EQ(Board::MotivationLine(), "4 FLOORS TO PASS size=900%>BI…");
}

TEST(WeeklyTexts, NamesAreShortAndHarmless) {
    struct Case {
        std::string name, shown, inLabel;
    };
    // Length is counted in characters, not bytes: 14 umlauts of two bytes each still fit, while 15
    // become 13 and an ellipsis. Bytes that are no UTF-8 turn into replacement characters. A label
    // also loses opening brackets and invisible characters, and Player stands in where nothing is
    // left.
    const Case cases[] = {
        {"", "Player", "Player"},
        {" \t ", "Player", "Player"},
        {"  Ana  ", "Ana", "Ana"},
        {"fourteen chars", "fourteen chars", "fourteen chars"},
        {"fifteen letters", "fifteen lette…", "fifteen lette…"},
        {"ÄÖÜÄÖÜÄÖÜÄÖÜÄÖ", "ÄÖÜÄÖÜÄÖÜÄÖÜÄÖ", "ÄÖÜÄÖÜÄÖÜÄÖÜÄÖ"},
        {"ÄÖÜÄÖÜÄÖÜÄÖÜÄÖÜ", "ÄÖÜÄÖÜÄÖÜÄÖÜÄ…", "ÄÖÜÄÖÜÄÖÜÄÖÜÄ…"},
        {"</color>Bob", "</color>Bob", "/color>Bob"},
        {"a\nb\x7F", "a\nb\x7F", "ab"},
        {"<<<", "<<<", "Player"},
        {"\u202Eevil\u200B", "\u202Eevil\u200B", "evil"},
        {"\xFF\xFE", "\uFFFD\uFFFD", "Player"},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(WeeklyLeaderboard::ShortName(c.name), c.shown);
        EXPECT_EQ(WeeklyLeaderboard::LabelName(c.name), c.inLabel);
    }
}

TEST(WeeklyTexts, RanksAndTimes) {
    EXPECT_EQ(WeeklyLeaderboard::FormatRank(7), "#7");
    EXPECT_EQ(WeeklyLeaderboard::FormatRank(123), "#123");
    EXPECT_EQ(WeeklyLeaderboard::FormatRank(1234567), "#1,234,567");
    // From an hour up, the smaller rest is dropped: 4 minutes beside days, 59 seconds beside
    // hours. Below an hour minutes round up, so 59 minutes and a second give 60, and even zero
    // gives 1.
    const std::pair<milliseconds, const char*> cases[] = {
        {days(2) + 3h + 4min, "Resets in 2d 03h"},
        {days(1), "Resets in 1d 00h"},
        {23h + 59min + 59s, "Resets in 23h 59m"},
        {1h + 5min, "Resets in 1h 05m"},
        {59min + 1s, "Resets in 60m"},
        {30s, "Resets in 1m"},
        {0s, "Resets in 1m"},
    };
    for (const auto& [left, text] : cases) EXPECT_EQ(WeeklyLeaderboard::FormatTimeLeft(left), text);
    EXPECT_EQ(WeeklyLeaderboard::MilestoneText(), "30 / 60 / 120 / 240 / 420");
}

}  // namespace
