/*
 * Checks the calendar of fourteen daily gifts: which remote changes to its days are accepted, that
 * gifts come in order and one a day, and that each is paid once even if the game dies in between.
 * Claim() takes a day counted from 0 and notes the gift, X1Reward() pays it, and X3Reward() pays
 * three times as much after a video. To reach another day the tests move `now`, and most then open
 * the menu again. A new profile has 100 coins, from which the sums below start.
 */
#include "game/coop/link/p2p_coop_access.h"
#include "game/meta/gifts/daily_gift_config.h"
#include "game/meta/gifts/daily_gift_manager.h"
#include "tests/game/meta/daily.h"

using namespace game;
using namespace std::chrono_literals;

namespace {

class DailyGift : public tests::Daily {
protected:
    // Gives the menu a new manager, so a test takes its reference or pointer anew after each call;
    // the frame lets the manager start.
    DailyGiftManager& OpenMenu() {
        Open();
        DailyGiftManager& calendar = tests::Add<DailyGiftManager>("gifts");
        World().Frame();
        return calendar;
    }
};

TEST_F(DailyGift, DaysCanBeChangedWithinLimits) {
    struct Case {
        const char* rule;
        const char* json;
        // Day and result default to the built-in fourth day, so a case that names neither expects
        // that day untouched.
        int day = 4;
        const char* expected = "Hammer 5";
    };
    const Case cases[] = {
        {"the schedule holds", ""},
        {"kind and amount change", R"({"days":[{"day":4,"type":"Coin","value":70}]})", 4, "Coin 70"},
        {"letter case does not matter", R"({"days":[{"day":4,"type":"hammer","value":50}]})", 4, "Hammer 50"},
        {"too many", R"({"days":[{"day":4,"type":"Hammer","value":51}]})"},
        {"none at all", R"({"days":[{"day":4,"type":"Hammer","value":0}]})"},
        {"no hero comes earlier", R"({"days":[{"day":4,"type":"Skin","value":1}]})"},
        {"no such kind", R"({"days":[{"day":4,"type":"Car","value":1},{"day":4,"value":9}]})"},
        {"a hero's day stays", R"({"days":[{"day":7,"type":"Coin","value":5}]})", 7, "Skin Hero"},
        {"no such day", R"({"days":[{"day":0,"type":"Coin","value":5},{"day":15,"type":"Coin","value":5}]})"},
        {"no such day at all", R"({"days":[{"day":-2147483648,"type":"Coin","value":5}]})"},
        {"the later one counts",
         R"({"days":[{"day":1,"type":"Coin","value":5},{"day":1,"type":"CoopTicket","value":6}]})", 1, "CoopTicket 6"},
        {"damaged text", R"({"days":[)"},
    };
    OpenMenu();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        // Each call starts from the built-in schedule again: the case with 51 hammers follows one
        // that set 50, and still expects 5.
        DailyGiftConfig::ApplyRemote(c.json);
        const DailyData& gift = Profile().listDailyData[static_cast<size_t>(c.day - 1)];
        const auto kinds = EnumNames<TypeReward>();
        // The amount is kept as text, since a hero's day holds a name there; the kind's number is
        // the index of its own name.
        EXPECT_EQ(std::string(kinds[static_cast<size_t>(gift.type)].name) + " " + gift.value, c.expected);
    }
}

TEST_F(DailyGift, OneADayInTheirOrder) {
    OpenMenu().Claim(0);
    DailyGiftManager* calendar = DailyGiftManager::Find();
    calendar->X1Reward();
    EXPECT_EQ(Profile().Coin(), 400);
    calendar->Claim(1);
    EXPECT_EQ(Profile().DailyGift(), 1) << "not before tomorrow";
    now += 24h * 7;
    calendar = &OpenMenu();
    calendar->Claim(2);
    EXPECT_EQ(Profile().DailyGift(), 1) << "a week later the second one is next";
    calendar->Claim(1);
    calendar->X1Reward();
    EXPECT_EQ(Profile().Coin(), 1400);
    for (int day = 2; day < 14; ++day) {
        now += 24h;
        calendar = &OpenMenu();
        ASSERT_TRUE(Profile().CheckDailyGiftNew());
        calendar->Claim(day);
        calendar->X1Reward();
    }
    EXPECT_EQ(Profile().Coin(), 1400 + 2000 + 1500 + 3000);
    EXPECT_EQ(P2PCoopAccess::HostTickets(), 3 + 5);
    EXPECT_EQ(Profile().NumHammer(), 5 + 8 + 12);
    EXPECT_EQ(Profile().ItemUnstoppableCount(), 5);
    EXPECT_EQ(Profile().listHeroData[2].Status() + Profile().listHeroData[3].Status(), 2);
    EXPECT_EQ(Profile().CurrentHero(), 3);
    now += 24h;
    OpenMenu();
    EXPECT_FALSE(Profile().CheckDailyGiftNew()) << "that was all";
}

