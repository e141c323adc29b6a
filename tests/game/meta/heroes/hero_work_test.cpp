/*
 * Checks the wages of the hero who works in the office while the player is away. Come() opens the
 * menu and lets the profile add the hours since the last visit, CaculatorRewardWorking() works out
 * the reward, and GetRewardWorking() pays it when given 0 or asks for a video that adds hours when
 * given 2. Tests set the hours with SetTimeWorking() or let them pass by moving `now`.
 */
#include "game/meta/heroes/skin_hero_manager.h"
#include "tests/game/meta/daily.h"

using namespace game;
using namespace std::chrono_literals;

namespace {

constexpr float Hour = 3600;

class HeroWork : public tests::Daily {
protected:
    // Comes to the menu; what has passed since the last time is added up.
    SkinHeroManager& Come(bool hasOffice = true) {
        Open();
        SkinHeroManager& screen = tests::Add<SkinHeroManager>("heroes");
        Profile().listMissionData[8].SetValue(hasOffice ? 2 : 1);
        Profile().LoadTimeWorking();
        Profile().StartRoutine(Profile().GetInternetTime([] { Profile().CaculatorTimeWorking(); }));
        return screen;
    }
};

TEST_F(HeroWork, PaysWholeHours) {
    struct Case {
        const char* rule;
        int hero = 0;
        float hours = 0;
        int coins = 0, hammers = 0;
    };
    // Hero 0 earns 10 an hour, and half an hour extra for every four full hours up to eight, cut
    // to whole hours: 4 hours make 4.5, paid as 4, so 40; 8 make 9, so 90.
    const Case cases[] = {
        {"nothing for a moment", 0, 0.9f, 0},
        {"no bonus below four hours", 0, 3.9f, 30},
        {"half an hour more is none", 0, 4, 40},
        {"before the other half", 0, 7.9f, 70},
        {"two halves are one", 0, 8, 90},
        {"and no more after eight", 0, 30, 90},
        {"a certain hammer each hour", 1, 2.5f, 16, 2},
        {"whoever is equipped is paid", 2, 1, 20},
    };
    SkinHeroManager& screen = Come();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Profile().SetCurrentHero(c.hero);
        Profile().SetTimeWorking(c.hours * Hour);
        const int coins = Profile().Coin(), hammers = Profile().NumHammer();
        Profile().CaculatorRewardWorking();
        Profile().CaculatorRewardWorking();  // looking twice rolls no second time
        screen.GetRewardWorking(0);
        screen.GetRewardWorking(0);
        EXPECT_EQ(Profile().Coin() - coins, c.coins);
        EXPECT_EQ(Profile().NumHammer() - hammers, c.hammers);
        EXPECT_EQ(Profile().HammerWork(), -1);
    }
}

TEST_F(HeroWork, IsBetterInAFurnishedOffice) {
    Come();
    const float starting = 10 * 9;  // coins a day of the first hero
    // A thing in second place pays for itself in 30 days: 90 x 30 x 0.2 = 540 coins bring 20
    // percent, and 90 becomes 108. Each of the ten tools is held at 10 percent for a hammer,
    // together a certain one per hour.
    BuildingData room{.buildings = {{._status = "room"}, {._status = "plant", .priceCoin = int(starting * 30 * 0.2f)}}};
    for (int i = 0; i < 10; ++i) room.buildings.push_back({._status = "tool " + std::to_string(i), .priceHammer = 999});
    Profile().listBuildingData = {room};
    EXPECT_EQ(Profile().CalcWorkCoin(8), 90) << "he owns none of it";
    for (const OfficeData& thing : room.buildings) thing.SetStatus(OfficeData::Owned);
    EXPECT_EQ(Profile().CalcWorkCoin(8), 108);
    Profile().ResetTimeWorking();
    Profile().RollHammerWork(3);
    EXPECT_EQ(Profile().HammerWork(), 3) << "ten things with a tenth of a chance each";
}

TEST_F(HeroWork, IsCountedOnTheTrustedClock) {
    Come(/*hasOffice*/ false);
    now += 5h;
    Come();
    EXPECT_NEAR(Profile().TimeWorking(), 5 * Hour, 2) << "from the day on which he could work";
    // Without the trusted clock nothing is added yet; these five hours come in at the next visit
    // that has it.
    hasInternet = false;
    now += 5h;
    Come();
    EXPECT_NEAR(Profile().TimeWorking(), 5 * Hour, 2);
    hasInternet = true;
    Come();
    EXPECT_NEAR(Profile().TimeWorking(), 10 * Hour, 2);
}

TEST_F(HeroWork, AnHourMoreOrLessOnTheClockIsNoWork) {
    ::setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    ::tzset();
    // Ten hours from here, 20:00 to 06:00 UTC, are 21:00 to 08:00 on the wall, which looks like
    // eleven. Only the ten that passed may count.
    now = std::chrono::sys_days(std::chrono::year(2030) / 3 / 30) + 20h;
    Come();
    Profile().SetTimeWorking(0);
    now += 10h;  // the clocks were put forward that night
    Come();
    EXPECT_NEAR(Profile().TimeWorking(), 10 * Hour, 2);
    ::unsetenv("TZ");
    ::tzset();
}

TEST_F(HeroWork, AVideoAddsHours) {
    SkinHeroManager& screen = Come();
    Profile().SetTimeWorking(7.5f * Hour);
    screen.GetRewardWorking(2);
    Asked().at(0).failed();
    EXPECT_FLOAT_EQ(Profile().TimeWorking(), 7.5f * Hour);
    screen.GetRewardWorking(2);
    Asked().at(1).done();
    const int coins = Profile().Coin();
    screen.GetRewardWorking(0);
    // 7.5 hours would pay 70; 90 shows that the video brought them to eight at least.
    EXPECT_EQ(Profile().Coin() - coins, 90);
}

// Killed at any moment, wages come once.
TEST_F(HeroWork, IsPaidExactlyOnce) {
    SkinHeroManager& screen = Come();
    Profile().SetTimeWorking(3 * Hour);
    Profile().CaculatorRewardWorking();
    GamePrefs::Save();
    const Disk before = Snapshot();
    screen.GetRewardWorking(0);
    const Disk after = Snapshot();
    for (const Disk& moment : {before, after}) {
        Restore(moment);
        Come().GetRewardWorking(0);
        // 100 to begin with and 30 for three hours. From the first moment the pay is still to
        // come; from the second it is already in, and the call adds nothing.
        EXPECT_EQ(Profile().Coin(), 130);
    }
}

}  // namespace
