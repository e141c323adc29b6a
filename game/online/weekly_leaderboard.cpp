/*
 * Keeps the score of the running week in the game prefs: floors for levels cleared for the first
 * time in it. The stored week number decides whether the other values count: under an old number
 * WeekBest gives 0, and ReportLevelCleared resets them before it writes. One bit per level keeps a
 * level from paying twice.
 */
#include "game/online/weekly_leaderboard.h"

#include <algorithm>

#include "game/coop/p2p_mode.h"
#include "game/save/game_prefs.h"
#include "game/save/saved_keys.h"

namespace game {

using namespace std::chrono;

int WeeklyLeaderboard::WeekOf(UtcTime time) {
    // floor rounds down where a cast would round towards zero, so a time just before the epoch
    // falls into week -1, not week 0.
    constexpr UtcTime epoch = sys_days(1970y / January / 4) + hours(7);
    return static_cast<int>(floor<weeks>(time - epoch).count());
}

int WeeklyLeaderboard::WeekBest() {
    return GamePrefs::GetInt(SavedKeys::boardWeek, -1) == CurrentWeek() ? GamePrefs::GetInt(SavedKeys::boardWeekBest)
                                                                        : 0;
}

std::string WeeklyLeaderboard::LevelWordKey(int word) {
    return SavedKeys::boardWeekMask + std::to_string(word);
}

void WeeklyLeaderboard::EnsureWeekScaffold() {
    if (GamePrefs::GetInt(SavedKeys::boardWeek, -1) == CurrentWeek()) return;
    GamePrefs::SetInt(SavedKeys::boardWeek, CurrentWeek());
    for (const char* const key :
         {SavedKeys::boardWeekBest, SavedKeys::boardWeekMilestone, SavedKeys::boardWeekRankReward})
        GamePrefs::SetInt(key, 0);
    for (int word = 0; word < LevelWordCount; ++word) GamePrefs::SetInt(LevelWordKey(word), 0);
    GamePrefs::Save();
}

bool WeeklyLeaderboard::ReportLevelCleared(int chap, int levelOneBased, int& prevBest, int& newBest, RecordLine& line) {
    // Set before any return, so that the caller gets valid scores also when nothing counts.
    prevBest = newBest = WeekBest();
    line = {};
    if (levelOneBased < 1 || levelOneBased > LevelsPerChapter || P2PMode::Active) return false;
    EnsureWeekScaffold();
    prevBest = newBest = WeekBest();

    // Chapter 1, level 5 gives 1 * 35 + 5 - 1 = 39, which is bit 7 of word 1.
    const int level = std::clamp(chap, 0, ChapterCount - 1) * LevelsPerChapter + levelOneBased - 1;
    const std::string key = LevelWordKey(level / 32);
    const uint32_t word = static_cast<uint32_t>(GamePrefs::GetInt(key)), bit = 1u << level % 32;
    if (word & bit) return false;
    GamePrefs::SetInt(key, static_cast<int>(word | bit));
    newBest = std::min(prevBest + FloorsPerLevel, MaxWeeklyFloors);
    line.kind = LineKind::Generic;
    GamePrefs::SetInt(SavedKeys::boardWeekBest, newBest);
    GamePrefs::Save();
    return true;
}

int WeeklyLeaderboard::ScoreFor(int chap, int floorLabel) {
    // Floor 12 of chapter 2 gives 12 + 105 * 2 = 222.
    return floorLabel + FloorsPerChapter * std::max(chap, 0);
}

}  // namespace game