// Killed at any moment, a gift is there once: paid, or still to be claimed.
TEST_F(DailyGift, IsPaidExactlyOnce) {
    for (const bool isTripled : {false, true}) {
        SCOPED_TRACE(isTripled);
        DailyGiftManager& calendar = OpenMenu();
        // Snapshots hold what is on the disk, so the state before the claim has to be written
        // first.
        GamePrefs::Save();
        // The moments at which the game may die: 0 is before the claim, 1 after it, 2 after the
        // single pay or, when tripled, after the videos were asked for; from 3 on all is paid.
        std::vector<Disk> moments = {Snapshot()};
        calendar.Claim(0);
        moments.push_back(Snapshot());
        if (isTripled) {
            calendar.X3Reward();
            calendar.X3Reward();  // he taps twice, and sees two videos
            moments.push_back(Snapshot());
            for (const Videos::Asked& video : Asked()) video.done();
        } else {
            calendar.X1Reward();
        }
        moments.push_back(Snapshot());
        calendar.X1Reward();
        calendar.X1Reward();
        moments.push_back(Snapshot());
        for (size_t i = 0; i < moments.size(); ++i) {
            SCOPED_TRACE(i);
            Restore(moments[i]);
            DailyGiftManager& again = OpenMenu();
            // The first moment knows of no claim. In the others it comes back with the save, and
            // X1Reward() pays the gift or finds it paid.
            if (i == 0) again.Claim(0);
            again.X1Reward();
            EXPECT_EQ(Profile().DailyGift(), 1);
            // The first gift is 300 coins. Once the videos are done, from moment 3 on, it has paid
            // 900; a game that died while they ran, at moment 2, still gets the plain 300.
            EXPECT_EQ(Profile().Coin(), 100 + (isTripled && i >= 3 ? 900 : 300));
        }
        Restore({});
    }
}

TEST_F(DailyGift, IsTripledAlsoWhenTheMenuIsGone) {
    DailyGiftManager& calendar = OpenMenu();
    calendar.Claim(0);
    calendar.X3Reward();
    Destroy(&calendar.Owner());
    // The frame lets the destruction take place, so the video ends with no calendar left; the
    // reward must not need one.
    World().Frame();
    Asked().at(0).done();
    EXPECT_EQ(Profile().Coin(), 100 + 900);
}

TEST_F(DailyGift, OnceMoreForAVideoUntilTheNextIsDue) {
    OpenMenu().Claim(0);
    DailyGiftManager::Instance()->X1Reward();
    ASSERT_TRUE(DailyGiftManager::HasVideoBonus());
    const DailyData gift = Profile().listDailyData[0];
    // The second call for the same gift adds nothing: 100 + 300 + 300 = 700.
    DailyGiftManager::GrantVideoBonus(gift, 1);
    DailyGiftManager::GrantVideoBonus(gift, 1);
    EXPECT_EQ(Profile().Coin(), 700);
    EXPECT_FALSE(DailyGiftManager::HasVideoBonus());
    now += 24h;
    OpenMenu().Claim(1);
    EXPECT_TRUE(DailyGiftManager::HasVideoBonus());
    now += 24h;
    OpenMenu();
    EXPECT_FALSE(DailyGiftManager::HasVideoBonus());
}

TEST_F(DailyGift, WhoIsNewPlaysFirst) {
    DailyGiftManager& calendar = OpenMenu();
    EXPECT_FALSE(calendar.ShouldAutoShow());
    Profile().showPopup = 1;
    EXPECT_TRUE(calendar.ShouldAutoShow());
    calendar.AutoShow();
    EXPECT_FALSE(calendar.ShouldAutoShow()) << "once is enough";
    calendar.Claim(0);
    now += 24h;
    EXPECT_TRUE(OpenMenu().ShouldAutoShow());
    // Before the first claim this 1 let the calendar open; after a claim it holds it back.
    Profile().showPopup = 1;
    EXPECT_FALSE(DailyGiftManager::Instance()->ShouldAutoShow()) << "who plays on is left in peace";
}

// Behind other windows, or in front of him: it keeps the screen awake then, and is never paused.
TEST_F(DailyGift, WhoLeavesTheGameOpenComesBackOnAnotherDay) {
    // The day changes once with a pause around it and once with nothing but a frame. Neither opens
    // the menu again, so the profile has to notice by itself.
    const std::function<void()> nights[] = {[this] {
                                                engine::World::SetPaused(true);
                                                now += 24h;
                                                engine::World::SetPaused(false);
                                            },
                                            [this] {
                                                GameClock::Offset += 24h;
                                                World().Frame();
                                            }};
    for (const auto& night : nights) {
        SCOPED_TRACE(&night - nights);
        OpenMenu().Claim(Profile().DailyGift());
        Profile().listMissionData[8].SetValue(2);
        Profile().SetTimeWorking(2 * 3600);
        EXPECT_FALSE(Profile().CheckDailyGiftNew());
        night();
        EXPECT_TRUE(Profile().CheckDailyGiftNew());
        EXPECT_NEAR(Profile().TimeWorking(), 26 * 3600, 2) << "the hired hero went on";
    }
}

TEST_F(DailyGift, AClockThatRanAheadCostsNoYears) {
    hasInternet = false;  // the device says what day it is
    OpenMenu().Claim(0);
    EXPECT_EQ(Profile().DailyGift(), 1);
    hasInternet = true;
    // The claim now lies 400 days ahead of the trusted date. Compared as it stands it would block
    // the next gift for that long, yet one day has to be enough.
    now -= 24h * 400;
    OpenMenu();
    EXPECT_FALSE(Profile().CheckDailyGiftNew());
    now += 24h;
    OpenMenu();
    EXPECT_TRUE(Profile().CheckDailyGiftNew());
}

}  // namespace
