// The first month of three players, three runs a day: what a run leaves behind is given, everything between the runs is
// done as they would do it. Each amount that comes or goes is one that was announced.
#include "tests/game/meta/at_home.h"

using namespace game;

namespace {

struct Player {
    const char* kind;
    int knockOuts, coins, combo;  // a run
    float floors;                 // that he gains a day, in the end
    int streak = 30;
};

class Month : public tests::Menu, public testing::WithParamInterface<Player> {
protected:
    void Run(const Player& player, int floor) {
        DailyChallenge::ResetRun();
        for (int i = 0; i < player.knockOuts; ++i) DailyChallenge::ReportKill();
        DailyChallenge::ReportFloorsClimbed(player.knockOuts / 6);
        for (int i = 0; i < player.knockOuts / 2; ++i) DailyChallenge::ReportPropSmashed();
        DailyChallenge::ReportCombo(player.combo);
        DailyChallenge::ReportCoinsEarned(player.coins);
        const auto count = [](size_t mission, int more) {
            const MissionData& counted = Profile().listMissionData[mission];
            counted.SetValue(counted.Value() + more);
        };
        count(0, player.knockOuts);
        if (floor >= 15) {
            count(1, 1);
            DailyChallenge::ReportBossKill();
        }
        count(4, 1);
        Profile().SetHighLestFloorHero(floor);
        home.Trade("a run", {player.coins, 0}, [&] { Profile().SetCoin(Profile().Coin() + player.coins); });
    }

    tests::AtHome home{game};
};

}  // namespace

TEST_P(Month, NothingIsLostOrPaidTwiceAndEverythingIsReached) {
    const Player& player = GetParam();
    for (int day = 0; day < 30; ++day) {
        SCOPED_TRACE("day " + std::to_string(day + 1));
        home.TakeGift();
        home.TakeWages();
        for (int run = 0; run < 3; ++run) Run(player, std::min(105, 12 + static_cast<int>(player.floors) * day));
        home.TakeStars();
        home.MeetHeroes();
        home.TakeMissions();
        home.Build();
        while (home.Learn()) {
        }
        while (home.Furnish()) {
        }
        home.TakeMissions();
        home.Sleep();
    }
    EXPECT_EQ(Profile().DailyGift(), 14);
    EXPECT_EQ(Profile().CurrentBuilding(), 100);
    EXPECT_GE(Profile().CurrentUpdatePassive() + 1, 19);
    EXPECT_EQ(DailyChallenge::Streak(), player.streak);
    for (const HeroData& hero : Profile().listHeroData) EXPECT_EQ(hero.Status(), 1) << hero.status;
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

INSTANTIATE_TEST_SUITE_P(Of, Month,
                         testing::Values(Player{"Weak", 60, 97, 16, 7,
                                                7},  // one day asked for more money than he makes
                                         Player{"Middling", 100, 180, 28, 13}, Player{"Strong", 170, 330, 45, 20}),
                         [](const auto& player) { return player.param.kind; });
