// What a run tells of itself, in the real tower.
#include "game/meta/challenge/gameplay_milestones.h"

#include <gtest/gtest.h>

#include "engine/services/analytics.h"
#include "game/coop/p2p_mode.h"
#include "game/meta/challenge/daily_challenge.h"
#include "game/online/record_banner.h"
#include "game/save/data_manager.h"
#include "game/ui/run_end/game_over_ui.h"
#include "game/ui/widgets/confetti.h"
#include "tests/game/app/played.h"

using namespace game;
using game::GameplayMilestones;

namespace {

class Milestones : public testing::Test {
protected:
    // Stands in for the analytics service and notes the names of events in order. It is handed
    // over to the engine, so it writes into a list owned by the fixture, where the tests can still
    // read it.
    struct Heard : engine::Analytics {
        explicit Heard(std::vector<std::string>& sent) : events(sent) {}
        void Start(std::function<void(bool)> answer) override { answer(true); }
        void Send(const std::string& event, const std::vector<Parameter>&) override { events.push_back(event); }
        std::vector<std::string>& events;
    };

    Milestones() { _game.Run(1.5f); }  // by then the services have answered

    static void Choose(int theme, int firstTarget) {
        // Today's challenge is settled first, as starting a new day later would overwrite the
        // theme and targets below. The targets are multiples of the first: 2 gives 2, 4 and 6.
        DailyChallenge::EnsureToday();
        GamePrefs::SetInt("dc_theme", theme);
        GamePrefs::SetInt("dc_progress", 0);  // the day's own may have begun
        for (int tier = 0; tier < 3; ++tier)
            GamePrefs::SetInt("dc_target_" + std::to_string(tier), firstTarget * (tier + 1));
    }
    // Other labels may be called "Floor" too, so only one inside a RecordBanner counts. "none"
    // tells that no banner is up.
    static std::string Banner() {
        for (const Label* const label : Scenes::FindAll<Label>())
            if (label->Owner().GetName() == "Floor" && label->GetComponentInParents<RecordBanner>())
                return label->Text();
        return "none";
    }

