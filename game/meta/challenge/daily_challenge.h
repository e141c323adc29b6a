// One goal a day, the same for everybody, with three stars that pay coins and hammers. The run reports what happens in
// it; a star can be claimed once. Whoever earns one on each of several days is paid more.
//
// A new day begins when somebody first asks on it. All of the state is saved.
#pragma once

#include <array>
#include <string>

#include "engine/core/event.h"
#include "game/names.h"
#include "game/save/game_clock.h"
#include "game/save/meta_records.h"
#include "game/save/saved_keys.h"

namespace game {

class DailyChallenge {
public:
    static constexpr int TierCount = 3;        // stars a day
    static constexpr int StreakBonusDays = 3;  // so many days in a row add one to the last star's pay
    static constexpr std::array RewardTypes = {TypeReward::Coin, TypeReward::Coin, TypeReward::Hammer};
    static constexpr std::array RewardValues = {200, 400, 3};

    enum class Goal { KnockOut, KnockOutOneRun, ClimbFloors, SmashProps, Combo, EarnCoins, DefeatBoss };
    struct Theme {
        const char* title;
        const char* goalText;  // {0}: the last star's target
        const char* quote;
        Goal goal;
        std::array<int, TierCount> tiers;
        int iconMission;  // whose icon stands for it

        constexpr Theme(const char* title, const char* goalText, const char* quote, Goal goal, int icon, int t1, int t2,
                        int t3)
            : title(title), goalText(goalText), quote(quote), goal(goal), tiers{t1, t2, t3}, iconMission(icon) {}
    };
    static const std::array<Theme, 14> Themes;

    // ---- today's
    static const Theme& Today();
    static int Progress();
    static int Target(int tier);
    static int GoalTarget() { return Target(TierCount - 1); }
    static int Reached();  // stars
    static int Claimed();
    static bool CanClaim() { return Claimed() < Reached(); }
    static int Streak();  // days
    static std::string GoalText();
    static std::chrono::milliseconds TimeLeft();
    static std::string FormatTimeLeft();  // "07:05:09"
    static int RewardValue(int tier);

    static void EnsureToday();
    static int ClaimNext();  // the star that was paid, from 0 on; -1: there is none to pay
    static Event<>& Changed();

    // ---- told by the run; a co-op run doesn't count
    static void ResetRun();
    static void ReportKill();  // bosses too
    static void ReportBossKill();
    static void ReportFloorsClimbed(int floors);
    static void ReportPropSmashed();
    static void ReportCombo(int combo);
    static void ReportCoinsEarned(int coins);

    // ---- the rules of a new day
    static int PickTheme(std::chrono::local_days date);
    static float DifficultyScale();
    static int Scaled(int baseValue, float scale, Goal goal);

private:
    static constexpr const char *KeyDay = SavedKeys::challengeDay, *KeyTheme = SavedKeys::challengeTheme,
                                *KeyTarget = SavedKeys::challengeTarget, *KeyProgress = SavedKeys::challengeProgress,
                                *KeyClaimed = SavedKeys::challengeClaimed, *KeyRunKills = SavedKeys::challengeRunKills,
                                *KeyStreak = SavedKeys::challengeStreak, *KeyStreakDay = SavedKeys::challengeStreakDay;

    struct Finished {  // what a day leaves to be paid
        int progress = 0, claimed = TierCount;
        std::array<int, TierCount> targets{};
    };

    static bool Tracking();
    static int DayKey(std::chrono::local_days date);
    static int TodayKey() { return DayKey(GameClock::Today()); }
    static int YesterdayKey() { return DayKey(GameClock::Today() - std::chrono::days(1)); }
    static int StreakRaw();
    static Finished FinishedDay();
    static void BeginToday();
    static void Settle(const Finished& day);
    static void SetProgress(int value);
    static void AddProgress(int amount);
    static void RaiseProgress(int value);
    static void BumpStreak();
    static void Grant(int tier);
    static void RaiseChanged() { Changed().Raise(); }

    inline static bool _ensuring = false;  // a day's beginning asks for things that would begin it
};

}  // namespace game
