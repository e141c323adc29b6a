/*
 * Keeps the daily goal, its progress, its claimed stars and the streak as numbers in GamePrefs.
 * Reports from the run check today's goal and go through AddProgress or RaiseProgress to
 * SetProgress, which notices new stars; ClaimNext pays them one by one, lowest first. Getters call
 * EnsureToday first, and on a new date it reads what the old day left, writes the new day and then
 * pays the old one. That order matters, because both days use the same keys.
 */
#include "game/meta/challenge/daily_challenge.h"

#include <limits>

#include "engine/core/log.h"
#include "game/coop/p2p_mode.h"
#include "game/online/ads_toast.h"
#include "game/online/firebase_init.h"
#include "game/save/data_manager.h"

namespace game {

using namespace std::chrono;

// A theme's position is what PickTheme works out from the date and what KeyTheme saves, so moving
// a row changes which day gets it. Each goalText needs its {0}: GoalText replaces it without
// checking, and replace() throws if it isn't found.
const std::array<DailyChallenge::Theme, 14> DailyChallenge::Themes = {{
    {"MANIC MONDAY", "Knock out {0} coworkers", "\"It's Monday. Nobody will notice.\"", Goal::KnockOut, 0, 20, 55, 130},
    {"CLUMSY INTERN", "Smash {0} office things", "\"Oops. Totally an accident.\"", Goal::SmashProps, 3, 15, 45, 100},
    {"STAIRWAY TO PROMOTION", "Climb {0} floors", "\"The top floor has free snacks.\"", Goal::ClimbFloors, 2, 10, 25,
     50},
    {"COMBO BREAKER", "Land a {0}-hit combo", "\"Show HR your moves.\"", Goal::Combo, 4, 12, 25, 40},
    {"ONE-MAN LAYOFF", "Knock out {0} in ONE run", "\"Budget cuts. Lots of them.\"", Goal::KnockOutOneRun, 0, 20, 40,
     70},
    {"PAYDAY HEIST", "Grab {0} money in runs", "\"Accounting won't find out.\"", Goal::EarnCoins, 5, 100, 250, 450},
    {"HOSTILE TAKEOVER", "Defeat {0} bosses", "\"Their chair is yours now.\"", Goal::DefeatBoss, 1, 1, 2, 4},
    {"OVERTIME RAGE", "Knock out {0} coworkers", "\"Unpaid overtime? Not today.\"", Goal::KnockOut, 0, 25, 70, 150},
    {"WRECKING BALL", "Smash {0} office things", "\"Facilities will send the bill.\"", Goal::SmashProps, 3, 20, 60,
     130},
    {"KUNG-FU FRIDAY", "Land a {0}-hit combo", "\"Casual Friday. Casual violence.\"", Goal::Combo, 4, 15, 30, 50},
    {"SKY-HIGH AMBITION", "Climb {0} floors", "\"Aim for the corner office.\"", Goal::ClimbFloors, 2, 15, 30, 60},
    {"NO COFFEE BREAK", "Knock out {0} in ONE run", "\"Breaks are for the weak.\"", Goal::KnockOutOneRun, 0, 25, 50,
     90},
    {"BONUS SEASON", "Grab {0} money in runs", "\"Pay yourself first.\"", Goal::EarnCoins, 5, 150, 350, 600},
    {"FIRE THE BOSS", "Defeat {0} bosses", "\"You're the boss now.\"", Goal::DefeatBoss, 1, 1, 3, 5},
}};

// Each star has a key of its own: the name followed by 0, 1 or 2.
static std::string TargetKey(const char* key, int tier) {
    return key + std::to_string(tier);
}

Event<>& DailyChallenge::Changed() {
    static Event<> changed;
    return changed;
}

// Progress made in co-op or on sandboxed prefs doesn't count, and a day that turns over meanwhile
// leaves nothing to be paid.
bool DailyChallenge::Tracking() {
    return !P2PMode::Active && !GamePrefs::IsSandboxed();
}

// ---- today's

const DailyChallenge::Theme& DailyChallenge::Today() {
    EnsureToday();
    // A saved index outside the table lands on the nearest theme instead of reading past the
    // array.
    return Themes[static_cast<size_t>(Clamp(GamePrefs::GetInt(KeyTheme), 0, static_cast<int>(Themes.size()) - 1))];
}

int DailyChallenge::Progress() {
    EnsureToday();
    return GamePrefs::GetInt(KeyProgress);
}

int DailyChallenge::Claimed() {
    EnsureToday();
    return GamePrefs::GetInt(KeyClaimed);
}

int DailyChallenge::Target(int tier) {
    EnsureToday();
    // Never below 1, since a target of 0 would be reached without doing anything.
    return std::max(1, GamePrefs::GetInt(TargetKey(KeyTarget, tier), 1));
}

// A progress of 60 against targets of 20, 55 and 130 gives 2.
int DailyChallenge::Reached() {
    const int progress = Progress();
    int reached = 0;
    for (int tier = 0; tier < TierCount; ++tier)
        if (progress >= Target(tier)) ++reached;
    return reached;
}

std::string DailyChallenge::GoalText() {
    std::string text = Today().goalText;
    return text.replace(text.find("{0}"), 3, std::to_string(GoalTarget()));
}

milliseconds DailyChallenge::TimeLeft() {
    return GameClock::Today() + days(1) - GameClock::Now();
}

std::string DailyChallenge::FormatTimeLeft() {
    // Splits the time into parts and drops the milliseconds: 3,661,900 ms reads "01:01:01".
    const hh_mm_ss left(TimeLeft());
    char text[32];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", static_cast<int>(left.hours().count()),
                  static_cast<int>(left.minutes().count()), static_cast<int>(left.seconds().count()));
    return text;
}