    // Declared before _game, because the function passed to _game uses this list while the game is
    // being set up. Members are destroyed in reverse, so it also outlasts the game.
    std::vector<std::string> _events;
    tests::Played _game{
        "BuildingScene", {.headless = true}, 5, [this] { engine::Analytics::Use(std::make_unique<Heard>(_events)); }};
};

TEST_F(Milestones, FloorsCountFromTheOneAHeroArrivesOn) {
    Choose(/*floors*/ 2, 2);
    // Announces the scene as if it had just been loaded, which makes the next reported floor the
    // one the hero arrives on.
    Scenes::Loaded().Raise(Scenes::Active());
    // 5 is the arrival and counts nothing, the first 6 adds one, going back and forth adds
    // nothing, and the first 7 adds the second.
    for (const int floor : {5, 6, 5, 6, 7, 7}) GameplayMilestones::OnHeroFloor(floor);
    EXPECT_EQ(DailyChallenge::Progress(), 2);
    P2PMode::Active = true;
    GameplayMilestones::OnHeroFloor(9);
    P2PMode::Active = false;
    // Floor 9 in co-op must not have moved the highest floor, or this 8 would not count as the
    // third. The first star, due at 2, is still sent only once.
    GameplayMilestones::OnHeroFloor(8);
    EXPECT_EQ(DailyChallenge::Progress(), 3);
    EXPECT_EQ(std::count(_events.begin(), _events.end(), "daily_challenge_star_1"), 1);
}

TEST_F(Milestones, ARideAboveTheRecordIsCelebrated) {
    GamePrefs::SetInt("highLestFloorHero", 6);
    Scenes::Loaded().Raise(Scenes::Active());
    GameplayMilestones::OnElevatorEntered();
    EXPECT_EQ(Banner(), "none") << "no hero stood anywhere";
    GameplayMilestones::OnHeroFloor(8);
    P2PMode::Active = true;
    GameplayMilestones::OnElevatorEntered();
    P2PMode::Active = false;
    EXPECT_EQ(Banner(), "none");
    GameplayMilestones::OnElevatorEntered();
    // Read before any time has passed, the banner shows the old record. It then counts up to 9,
    // the floor above the 8 that the hero rides from.
    EXPECT_EQ(Banner(), "FLOOR 6");
    _game.Run(1.5f);
    EXPECT_EQ(Banner(), "FLOOR 9");
    EXPECT_EQ(WeeklyLeaderboard::WeekBest(), 3);
    EXPECT_EQ(_events.back(), "new_record_floor");
    EXPECT_GT(Confetti::Instance()->Count(), 0u);

    // A record of 50 is out of reach for the rides below, so only the weekly count can still
    // answer them.
    GamePrefs::SetInt("highLestFloorHero", 50);
    Scenes::Loaded().Raise(Scenes::Active());
    GameplayMilestones::OnHeroFloor(8);
    _events.clear();
    GameplayMilestones::OnElevatorEntered();
    EXPECT_TRUE(_events.empty()) << "that level has counted this week";
    GameplayMilestones::OnHeroFloor(11);
    GameplayMilestones::OnElevatorEntered();
    // Again read at once, so it shows the 3 that WeekBest gave above and not yet the new sum.
    EXPECT_EQ(Banner(), "3 / 420 FLOORS");
    EXPECT_EQ(_events.back(), "new_weekly_floor");
}

TEST_F(Milestones, ThirtyFloorsAWeekPayHammersOnce) {
    const int before = DataManager::Instance()->NumHammer();
    const auto climb = [](int chapter) {
        int from = 0, to = 0;
        WeeklyLeaderboard::RecordLine line;
        for (int level = 1; level <= 10; ++level) WeeklyLeaderboard::ReportLevelCleared(chapter, level, from, to, line);
    };
    // Ten levels at three floors each make the thirty that pay. The repeat adds no floors and so
    // no hammers; the next chapter brings the second thirty, which pays 3 instead of 2.
    climb(0);
    climb(0);  // the same levels
    EXPECT_EQ(DataManager::Instance()->NumHammer(), before + 2);
    climb(1);
    EXPECT_EQ(DataManager::Instance()->NumHammer(), before + 2 + 3);
}

TEST_F(Milestones, TheRecordMakesWayForAnAlarm) {
    Scenes::Loaded().Raise(Scenes::Active());
    GameplayMilestones::OnHeroFloor(8);
    GameplayMilestones::OnElevatorEntered();
    _game.Run(1.5f);
    // The reference is used again after the alarm, so the banner has to fade out and still exist
    // half a second later.
    const FadeGroup& banner = *Scenes::FindAll<RecordBanner>().at(0)->GetComponentInChildren<FadeGroup>();
    EXPECT_EQ(banner.alpha, 1);
    DataManager::Instance()->SetCurrentLevel(4);
    GameOverUI::Instance()->AlarmBoss();
    _game.Run(0.5f);
    EXPECT_EQ(banner.alpha, 0);
}

TEST_F(Milestones, AFightReportsItself) {
    Choose(/*knock out*/ 0, 1);
    _game.Hero().Health()->maxHealth = 1000;
    // The fight is played by itself, so how long it takes is not known. The limit of 3600 frames
    // makes a fight that reports nothing fail below instead of running forever.
    for (int frame = 0; frame < 60 * 60 && DailyChallenge::Progress() == 0; ++frame) {
        _game.KeepHeroAlive();
        _game.FightOn();
    }
    EXPECT_GE(DailyChallenge::Progress(), 1);
    Choose(/*combo*/ 3, 2);
    GamePrefs::SetInt("dc_progress", 0);
    for (int frame = 0; frame < 60 * 60 && DailyChallenge::Progress() == 0; ++frame) {
        _game.KeepHeroAlive();
        _game.FightOn();
    }
    EXPECT_GE(DailyChallenge::Progress(), 1);
}

}  // namespace
