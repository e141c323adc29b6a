// The race of the week: whoever clears a level for the first time this week gains its three floors. The score is kept
// on the device and needs nobody; who is signed in also sees how far others have climbed.
//
// Three sources: the score, the client that signs in and loads the board (_client), and what the board means for the
// player: places, rewards and sentences (_rank).
#pragma once

#include <exception>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "game/online/leaderboard/leaderboard_snapshot.h"
#include "game/save/game_clock.h"

namespace game {

struct LeaderboardLoadResult;

class WeeklyLeaderboard {
public:
    static constexpr int FloorsPerLevel = 3, LevelsPerChapter = 35, ChapterCount = 4;
    static constexpr int FloorsPerChapter = FloorsPerLevel * LevelsPerChapter;
    static constexpr int MaxWeeklyFloors = FloorsPerChapter * ChapterCount;
    static constexpr int MilestoneFloors[] = {30, 60, 120, 240, 420};
    static constexpr int MilestoneHammers[] = {2, 3, 5, 10, 15};
    static constexpr const char* ServiceName = "Google Play Games";  // where players sign in, as sentences call it

    // ---- the week and its score

    static int WeekOf(UtcTime time);  // weeks begin on Sundays at 7:00 UTC
    static int CurrentWeek() { return WeekOf(GameClock::UtcNow()); }
    static UtcTime NextResetUtc();
    static std::chrono::milliseconds TimeLeft();
    static int WeekBest();  // this week's score
    static int MaxFloors() { return MaxWeeklyFloors; }
    static int MilestoneMask();   // a bit for each milestone paid this week
    static int RankRewardTier();  // paid this week: 0 none, 1 for the top 25 %, 2 for the top 10 %

    static int ScoreFor(int chap, int floorLabel);  // a floor, counted over all chapters
    static bool CanSubmitThisRun();

    enum class LineKind { None, Percent, Passed, Rank, Generic };
    struct RecordLine {  // what a record says of the player's place
        LineKind kind = LineKind::None;
        int percent = 0;  // he is among the best so many; 0 unless that is the line
        int rank = 0;
        std::optional<LeaderboardEntry> passed;  // the best of those whom he has just overtaken
        bool rankExact = false;                  // else an estimate
    };
    // True when the level, from 1 on, counted for the first time this week. The scores are those before and after.
    static bool ReportLevelCleared(int chap, int levelOneBased, int& prevBest, int& newBest, RecordLine& line);
    static RecordLine BuildRecordLine(int prevBest, int newFloor);  // before the new score is stored
    static int AwardMilestones(int score);  // pays those that are new this week: how many hammers
    static void MigrateScoreModel();        // at the start: what was counted by other rules is no score
    static void OnNewRun() { Refresh(/*force*/ false); }

    // ---- the board of all players

    enum class State { Unavailable, NotSignedIn, Loading, Ready, Failed };

    static void Boot() { Init(); }  // after the first scene
    static void Init();
    static State CurrentState();
    static Event<>& Changed();  // after every change of what stands here; listeners only take note of it

    static bool IsAvailable();
    static bool IsSignedIn() { return SafeIsSignedIn(); }
    static bool IsSigningIn();
    static bool LastSignInFailed();
    static void SetLastSignInFailed(bool value);
    static bool IsLocallySignedOut();
    static std::string PlayerId();  // these are empty when he is not signed in
    static std::string PlayerName();
    static std::string AvatarUrl();  // from outside: nothing says that it is an address
    static void PrepareSignIn();     // before a button offers it
    static void SignIn();
    static void SignOutLocal();  // the account stays signed in on the device, this game no longer asks for it

    static void Refresh(bool force);  // once a minute at most, unless forced
    static bool IsLoading();
    static const LeaderboardSnapshot* CurrentSnapshot();  // this week's or none: ask anew each time
    static UtcTime LastFetchUtc();                        // by the device's clock; the year 1 without a board
    static std::vector<LeaderboardEntry> Top(int count);

    // ---- what the board means for the player

    static int64_t Total();   // players on the board, himself included; -1: not known
    static int MyRank();      // 0: not known
    static int Percentile();  // he is among the best so many percent; 0: not known, or too few players to say so
    static int EstimateRank(int floor);
    static int EstimateRank(int floor, bool& exact);  // of whoever has this score
    // False when nobody is known to be next. True without a target: he leads.
    static bool TryGetNextTarget(std::optional<LeaderboardEntry>& target, int& floorsNeeded, int& myRank);
    static void AwardRankReward();

    // ---- sentences, fit for a label with markup; an empty one is not to be shown

    static std::string FormatRank(int rank);                                     // "#1,234"
    static std::string ShortName(const std::string& name, size_t longest = 14);  // as it was typed
    static std::string Harmless(const std::string& typed);  // without what a label would obey or cannot write
    static std::string LabelName(const std::string& name);  // short and harmless
    static std::string FormatTimeLeft(std::chrono::milliseconds left = TimeLeft());
    static std::string ProgressText();
    static std::string MilestoneText();
    static std::string RuleLine();
    static std::string MotivationLine();
    static std::string NextRewardLine();
    static std::vector<std::string> HelpLines();
    static std::string ReviveLineText();

    static void ReportBackendError(const char* where, const std::exception& error);  // the first one only

private:
    static constexpr int LevelWordCount = 5;  // of 32 levels each
    static constexpr int ScoreModel = 2;
    static constexpr int TopCount = 10, AroundCount = 25;  // rows to load
    static constexpr int MinPlayersForPercent = 50, MaxPercentShown = 50, TopRankForNames = 100;
    static constexpr int RankRewardPercent = 25, RankRewardHammers = 2;
    static constexpr int RankRewardTopPercent = 10, RankRewardTopHammers = 5;

    static void EnsureWeekScaffold();
    static void BeginWeek(int week);
    static std::string LevelWordKey(int word);
    static int GetLevelWord(int word);
    static bool LevelAlreadyCounted(int bit);  // levels are numbered through all chapters, from 0 on
    static void PayHammers(int hammers);

    static bool SafeIsSignedIn();
    static void SafeSubmit(int floor);
    static void StartSilentSignIn();
    static void EndSignIn(bool isSignedIn);
    static void TakeBoard(int week, const LeaderboardLoadResult& result);

    using Entries = std::vector<LeaderboardEntry>;
    static const LeaderboardEntry* FindMe(const LeaderboardSnapshot& board);
    static Entries Others();
    static void AddOthers(const Entries& src, const std::string& me, Entries& dst);
};

}  // namespace game