// ---- a new day

int DailyChallenge::DayKey(local_days date) {
    // Puts the date into one readable number: 7 March 2026 becomes 20260307. Keys are good for
    // comparing but not for counting, as the one before 20260301 isn't 20260300; YesterdayKey
    // therefore steps back in days first.
    const year_month_day day(date);
    return static_cast<int>(day.year()) * 10000 + static_cast<int>(static_cast<unsigned>(day.month())) * 100 +
           static_cast<int>(static_cast<unsigned>(day.day()));
}

void DailyChallenge::EnsureToday() {
    // The getters used while a day begins come back here; _ensuring makes them return at once
    // instead of beginning it again.
    if (_ensuring || GamePrefs::GetInt(KeyDay) == TodayKey()) return;
    {
        // Cleared by the destructor, so an exception on the way can't leave the flag set and block
        // later days.
        const struct Ensuring {
            Ensuring() { _ensuring = true; }
            ~Ensuring() { _ensuring = false; }
        } ensuring;
        // Has to be read before BeginToday overwrites progress, claims and targets.
        const Finished finished = FinishedDay();
        BeginToday();
        Settle(finished);
        GamePrefs::Save();
    }
    // Raised after the guard has gone, when the new day is complete and saved, so listeners read
    // its final values.
    RaiseChanged();
}

DailyChallenge::Finished DailyChallenge::FinishedDay() {
    Finished day;
    // The empty result has claimed at TierCount, so Settle's loop doesn't run. That is the case on
    // the very first day too.
    if (!GamePrefs::HasKey(KeyDay) || !Tracking()) return day;
    day.progress = GamePrefs::GetInt(KeyProgress);
    day.claimed = GamePrefs::GetInt(KeyClaimed);
    // A target that was never saved reads as the largest int, so that its star doesn't count as
    // reached.
    for (int tier = 0; tier < TierCount; ++tier)
        day.targets[static_cast<size_t>(tier)] =
            GamePrefs::GetInt(TargetKey(KeyTarget, tier), std::numeric_limits<int>::max());
    return day;
}

void DailyChallenge::BeginToday() {
    const int index = PickTheme(GameClock::Today());
    const Theme& theme = Themes[static_cast<size_t>(index)];
    const float scale = DifficultyScale();
    GamePrefs::SetInt(KeyDay, TodayKey());
    GamePrefs::SetInt(KeyTheme, index);
    // The targets are scaled once and saved, so a hero who climbs higher during the day doesn't
    // move them.
    for (int tier = 0; tier < TierCount; ++tier)
        GamePrefs::SetInt(TargetKey(KeyTarget, tier),
                          Scaled(theme.tiers[static_cast<size_t>(tier)], scale, theme.goal));
    GamePrefs::SetInt(KeyProgress, 0);
    GamePrefs::SetInt(KeyClaimed, 0);
    GamePrefs::SetInt(KeyRunKills, 0);
}

