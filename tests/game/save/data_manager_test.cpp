/*
 * Runs the player's stored profile through whole sessions: a test starts the game, changes values
 * through the setters, starts again and looks at what was kept, paid or reset. Start loads the
 * profile that Profile() then returns. The stores beneath it, GamePrefs and the older Settings,
 * are also read and written directly, to check key names and to plant old or broken data. Many
 * tests go on from the state their earlier lines left, so their steps can't be reordered. World()
 * moves the clock for whatever takes time.
 */
#include "game/save/data_manager.h"

#include <limits>

#include "game/foundation/event_dispatcher.h"
#include "game/save/effect_reward.h"
#include "tests/game/save/saved.h"

using namespace game;
using namespace std::chrono;
using tests::Saved;

namespace {

constexpr int Most = std::numeric_limits<int>::max();

class DataManagerTest : public Saved {
protected:
    // Joins the five slots with single spaces. An empty slot still brings its space, so "jab kick
    // throw spin " means that the last one is empty.
    static std::string Moves() {
        std::string moves;
        for (int slot = 0; slot < 5; ++slot) moves += (slot > 0 ? " " : "") + Profile().GetPlayerMove(slot);
        return moves;
    }
    // The tests read 2 for the best floor, 3 for minutes, 5 for coins spent, 6 for removed ads, 7
    // for hammers used and 9 for heroes.
    static int Mission(size_t index) { return Profile().listMissionData[index].Value(); }
};

TEST_F(DataManagerTest, FirstStart) {
    Start(false);
    Settings::SetInt("GraphicsQualitySetting", 2);
    Start();
    EXPECT_FALSE(Settings::HasKey("GraphicsQualitySetting")) << "of somebody who had the game before";
    const DataManager& profile = Profile();
    EXPECT_EQ(profile.Coin(), 100);
    EXPECT_EQ(profile.PromotionLevel(), 1);
    EXPECT_EQ(profile.MaxXpPoint(), 20);
    EXPECT_EQ(profile.Music() + profile.Sound(), 2);
    EXPECT_EQ(profile.HighLestFloorHero() + profile.CountRefun() + profile.HammerWork(), -3);
    EXPECT_EQ(profile.UpdateVersion() + profile.SkipFightOrRollFirstRun(), 2);
    EXPECT_EQ(Moves(), "jab kick throw spin ");
    EXPECT_EQ(profile.listHeroData[0].Status(), 1);
    EXPECT_EQ(profile.listHeroData[1].Status(), 0);
    EXPECT_EQ(profile.listPassive[1].Status(), -1);
    EXPECT_EQ(profile.listBuildingData[0].buildings[0].Status(), OfficeData::Placed);
    EXPECT_EQ(profile.listBuildingData[1].buildings[0].Status(), OfficeData::NotOwned);
    EXPECT_EQ(GamePrefs::GetString("installDate"), DataManager::DateText(GameClock::Today()));
    EXPECT_EQ(profile.DaysSinceInstall(), 0);
    EXPECT_EQ(profile.dateLastTimeGift, LocalTime(GameClock::Today() - days(1000)));
    EXPECT_EQ(profile.SessionCount(), 1);

    Profile().SetCoin(5);
    // The second one has to go before it loads or counts anything: the session count is still 1
    // below and reaches 2 only with the next Start.
    tests::Add<DataManager>();
    EXPECT_EQ(Scenes::FindAll<DataManager>().size(), 1u) << "another one goes, and changes nothing";
    Scenes::Load(1);
    World().Frame();
    EXPECT_EQ(Profile().SessionCount(), 1) << "it outlives its scene";
    Start();
    EXPECT_EQ(Profile().Coin(), 5);
    EXPECT_EQ(Profile().SessionCount(), 2);
}

// What older versions wrote stands there in the clear, without a version or a count of sessions.
TEST_F(DataManagerTest, AnOlderProfileIsTakenOver) {
    // The first three numbers are written under the old keys; rooms and heroes hold one status
    // digit for each group and hero. The default of 70 coins is what was written, so it expects no
    // payment.
    struct Case {
        const char* rule;
        int gifts, steps1, steps2;
        std::string rooms, heroes;
        int coins = 70;
    };
    // Six gifts bring no hero, seven the third and fourteen the fourth. In the last case "steps 2"
    // is complete while "steps 1" is at 0, and 70 coins are added to the 70 already there.
    const Case cases[] = {
        {"just begun", 6, 1, 0, "200", "0000"},
        {"a room finished, a week of gifts", 7, 2, 1, "220", "0010"},
        {"all rooms finished, all gifts", 14, 2, 3, "222", "0011"},
        {"a later room finished first: it is paid now", 13, 0, 3, "202", "0010", 140},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Quit();
        std::filesystem::remove_all(folder);
        Start(false);
        for (const auto& [key, value] : std::map<std::string, int>{
                 {"keyGame", 0}, {"coin", 70}, {"dailyGift", c.gifts}, {"steps 1", c.steps1}, {"steps 2", c.steps2}})
            Settings::SetInt(key, value);
        Settings::SetString("move a", "uppercut");
        // The second pass starts from what the first one converted: rooms, heroes and coins have
        // to stay the same, so nothing is granted or paid again.
        for (const bool isRestarted : {false, true}) {
            Start();
            std::string rooms, heroes;
            for (const BuildingData& group : Profile().listBuildingData)
                rooms += std::to_string(group.buildings[0].Status());
            for (const HeroData& hero : Profile().listHeroData) heroes += std::to_string(hero.Status());
            EXPECT_EQ(rooms, c.rooms);
            EXPECT_EQ(heroes, c.heroes);
            EXPECT_EQ(Profile().Coin(), c.coins);
            EXPECT_EQ(Profile().SessionCount(), isRestarted ? 101 : 100) << "an old friend";
            EXPECT_EQ(Profile().DaysSinceInstall(), -1);
            EXPECT_EQ(Moves(), "uppercut    ");
            EXPECT_FALSE(Settings::HasKey("coin"));
        }
    }
}

TEST_F(DataManagerTest, ARoomIsPaidOnce) {
    Start();
    Profile().listBuildingData[1].SetValue(2);
    EXPECT_EQ(Profile().CurrentBuilding(), 2);
    // The first start pays 50 on top of the initial 100; the second finds the room already paid.
    for (int i = 0; i < 2; ++i) {
        Start();
        EXPECT_EQ(Profile().Coin(), 150);
    }
    Profile().listBuildingData[1].buildings[0].SetStatus(OfficeData::Owned);
    // With version 0 the next start takes the profile over once more, which must not lower the
    // status set above.
    Profile().SetUpdateVersion(0);  // which a damaged one reads as
    Start();
    EXPECT_EQ(Profile().listBuildingData[1].buildings[0].Status(), OfficeData::Owned)
        << "something better stands there";
    // Ten below the limit, so that the payment for this room would overflow; the purse stops at
    // Most. With no room left to build, CurrentBuilding is 100.
    Profile().SetCoin(Most - 10);
    Profile().listBuildingData[2].SetValue(3);
    Profile().CompleteFinishedBuildings();
    EXPECT_EQ(Profile().Coin(), Most);
    EXPECT_EQ(Profile().CurrentBuilding(), 100);
}

TEST_F(DataManagerTest, CoinsAndHammers) {
    Start();
    DataManager& profile = Profile();
    std::vector<int> told;
    EventDispatcherExtension::RegisterListener(
        &profile, EventID::UpdateCoin, [&](const std::any& coins) { told.push_back(std::any_cast<int>(coins)); });
    SceneObject& anchor = SceneObject::Create("menu");
    // Lets 1.5 seconds pass, then counts and clears the children of the anchor. It goes from the
    // last to the first, so that the indexes still to come stay valid.
    const auto flown = [&] {  // since it was last asked
        World().Run(1.5f);
        const size_t count = anchor.ChildCount();
        for (size_t i = count; i > 0; --i) Destroy(&anchor.Child(i - 1));
        return count;
    };
    profile.SetCoin(150);
    EXPECT_EQ(flown(), 0u) << "only in the menu";
    profile.rewardAnchor = &anchor;
    // Spending 50 counts for the mission and sends nothing flying. A gain does, with five coins
    // even for a single one, while SetCoinDefault raises the amount without them but still tells
    // the listeners.
    profile.SetCoin(100);
    EXPECT_EQ(Mission(5), 50);
    EXPECT_EQ(flown(), 0u);
    profile.SetCoin(101);
    EXPECT_EQ(flown(), 5u);
    profile.SetCoinDefault(200);
    EXPECT_EQ(flown(), 0u);
    EXPECT_EQ(told, (std::vector<int>{150, 100, 101, 200}));
    profile.SetNumHammer(2);
    EXPECT_EQ(flown(), 2u);
    profile.SetNumHammer(11);
    EXPECT_EQ(flown(), 5u);
    profile.SetNumHammer(8);
    EXPECT_EQ(Mission(7), 3);

    profile.SetCoin(Most);
    // From Most to -5 is a step of Most + 5, more than an int holds, and 50 were spent before; the
    // mission stays at Most.
    profile.SetCoin(-5);  // nobody forbids debts
    EXPECT_EQ(Mission(5), Most);
    profile.SetCoin(1000);
    Destroy(&anchor);  // while coins fly to it
    World().Run(1.5f);
    EXPECT_TRUE(World().TakeErrors().empty());
}

TEST_F(DataManagerTest, ARewardFliesToItsCounter) {
    Start();
    SceneObject& hammers = SceneObject::Create("hammers");
    hammers.SetPosition({100, 50, 0});
    Profile().rewardCounters = {nullptr, hammers};
    const auto fly = [](int counter) {
        EffectReward& reward = tests::Add<EffectReward>();
        reward.num = counter;
        reward.time = 0.5f;
        // A Ref turns false once its object is destroyed, so the checks below can ask whether a
        // reward is still there.
        return Ref(reward);
    };
    const Ref<EffectReward> coin = fly(0), hammer = fly(1);
    // Half of the 0.5 seconds, so the hammer should be near (50, 25), halfway to (100, 50). After
    // 0.3 more it has arrived and the shake begins.
    World().Run(0.25f);
    EXPECT_FALSE(coin) << "there is no counter for it";
    EXPECT_NEAR(hammer->Owner().Position().x, 50, 10);
    EXPECT_NEAR(hammer->Owner().Position().y, 25, 2);
    World().Run(0.3f);
    EXPECT_FALSE(hammer);
    EXPECT_NE(hammers.LocalScale(), One) << "it is shaken";
    World().Run(0.3f);
    EXPECT_EQ(hammers.LocalScale(), One);
}

TEST_F(DataManagerTest, ValuesWithARule) {
    Start();
    DataManager& profile = Profile();
    // Only odd or even counts. The case of -1 matters because -1 % 2 is -1 in C++, not 1.
    for (const auto& [set, expected] : std::map<int, int>{{0, 0}, {1, 1}, {3, 1}, {4, 0}, {-1, 1}}) {
        profile.SetRoll(set);
        EXPECT_EQ(profile.Roll(), expected);
    }
    profile.SetItemUnstoppableCount(-3);
    EXPECT_EQ(profile.ItemUnstoppableCount(), 0);
    for (const int floor : {4, 9, 5}) profile.SetHighLestFloorHero(floor);
    EXPECT_EQ(profile.HighLestFloorHero(), 9);
    EXPECT_EQ(Mission(2), 9);
    World().Run(61, 0.1f);
    EXPECT_EQ(Mission(3), 1) << "minutes of the longest session";
    EXPECT_NEAR(profile.timePlay, 61, 0.2f);
    profile.SetRemoveADS(1);
    EXPECT_EQ(Mission(6), 1);
    profile.listHeroData[2].SetStatus(1);
    EXPECT_EQ(Mission(9), 1) << "one hero besides the first";

    profile.SetCurrentLevel(4);
    profile.SetPlayerMove(4, "uppercut");
    profile.SetMaxXpPoint(180);
    profile.SetPromotionLevel(9);
    profile.SetCurrentHP(3);
    profile.SetCoinRun(201);
    // Chapters run from 0 to 3, so 7 becomes 3. What was set above belongs to chapter 0 and has to
    // be there again after the return, untouched by what is set in chapter 3.
    profile.SetCurrentChap(7);
    EXPECT_EQ(profile.CurrentChap(), 3);
    EXPECT_EQ(profile.CurrentLevel(), 0) << "each chapter has its own";
    EXPECT_EQ(profile.MaxXpPoint(), 20) << "a run that begins there waits for no promotion";
    EXPECT_EQ(profile.PromotionLevel(), 1);
    EXPECT_EQ(profile.CurrentHP(), 0);
    EXPECT_EQ(Moves(), "jab kick throw spin ");
    profile.SetCoinRun(5);
    profile.SetPlayerMove(0, "");
    profile.SetCurrentChap(0);
    EXPECT_EQ(profile.CurrentLevel(), 4);
    EXPECT_EQ(profile.MaxXpPoint(), 180);
    EXPECT_EQ(profile.PromotionLevel(), 9);
    EXPECT_EQ(profile.CurrentHP(), 3);
    EXPECT_EQ(profile.CoinRun(), 201) << "a video multiplies them when this run ends";
    EXPECT_EQ(Moves(), "jab kick throw spin uppercut");
    EXPECT_EQ(GamePrefs::GetString("move b_Chap4"), "kick");
    std::string alike;
    for (int chapter = 0; chapter < 4; ++chapter) {
        profile.SetCurrentChap(chapter);
        alike += profile.VisualChap() ? '+' : '-';
    }
    EXPECT_EQ(alike, "-++-");
    EXPECT_EQ(profile.GetChapterName(3) + ", " + profile.GetChapterName(4), "CHAP 4 : SHIP, CHAP 5");
}

// A player's way through two towers of ten levels.
TEST_F(DataManagerTest, RecordsAndResets) {
    Start();
    DataManager& profile = Profile();
    const auto ride = [&](int level, const std::vector<std::string>& moves) {
        profile.SetCurrentLevel(level);
        profile.CaculatorData(moves);
        profile.SaveRecordIfBetter();
    };
    ride(1, {"Uppercut"});
    EXPECT_EQ(profile.RecordLevel(), 0) << "not in the menu";
    EXPECT_EQ(Moves(), "jab kick throw spin ");
    profile.currentScence = CurrentScence::GamePlay;
    // Moves are stored in lower case. The empty entry keeps kick in the second slot, whereas the
    // slots past the end of the list are emptied.
    ride(5, {"Uppercut", "", "Head Butt"});
    EXPECT_EQ(profile.RecordLevel(), 5);
    EXPECT_EQ(Moves(), "uppercut kick head butt  ") << "no move at a place leaves its slot alone";
    EXPECT_EQ(GamePrefs::GetString("recordMove2_Chap1"), "head butt");
    profile.SetCustomGameData();
    EXPECT_EQ(profile.customGameData.playerMoves, (std::vector<std::string>{"uppercut", "kick", "head butt"}));

    profile.SetEnemiesKilled(30);
    profile.SetBossKilled(2);
    profile.SetBonusDamageRevival(2);
    profile.SetRoll(1);
    profile.SetReturnRecordOffer(1);
    EXPECT_FALSE(profile.CanReturnToRecord()) << "this run goes on";
    // Ends the run: its floor and kills go into the best values, and its own counters return to
    // zero.
    profile.ClearDataNew();
    EXPECT_EQ(profile.CurrentLevel() + profile.BonusDamageRevival() + profile.Roll() + profile.LevelHero(), 0);
    EXPECT_EQ(profile.HighLestFloor(), 5);
    EXPECT_EQ(profile.EnemiesKillMax(), 30);
    EXPECT_EQ(profile.BossKillMax(), 2);
    EXPECT_EQ(Moves(), "jab kick throw spin ");

    ride(3, {"Jab"});
    EXPECT_EQ(profile.RecordLevel(), 5) << "only a better one counts";
    profile.SetCurrentLevel(0);
    EXPECT_TRUE(profile.CanReturnToRecord());
    // Inside the sandbox no return is offered, and neither the eighth level nor the reset reaches
    // the player's own record.
    GamePrefs::BeginSandbox();
    EXPECT_FALSE(profile.CanReturnToRecord());
    ride(8, {"Jab"});
    profile.ClearDataNew();
    GamePrefs::EndSandbox();
    EXPECT_EQ(profile.RecordLevel(), 5) << "friends' runs are not the player's own";
    profile.ApplyReturnToRecord();
    EXPECT_EQ(profile.CurrentLevel(), 5);
    EXPECT_EQ(Moves(), "uppercut kick head butt  ");
    EXPECT_EQ(profile.Roll(), 1);
    EXPECT_EQ(profile.ReturnRecordOffer(), 0);

    ride(10, {"Uppercut"});
    EXPECT_EQ(profile.RecordLevel(), 5) << "a finished tower is no record";
    profile.SetBonusDamageRevival(4);
    profile.SetCurrentHP(3);
    // Moves on to the next tower. The revival bonus is carried over, but at most 3: the 4 becomes
    // 3 here, and a 2 stays 2 at the end of the test.
    profile.ClearDataEndGame();
    EXPECT_EQ(profile.CurrentChap(), 1);
    EXPECT_EQ(profile.Difficult(), 1);
    EXPECT_EQ(profile.BonusDamageRevival(), 3);
    EXPECT_EQ(profile.HighLestFloor(), 10);
    EXPECT_EQ(Moves(), "jab kick throw spin ");
    // Read from the store with -1 as fallback, so that a written 0 differs from a missing key.
    EXPECT_EQ(GamePrefs::GetInt("currentLevel", -1), 0);
    EXPECT_EQ(GamePrefs::GetInt("recordLevel_Chap1", -1), 0);
    EXPECT_EQ(GamePrefs::GetInt("_roll_Chap1", -1), 0) << "a new run begins there";
    EXPECT_EQ(GamePrefs::GetFloat("currentHp_Chap1", -1), 0) << "and nobody is hurt";
    EXPECT_EQ(profile.Roll(), 1) << "he goes on";
    ride(1, {"Jab"});
    EXPECT_EQ(GamePrefs::GetInt("recordLevel_Chap2"), 1);

    // Leaves a run at level 1 in chapter 1 with its own health and roll. Finishing chapter 0 later
    // has to find these, 8 and 0, rather than carry over 3 and 1.
    profile.SetCurrentHP(8);
    profile.SetRoll(0);
    profile.SetCurrentChap(0);
    EXPECT_EQ(profile.BonusDamageRevival(), 0) << "a new run begins here: nobody was revived in it";
    profile.SetCurrentHP(3);
    profile.SetRoll(1);
    profile.ClearDataEndGame();
    EXPECT_EQ(profile.CurrentLevel(), 1) << "a run waits there";
    EXPECT_EQ(profile.CurrentHP(), 8) << "and nobody else's wounds are its";
    EXPECT_EQ(profile.BonusDamageRevival(), 3) << "he was revived there";
    EXPECT_EQ(profile.Roll(), 0);
    for (int tower = 0; tower < 3; ++tower) profile.ClearDataEndGame();
    EXPECT_EQ(profile.CurrentChap(), 3) << "the last one repeats";

    profile.SetCurrentChap(0);
    profile.SetBonusDamageRevival(2);
    profile.ClearDataEndGame();
    EXPECT_EQ(profile.BonusDamageRevival(), 2) << "he goes on, and no run waits in the next one";
}

TEST_F(DataManagerTest, Dates) {
    const LocalTime none, day = local_days(2024y / 5 / 6), moment = day + 19h + 8min + 9s;
    // Slashed dates are read month first unless that is impossible: 13/05 is the 13th of May. The
    // offset of +07:00 turns 19:08:09 into 12:08:09 UTC, CH counts as PM, and 12 AM is hour 0.
    const std::map<std::string, LocalTime> texts = {
        {"2024-05-06", day},
        {"2024-05-06T19:08:09", moment},
        {"2024-05-06T19:08:09.1234567", moment},
        {"2024-05-06T19:08:09.1234567+07:00", GameClock::ToLocal(sys_days(2024y / 5 / 6) + 12h + 8min + 9s)},
        {"05/06/2024 19:08:09", moment},
        {"5/6/2024 7:08:09 PM", moment},
        {"5/6/2024 7:08:09 CH", moment},
        {"13/05/2024", day + days(7)},
        {"5/6/2024 12:08:09 AM", day + 8min + 9s},
        {"", none},
        {"yesterday", none},
        {"2024-02-30", none},
    };
    for (const auto& [text, expected] : texts) EXPECT_EQ(DataManager::ParseSavedDate(text, none), expected) << text;

    EXPECT_EQ(DataManager::DateText(local_days(2024y / 5 / 6)), "2024-05-06");

    Start();
    // Only the form with leading zeros counts here: 2024-5-6 gives -1 like no date at all, while a
    // date in the future gives 0 instead of a negative number.
    for (const auto& [date, expected] : std::map<std::string, int>{
             {DataManager::DateText(GameClock::Today() - days(400)), 400},
             {DataManager::DateText(GameClock::Today() + days(30)), 0},  // the clock was set back
             {"2024-5-6", -1},
             {"soon", -1},
             {"", -1},
         }) {
        GamePrefs::SetString("installDate", date);
        EXPECT_EQ(Profile().DaysSinceInstall(), expected) << date;
    }
    GamePrefs::SetString("_timeGift", "soon");
    Profile().LoadTimeDailyGift();
    EXPECT_EQ(Profile().dateLastTimeGift, LocalTime());
}

TEST_F(DataManagerTest, TrustedTime) {
    Start();
    DataManager& profile = Profile();
    std::string answers;
    // Notes + for an answer and - for a failure, so the string also shows their order and that
    // neither came twice.
    const auto ask = [&] {
        profile.StartRoutine(profile.GetInternetTime([&] { answers += '+'; }, [&] { answers += '-'; }));
    };
    ask();
    EXPECT_EQ(answers, "-") << "nobody to ask";
    EXPECT_TRUE(profile.DateTimeNowIsDeviceClock);
    EXPECT_EQ(profile.DateTimeNow, LocalTime()) << "no gift is due by the clock of the device";
    DataManager::Answer answer;
    profile.fetchInternetTime = [&](DataManager::Answer onUtc, std::function<void()>) { answer = std::move(onUtc); };
    ask();
    World().Run(0.1f);
    EXPECT_EQ(answers, "-");
    const UtcTime time = sys_days(2030y / 1 / 2) + 3h;
    answer(time);
    World().Frame();
    EXPECT_EQ(answers, "-+");
    EXPECT_EQ(profile.DateTimeNow, GameClock::ToLocal(time));
    EXPECT_FALSE(profile.DateTimeNowIsDeviceClock);
    ask();
    Quit();
    // The callback outlives the profile that asked, and must not touch it any more.
    answer(time);  // too late, and nobody minds
}

TEST_F(DataManagerTest, TheWayIntoTheElevatorOpensInRealTime) {
    Start();
    DataManager& profile = Profile();
    Time::SetScale(0);
    profile.DelayElevator(1);
    World().Run(0.6f);
    // At 0.6 of 1 second, with game time standing still. A new beginning would end at 1.6, but the
    // way has to be open at 1.2.
    profile.DelayElevator(1);  // does not begin anew
    EXPECT_FALSE(profile.delayElevator);
    World().Run(0.6f);
    EXPECT_TRUE(profile.delayElevator);
    EXPECT_EQ(profile.timeHappy, 0);
    Time::SetScale(1);
}

}  // namespace
