// The race of the week: whoever clears a level for the first time this week gains its three floors. The score is kept
// on the device; the board that compares it with others' is yet to come.
#pragma once

#include <string>

#include "game/save/game_clock.h"

namespace game {

class WeeklyLeaderboard {
public:
    static constexpr int FloorsPerLevel = 3, LevelsPerChapter = 35, ChapterCount = 4;
    static constexpr int FloorsPerChapter = FloorsPerLevel * LevelsPerChapter;
    static constexpr int MaxWeeklyFloors = FloorsPerChapter * ChapterCount;

    enum class LineKind { None, Percent, Passed, Rank, Generic };
    struct RecordLine {  // what a record says of the player's place; without a board only that there is one
        LineKind kind = LineKind::None;
    };

    static int WeekOf(UtcTime time);  // weeks begin on Sundays at 7:00 UTC
    static int CurrentWeek() { return WeekOf(GameClock::UtcNow()); }
    static int WeekBest();  // this week's score

    static void OnNewRun() { Refresh(/*force*/ false); }
    static void Refresh(bool /*force*/) {}  // there is nothing to load
    // True when the level, from 1 on, counted for the first time this week. The scores are those before and after.
    static bool ReportLevelCleared(int chap, int levelOneBased, int& prevBest, int& newBest, RecordLine& line);
    static int ScoreFor(int chap, int floorLabel);  // a floor, counted over all chapters
    static int AwardMilestones(int score);          // pays those that are new this week: how many hammers
    static void MigrateScoreModel();                // at the start: what was counted by other rules is no score

private:
    static constexpr int LevelWordCount = 5;  // of 32 levels each
    static constexpr int ScoreModel = 2;
    struct Milestone {
        int floors, hammers;
    };
    static constexpr Milestone Milestones[] = {{30, 2}, {60, 3}, {120, 5}, {240, 10}, {420, 15}};

    static void EnsureWeekScaffold();
    static void BeginWeek(int week);
    static std::string LevelWordKey(int word);
};

}  // namespace game
