/*
 * Keeps the score of the week in GamePrefs: a week number, the score, the rewards paid, and one
 * bit for each level that has counted. Nothing is cleared at the moment the week turns; WeekBest
 * and the readers of rewards take values of another week as zero, and the next cleared level
 * starts the new one. ReportLevelCleared is the way in: it opens the week, tests and sets the
 * level's bit, raises the score, sends it if signed in, pays milestones, saves and then tells the
 * listeners.
 */
#include "game/online/leaderboard/weekly_leaderboard.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/services/games_service.h"
#include "game/coop/p2p_mode.h"
#include "game/online/ads_toast.h"
#include "game/online/firebase_init.h"
#include "game/save/data_manager.h"
#include "game/save/saved_keys.h"

namespace game {

using namespace std::chrono;

static constexpr UtcTime WeekEpoch = GamesService::FirstWeek;

int WeeklyLeaderboard::WeekOf(UtcTime time) {
    // Rounds down and not towards zero: a moment before the epoch belongs to week -1, six days
    // after it to week 0, eight days after it to week 1.
    return static_cast<int>(floor<weeks>(time - WeekEpoch).count());
}

UtcTime WeeklyLeaderboard::NextResetUtc() {
    return WeekEpoch + weeks(CurrentWeek() + 1);
}

milliseconds WeeklyLeaderboard::TimeLeft() {
    // The two clock readings can fall on either side of the reset, and the difference must not go
    // below zero.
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

int WeeklyLeaderboard::GetLevelWord(int word) {
    return GamePrefs::GetInt(LevelWordKey(word));
}
bool WeeklyLeaderboard::LevelAlreadyCounted(int bit) {
    // Level bit 40 is bit 8 of word 1. The shift is done unsigned because a set bit 31 makes the
    // stored int negative.
    return static_cast<uint32_t>(GetLevelWord(bit / 32)) >> bit % 32 & 1;
}

void WeeklyLeaderboard::EnsureWeekScaffold() {
    // Any difference starts afresh, so a clock set back to an earlier week also clears the score.
    if (GamePrefs::GetInt(SavedKeys::boardWeek, -1) != CurrentWeek()) BeginWeek(CurrentWeek());
}

void WeeklyLeaderboard::BeginWeek(int week) {
    GamePrefs::SetInt(SavedKeys::boardWeek, week);
    for (const char* const key :
         {SavedKeys::boardWeekBest, SavedKeys::boardWeekMilestone, SavedKeys::boardWeekRankReward})
        GamePrefs::SetInt(key, 0);
    for (int word = 0; word < LevelWordCount; ++word) GamePrefs::SetInt(LevelWordKey(word), 0);
    GamePrefs::Save();
    if (week >= 0)
        Log::Debug("[WeeklyLeaderboard] tuan " + std::to_string(week) + " bat dau -> moi nguoi ve 0 diem");
    else
        Log::Debug("[WeeklyLeaderboard] doi luat diem -> model " + std::to_string(ScoreModel) +
                   " (1 tang moi = 1 diem, toi da " + std::to_string(MaxWeeklyFloors) + "): da xoa diem tuan cu.");
}

void WeeklyLeaderboard::MigrateScoreModel() {
    if (GamePrefs::GetInt(SavedKeys::boardScoreModel) == ScoreModel) return;
    GamePrefs::SetInt(SavedKeys::boardScoreModel, ScoreModel);
    // -1 stands for no week: it clears everything and makes the next cleared level begin the
    // current one. The call also saves the model set above.
    BeginWeek(-1);
}

bool WeeklyLeaderboard::CanSubmitThisRun() {
    return IsAvailable() && !P2PMode::Active;
}

int WeeklyLeaderboard::ScoreFor(int chap, int floorLabel) {
    // Chapter 2, floor 10: 10 + 2 * 105 = 220.
    return floorLabel + FloorsPerChapter * std::max(chap, 0);
}

bool WeeklyLeaderboard::ReportLevelCleared(int chap, int levelOneBased, int& prevBest, int& newBest, RecordLine& line) {
    const std::string what =
        "[WeeklyLeaderboard] level chap=" + std::to_string(chap) + " level=" + std::to_string(levelOneBased);
    const bool canSubmit = CanSubmitThisRun(), isSignedIn = IsSignedIn();
    prevBest = newBest = WeekBest();
    line = {};
    if (levelOneBased < 1 || levelOneBased > LevelsPerChapter || !canSubmit) {
        Log::Debug(what + " p2p=" + (P2PMode::Active ? "True" : "False") +
                   " canSubmit=" + (canSubmit ? "True" : "False") + " -> BO QUA");
        return false;
    }
    // GetLevelWord does not look at the week, so last week's bits must be gone before
    // LevelAlreadyCounted reads them.
    EnsureWeekScaffold();
    prevBest = newBest = WeekBest();

    // Chapter 2, level 5 gives 2 * 35 + 5 - 1 = 74, which is bit 10 of word 2. Chapters beyond the
    // last share its bits.
    const int bit = std::clamp(chap, 0, ChapterCount - 1) * LevelsPerChapter + levelOneBased - 1;
    const std::string most = std::to_string(MaxWeeklyFloors);
    if (LevelAlreadyCounted(bit)) {
        Log::Debug(what + " -> DA TINH TRONG TUAN (giu nguyen " + std::to_string(prevBest) + "/" + most + ")");
        return false;
    }
    const uint32_t word = static_cast<uint32_t>(GetLevelWord(bit / 32)) | 1u << bit % 32;
    GamePrefs::SetInt(LevelWordKey(bit / 32), static_cast<int>(word));
    newBest = std::min(prevBest + FloorsPerLevel, MaxWeeklyFloors);
    line = BuildRecordLine(prevBest, newBest);
    GamePrefs::SetInt(SavedKeys::boardWeekBest, newBest);
    if (isSignedIn) SafeSubmit(newBest);  // else the next refresh does
    const int hammers = AwardMilestones(newBest);
    GamePrefs::Save();  // once, with the hammers: whoever is cut off in between still gets both or neither
    Log::Debug(what + " -> +" + std::to_string(FloorsPerLevel) + " diem, tuan " + std::to_string(newBest) + "/" + most +
               (isSignedIn ? " + GUI diem" : " (chua dang nhap: se gui lai sau)") +
               (hammers > 0 ? " + THUONG " + std::to_string(hammers) + " bua" : ""));
    Changed().Raise();
    return true;
}

int WeeklyLeaderboard::AwardMilestones(int score) {
    int paid = MilestoneMask(), sum = 0, count = 0, floors = 0;
    for (size_t i = 0; i < std::size(MilestoneFloors); ++i) {
        // Score 60 with nothing paid: 30 and 60 are both due, the sum is 2 + 3 = 5, the mask
        // becomes 3, and floors keeps the higher one, 60.
        if (paid & 1 << i || score < MilestoneFloors[i]) continue;
        floors = MilestoneFloors[i];
        paid |= 1 << i;
        sum += MilestoneHammers[i];
        ++count;
    }
    // In a sandbox neither the mask nor the hammers change.
    if (count == 0 || GamePrefs::IsSandboxed()) return 0;
    GamePrefs::SetInt(SavedKeys::boardWeekMilestone, paid);
    PayHammers(sum);
    const std::string title =
        count > 1 ? "WEEKLY MILESTONES" : "WEEKLY MILESTONE " + std::to_string(floors) + " FLOORS";
    AdsToast::Show(title + "  +" + std::to_string(sum) + " HAMMERS");
    FirebaseInit::PostEventCustom("weekly_milestone_" + std::to_string(floors));
    return sum;
}

// What says that they are paid must be set before: it is saved together with them.
void WeeklyLeaderboard::PayHammers(int hammers) {
    if (DataManager* const profile = DataManager::Find())
        profile->SetNumHammer(DataManager::Sum(profile->NumHammer(), hammers));
    GamePrefs::Save();
}

}  // namespace game