// Stars that nobody claimed in time are paid all the same. By now the new day has begun, so that whatever fails here
// pays nothing twice; and one star that fails takes no other with it.
void DailyChallenge::Settle(const Finished& day) {
    // Starts at the first unclaimed star and stops at the first one missed: progress 60, one star
    // claimed and targets 20, 55, 130 pay star 1 (counted from 0) and nothing more.
    for (int tier = std::max(0, day.claimed);
         tier < TierCount && day.progress >= day.targets[static_cast<size_t>(tier)]; ++tier) {
        try {
            Grant(tier);
        } catch (const std::exception& error) {
            Log::Error("A star of the last daily challenge was not paid: " + std::string(error.what()));
        }
    }
}

// Everybody has the same theme on the same day, but none that asks for bosses before he has beaten one.
int DailyChallenge::PickTheme(local_days date) {
    constexpr int count = static_cast<int>(std::tuple_size_v<decltype(Themes)>);
    constexpr local_days first = local_days(2026y / January / 1);
    // The remainder of a negative number is negative in C++, so a date before the first needs the
    // second step: one day earlier gives -1, then 13.
    const int start = static_cast<int>(((date - first).count() % count + count) % count);
    const DataManager* const profile = DataManager::Find();
    const bool hasBeatenBoss = profile && (profile->BossKillMax() > 0 || profile->BossKilled() > 0 ||
                                           profile->MissionValue(Mission::BossesBeaten) > 0);
    // Walks on from the day's theme to the next that doesn't ask for bosses: 7 January 2026 starts
    // at 6, a boss theme, and gives 7 to a player who has beaten none.
    for (int i = 0; i < count; ++i) {
        const int index = (start + i) % count;
        if (hasBeatenBoss || Themes[static_cast<size_t>(index)].goal != Goal::DefeatBoss) return index;
    }
    return start;
}

// 1 up to the 15th floor, 2 from the 75th on.
float DailyChallenge::DifficultyScale() {
    if (!DataManager::Find()) return 1;
    // Grows evenly in between: floor 45 gives 1.5.
    return 1 + Clamp01(static_cast<float>(DataManager::Instance()->HighLestFloorHero() - 15) / 60);
}

// To fives, from a hundred on to tens: nobody wants to knock out 83.
int DailyChallenge::Scaled(int baseValue, float scale, Goal goal) {
    // Combos and bosses keep their targets at every difficulty.
    if (goal == Goal::Combo || goal == Goal::DefeatBoss || scale <= 1) return baseValue;
    const int value = RoundToInt(static_cast<float>(baseValue) * scale);
    const int step = value < 100 ? 5 : 10;
    // 20 at a scale of 1.3 is 26 and becomes 25. Rounding may not go below the base: 12 at 1.02
    // would round to 10 and stays 12.
    return std::max(baseValue, RoundToInt(static_cast<float>(value) / static_cast<float>(step)) * step);
}

// ---- progress

void DailyChallenge::SetProgress(int value) {
    // Stars are counted before and after the write, so each is announced only when it is crossed.
    // A jump over two at once shows and posts just the higher one. The first star of the day is
    // what extends the streak.
    const int before = Reached();
    GamePrefs::SetInt(KeyProgress, value);
    const int after = Reached();
    if (after > before) {
        if (before == 0) BumpStreak();
        AdsToast::Show("DAILY CHALLENGE: STAR " + std::to_string(after) + "/" + std::to_string(TierCount) + " EARNED!");
        if (FirebaseInit::Find()) FirebaseInit::PostEventCustom("daily_challenge_star_" + std::to_string(after));
        GamePrefs::Save();
    }
    RaiseChanged();
}

void DailyChallenge::AddProgress(int amount) {
    SetProgress(DataManager::Sum(Progress(), amount));
}

