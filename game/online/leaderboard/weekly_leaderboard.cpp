#include "game/online/leaderboard/weekly_leaderboard.h"

#include <algorithm>

#include "game/coop/p2p_mode.h"
#include "game/online/ads_toast.h"
#include "game/online/firebase_init.h"
#include "game/save/data_manager.h"
#include "game/save/saved_keys.h"

namespace game {

using namespace std::chrono;

static constexpr UtcTime WeekEpoch = sys_days(1970y / January / 4) + hours(7);

int WeeklyLeaderboard::WeekOf(UtcTime time) {
    return static_cast<int>(floor<weeks>(time - WeekEpoch).count());
}

UtcTime WeeklyLeaderboard::NextResetUtc() {
    return WeekEpoch + weeks(CurrentWeek() + 1);
}

milliseconds WeeklyLeaderboard::TimeLeft() {
    return std::max(milliseconds(0), NextResetUtc() - GameClock::UtcNow());
}

// What was stored in another week counts for nothing, though nobody has cleared it yet.
static int OfThisWeek(const char* key) {
    const bool isCurrent = GamePrefs::GetInt(SavedKeys::boardWeek, -1) == WeeklyLeaderboard::CurrentWeek();
    return isCurrent ? GamePrefs::GetInt(key) : 0;
}

int WeeklyLeaderboard::WeekBest() {
    return OfThisWeek(SavedKeys::boardWeekBest);
}
int WeeklyLeaderboard::MilestoneMask() {
    return OfThisWeek(SavedKeys::boardWeekMilestone);
}
int WeeklyLeaderboard::RankRewardTier() {
    return OfThisWeek(SavedKeys::boardWeekRankReward);
}

std::string WeeklyLeaderboard::LevelWordKey(int word) {
    return SavedKeys::boardWeekMask + std::to_string(word);
}

void WeeklyLeaderboard::EnsureWeekScaffold() {
    if (GamePrefs::GetInt(SavedKeys::boardWeek, -1) != CurrentWeek()) BeginWeek(CurrentWeek());
}

void WeeklyLeaderboard::BeginWeek(int week) {
    GamePrefs::SetInt(SavedKeys::boardWeek, week);
    for (const char* const key :
         {SavedKeys::boardWeekBest, SavedKeys::boardWeekMilestone, SavedKeys::boardWeekRankReward})
        GamePrefs::SetInt(key, 0);
    for (int word = 0; word < LevelWordCount; ++word) GamePrefs::SetInt(LevelWordKey(word), 0);
    GamePrefs::Save();
}

void WeeklyLeaderboard::MigrateScoreModel() {
    if (GamePrefs::GetInt(SavedKeys::boardScoreModel) == ScoreModel) return;
    GamePrefs::SetInt(SavedKeys::boardScoreModel, ScoreModel);
    BeginWeek(-1);
}

bool WeeklyLeaderboard::ReportLevelCleared(int chap, int levelOneBased, int& prevBest, int& newBest, RecordLine& line) {
    prevBest = newBest = WeekBest();
    line = {};
    if (levelOneBased < 1 || levelOneBased > LevelsPerChapter || P2PMode::Active) return false;
    EnsureWeekScaffold();
    prevBest = newBest = WeekBest();

    const int level = std::clamp(chap, 0, ChapterCount - 1) * LevelsPerChapter + levelOneBased - 1;
    const std::string key = LevelWordKey(level / 32);
    const uint32_t word = static_cast<uint32_t>(GamePrefs::GetInt(key)), bit = 1u << level % 32;
    if (word & bit) return false;
    GamePrefs::SetInt(key, static_cast<int>(word | bit));
    newBest = std::min(prevBest + FloorsPerLevel, MaxWeeklyFloors);
    line.kind = LineKind::Generic;
    GamePrefs::SetInt(SavedKeys::boardWeekBest, newBest);
    GamePrefs::Save();
    AwardMilestones(newBest);
    return true;
}

int WeeklyLeaderboard::AwardMilestones(int score) {
    int paid = MilestoneMask(), sum = 0, count = 0, floors = 0;
    for (size_t i = 0; i < std::size(MilestoneFloors); ++i) {
        if (paid & 1 << i || score < MilestoneFloors[i]) continue;
        floors = MilestoneFloors[i];
        paid |= 1 << i;
        sum += MilestoneHammers[i];
        ++count;
    }
    if (count == 0) return 0;
    GamePrefs::SetInt(SavedKeys::boardWeekMilestone, paid);
    if (DataManager* const profile = DataManager::Find())
        profile->SetNumHammer(DataManager::Sum(profile->NumHammer(), sum));
    GamePrefs::Save();
    const std::string title =
        count > 1 ? "WEEKLY MILESTONES" : "WEEKLY MILESTONE " + std::to_string(floors) + " FLOORS";
    AdsToast::Show(title + "  +" + std::to_string(sum) + " HAMMERS");
    FirebaseInit::PostEventCustom("weekly_milestone_" + std::to_string(floors));
    return sum;
}

bool WeeklyLeaderboard::CanSubmitThisRun() {
    return !P2PMode::Active;
}

int WeeklyLeaderboard::ScoreFor(int chap, int floorLabel) {
    return floorLabel + FloorsPerChapter * std::max(chap, 0);
}

}  // namespace game
