#include "game/meta/challenge/gameplay_milestones.h"

#include "game/coop/p2p_mode.h"
#include "game/meta/challenge/daily_challenge.h"
#include "game/online/firebase_init.h"
#include "game/online/leaderboard/weekly_leaderboard.h"
#include "game/online/record_banner.h"
#include "game/progression/run_events.h"
#include "game/save/data_manager.h"
#include "game/ui/widgets/confetti.h"

namespace game {

void GameplayMilestones::Init() {
    const Event<Scene*>::Listener listener(nullptr, OnSceneLoaded, "GameplayMilestones");
    Scenes::Loaded().Remove(listener);
    Scenes::Loaded().Add(listener);
    RunEvents::HeroOnFloor.Add({OnHeroFloor});
    RunEvents::ComboGrown.Add({DailyChallenge::ReportCombo});
    RunEvents::CoinsEarned.Add({DailyChallenge::ReportCoinsEarned});
    RunEvents::PropSmashed.Add({DailyChallenge::ReportPropSmashed});
    RunEvents::EnemyBeaten.Add({DailyChallenge::ReportKill});
    RunEvents::BossBeaten.Add({OnBossKilled});
}

// The levels of one run follow one another in one scene, so this is where a run begins, or goes on.
void GameplayMilestones::OnSceneLoaded(Scene* scene) {
    if (scene->Name() != "BuildingScene") return;
    const DataManager* const profile = DataManager::Find();
    _bestAtRunStart = profile ? profile->HighLestFloorHero() : 0;
    _chap = profile ? profile->CurrentChap() : 0;
    _highestFloorThisScene = -1;
    _currentHeroFloor = -1;
    if (!profile || profile->CurrentLevel() != 0) return WeeklyLeaderboard::Refresh(/*force*/ false);
    DailyChallenge::ResetRun();
    WeeklyLeaderboard::OnNewRun();
}

// In a co-op run, and in a tower that a player built himself, no floor is a record.
static bool IsOffTheRecord() {
    return P2PMode::Active || GamePrefs::IsSandboxed();
}

void GameplayMilestones::OnHeroFloor(int floor) {
    if (IsOffTheRecord()) return;
    _currentHeroFloor = floor;
    const int highest = _highestFloorThisScene;
    if (floor <= highest) return;
    _highestFloorThisScene = floor;
    if (highest >= 0) DailyChallenge::ReportFloorsClimbed(floor - highest);  // nobody climbs the floor he arrives on
}

void GameplayMilestones::OnElevatorEntered() {
    if (IsOffTheRecord() || _currentHeroFloor < 0) return;
    const int floorLabel = _currentHeroFloor + 1;
    const int level = floorLabel < 108 ? floorLabel / 3 : 35;
    int prevBest = 0, newBest = 0;
    WeeklyLeaderboard::RecordLine line;
    const bool weekly = WeeklyLeaderboard::ReportLevelCleared(_chap, level, prevBest, newBest, line);
    // The best at the start stays: every ride above it is celebrated, each time counted up from there.
    const bool record = _bestAtRunStart < floorLabel;
    if (!record && !weekly) return;
    Confetti::HappyTime();
    if (record)
        RecordBanner::Show(WeeklyLeaderboard::ScoreFor(_chap, std::max(1, *_bestAtRunStart)),
                           WeeklyLeaderboard::ScoreFor(_chap, floorLabel), /*weeklyOnly*/ false,
                           weekly ? &line : nullptr);
    else
        RecordBanner::Show(prevBest, newBest, /*weeklyOnly*/ true, &line);
    if (FirebaseInit::Find()) FirebaseInit::PostEventCustom(record ? "new_record_floor" : "new_weekly_floor");
}

void GameplayMilestones::OnBossKilled() {
    Confetti::HappyTime();
    DailyChallenge::ReportBossKill();
}

}  // namespace game