// For goals that ask for a best value: a run of 12 after one of 18 leaves 18.
void DailyChallenge::RaiseProgress(int value) {
    if (value > Progress()) SetProgress(value);
}

void DailyChallenge::ResetRun() {
    if (Tracking()) GamePrefs::SetInt(KeyRunKills, 0);
}

void DailyChallenge::ReportKill() {
    if (!Tracking()) return;
    const Goal goal = Today().goal;  // first: a new day begins with no kills
    const int runKills = GamePrefs::GetInt(KeyRunKills) + 1;
    GamePrefs::SetInt(KeyRunKills, runKills);
    if (goal == Goal::KnockOutOneRun)
        RaiseProgress(runKills);
    else if (goal == Goal::KnockOut)
        AddProgress(1);
}

void DailyChallenge::ReportBossKill() {
    if (Tracking() && Today().goal == Goal::DefeatBoss) AddProgress(1);
}
void DailyChallenge::ReportFloorsClimbed(int floors) {
    if (Tracking() && floors > 0 && Today().goal == Goal::ClimbFloors) AddProgress(floors);
}
void DailyChallenge::ReportPropSmashed() {
    if (Tracking() && Today().goal == Goal::SmashProps) AddProgress(1);
}
void DailyChallenge::ReportCombo(int combo) {
    if (Tracking() && Today().goal == Goal::Combo) RaiseProgress(combo);
}
void DailyChallenge::ReportCoinsEarned(int coins) {
    if (Tracking() && coins > 0 && Today().goal == Goal::EarnCoins) AddProgress(coins);
}

// ---- days in a row

void DailyChallenge::BumpStreak() {
    const int last = GamePrefs::GetInt(KeyStreakDay);
    if (last == TodayKey()) return;
    // A star yesterday makes a streak of 2 into 3; after a longer gap it starts again at 1.
    GamePrefs::SetInt(KeyStreak, last == YesterdayKey() ? GamePrefs::GetInt(KeyStreak) + 1 : 1);
    GamePrefs::SetInt(KeyStreakDay, TodayKey());
}

int DailyChallenge::StreakRaw() {
    const int last = GamePrefs::GetInt(KeyStreakDay);
    // Yesterday still counts, so the streak doesn't drop at midnight but lasts until a whole day
    // has gone by without a star.
    return last == TodayKey() || last == YesterdayKey() ? GamePrefs::GetInt(KeyStreak) : 0;
}

int DailyChallenge::Streak() {
    EnsureToday();
    return StreakRaw();
}

// ---- pay

int DailyChallenge::RewardValue(int tier) {
    // Only the last star gets the bonus: from a streak of 3 days on it pays 4 hammers instead of
    // 3.
    const bool isBonus = tier >= TierCount - 1 && StreakRaw() >= StreakBonusDays;
    return RewardValues[static_cast<size_t>(Clamp(tier, 0, TierCount - 1))] + (isBonus ? 1 : 0);
}

void DailyChallenge::Grant(int tier) {
    DataManager* const profile = DataManager::Find();
    if (!profile) return;
    if (RewardTypes[static_cast<size_t>(Clamp(tier, 0, TierCount - 1))] == TypeReward::Hammer)
        profile->SetNumHammer(DataManager::Sum(profile->NumHammer(), RewardValue(tier)));
    else
        profile->SetCoin(DataManager::Sum(profile->Coin(), RewardValue(tier)));
}

// Not during a co-op run: its coins are real, but that the star was claimed would be forgotten.
int DailyChallenge::ClaimNext() {
    // The profile is checked here because Grant returns silently without one, and the star would
    // be marked as claimed unpaid. CanClaim also lets a new day begin before Claimed is read
    // below.
    if (GamePrefs::IsSandboxed() || !DataManager::Find() || !CanClaim()) return -1;
    // The number of claimed stars is also the index of the next: with 1 claimed, star 1 is paid
    // and 2 is saved.
    const int tier = Claimed();
    Grant(tier);
    GamePrefs::SetInt(KeyClaimed, tier + 1);
    GamePrefs::Save();
    if (FirebaseInit::Find()) FirebaseInit::PostEventCustom("daily_challenge_claim_" + std::to_string(tier + 1));
    RaiseChanged();
    return tier;
}

}  // namespace game
