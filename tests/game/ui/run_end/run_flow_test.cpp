/*
 * Plays the game from scene to scene and checks what follows a fight: revival, dismissal with pay,
 * chapter endings, notices between levels and the way to the menu or into the next run. The
 * fixture owns a played game that begins in Boot. A test mostly waits for the tower, sets up the
 * profile, calls the screens' singletons or taps keys, then looks at the screen, the purse and the
 * time scale. Time passes through Frame and Run, so many effects need frames after the call.
 * Profile and static counters outlast a change of scene.
 */
#include <gtest/gtest.h>

#include "engine/render/motion_blur.h"
#include "engine/services/adverts.h"
#include "engine/services/device.h"
#include "engine/services/store_review.h"
#include "engine/storage/settings.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/combat/health.h"
#include "game/combat/presents/item_support_unstoppable.h"
#include "game/combat/special/special_abilities.h"
#include "game/combat/time_manager.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/meta/heroes/switch_hero_control.h"
#include "game/online/house_advert.h"
#include "game/online/record_banner.h"
#include "game/progression/experience.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/player_promotion.h"
#include "game/save/data_manager.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/player_manager.h"
#include "game/ui/load_scene.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/run_end/game_over_ui.h"
#include "game/ui/run_end/return_record_transition.h"
#include "game/ui/settings/disable_light_for_better_performance.h"
#include "game/ui/settings/pause_menu.h"
#include "tests/asked.h"
#include "tests/game/app/played.h"

using namespace game;

namespace {

// Videos that last until the test ends them.
struct HeldAdverts : engine::Adverts {
    // The list belongs to the test, because the adverts object itself is handed over to the
    // engine. In each pair first ends the video with its reward and second lets it fail.
    std::vector<std::pair<std::function<void()>, std::function<void()>>>& shown;
    explicit HeldAdverts(decltype(shown) list) : shown(list) {}
    bool IsReady(engine::Advert) override { return true; }
    // Answers before it returns, so a test need not let frames pass until a video is loaded.
    void Load(engine::Advert, std::function<void(bool)> answer) override { answer(true); }
    void Show(engine::Advert, const std::string&, std::function<void()> done,
              std::function<void(bool)> failed) override {
        // A failure is reported as one of a video that had already begun, which is the harder
        // case: the player has left the question by then.
        shown.emplace_back(done, [failed] { failed(/*wasShown*/ true); });
    }
    void ShowBanner(bool) override {}
};

// What counts here is IsOnline; it makes a won level end in the "No Internet" notice where the
// rating question would stand.
struct PhoneOutOfReach : engine::Device {
    std::string Model() override { return "Phone"; }
    int MemoryMegabytes() override { return 4096; }
    int ProcessorCount() override { return 4; }
    int64_t MillisecondsSinceBoot() override { return 0; }
    bool IsOnline() override { return false; }
};

// Claims to have a form but refuses the request for it, so that RateYes has to fall back on
// OpenPage. The link is kept in page for the test to look at.
struct PhoneStore : engine::StoreReview {
    bool HasForm() const override { return true; }
    void RequestFlow(Answer answer) override { answer("NotSignedIn"); }
    void LaunchFlow(Answer answer) override { answer(""); }
    void OpenPage(const std::string& link) override { page = link; }
    std::string page;
};

// googletest builds the fixture anew for each test, so a game in one test does not go on in the
// next.
class RunFlow : public testing::Test {
protected:
    tests::Played game{"Boot"};

    // Goes frame by frame until the named scene is active and the loader is idle, or the given
    // seconds of game time are over. If that scene is already active and the switch has not begun,
    // it returns at once; whoever reloads the same scene must run a moment first. A failed
    // assertion here leaves the helper but not the test.
    void WaitForScene(const std::string& name, float seconds) {
        for (float t = 0; t < seconds && (Scenes::Active()->Name() != name || LoadScene::Instance()->IsLoading());
             t += tests::Played::FrameTime)
            game.Frame();
        ASSERT_EQ(Scenes::Active()->Name(), name);
        game.Run(0.2f);
    }
    // Paths start at the object that carries GameOverUI, so this may be called just where that
    // singleton exists.
    static SceneObject* Find(const std::string& path) { return GameOverUI::Instance()->Owner().FindChild(path); }
    // A child counts as shown when its parents are active too. A path that leads nowhere gives
    // false, the same as a hidden object.
    static bool IsShown(const std::string& path) {
        const SceneObject* const screen = Find(path);
        return screen && screen->IsActiveInHierarchy();
    }
    // Brings death about without a blow: the health is emptied and the game over routine started
    // by hand. The routine needs time, so the tests let about two seconds pass before they expect
    // "Revive Screen".
    void KillHero() {
        Health& health = *game.Hero().Health();
        health.SetCurrentHealth(0);
        GameOverUI& screen = *GameOverUI::Instance();
        screen.StartRoutine(screen.GameOverSetup());
    }
};

}  // namespace

// The first pass through Boot finds no saved launch key and leads to the tower. The tower leaves
// the key behind, and the second pass ends in the menu.
TEST_F(RunFlow, FirstStartFightsAndLaterOnesComeToTheMenu) {
    WaitForScene("BuildingScene", 8);
    EXPECT_TRUE(engine::Settings::HasKey(LoadScene::HasLaunchedBeforeKey)) << "the next start would fight too";
    LoadScene::Open(LoadScene::Boot);  // some ways lead there
    game.Run(0.5f);
    WaitForScene("MenuSceneQuillmoor", 8);
    ASSERT_TRUE(MenuControl::Instance());
    MenuControl::Instance()->TapToPlay();
    // This tap falls into the switch that the first one began. The tower must still come, at the
    // usual speed and with nothing entered in game.problems.
    MenuControl::Instance()->TapToPlay();
    WaitForScene("BuildingScene", 10);
    EXPECT_FALSE(MenuControl::Instance());
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(RunFlow, TheMenuHasItsMusicBackAfterARun) {
    // The written-out std::pair gives the list its element type, so the second entry can do with
    // plain braces. The order matters as well: the check after the loop speaks of the menu, which
    // has to come last.
    for (const auto& [scene, music] : {std::pair{"BuildingScene", "office"}, {"MenuSceneQuillmoor", "menu"}}) {
        Scenes::Load(scene);
        game.Run(4);
        EXPECT_TRUE(game.Hears(music)) << scene;
    }
    EXPECT_FALSE(game.Hears("office"));
}

TEST_F(RunFlow, EveryChapterHasItsOwnLastWords) {
    WaitForScene("BuildingScene", 8);
    // The help that comes to a hero who stands about would stop the time and ask.
    for (const ItemSupportUnstoppable* const help : Scenes::FindAll<ItemSupportUnstoppable>()) Destroy(&help->Owner());
    DataManager::Instance()->SetCurrentChap(1);
    const WeeklyLeaderboard::RecordLine line;
    // The banner is put up just before the ending so that the ending has something to clear away.
    RecordBanner::Show(102, 105, /*weeklyOnly*/ false, &line);
    GameOverUI::Instance()->EscapeLogic();
    game.Run(0.5f);
    // Half a second into the ending the banner is still there; at two seconds it must be gone,
    // since the chapter's words are up by then.
    EXPECT_TRUE(RecordBanner::IsShown());
    game.Run(1.5f);
    EXPECT_FALSE(RecordBanner::IsShown()) << "it would lie over them";
    // Chapter 1 has a screen of its own, and the general one must not come up beside it.
    EXPECT_TRUE(IsShown("Ending Prison"));
    EXPECT_FALSE(IsShown("Ending"));
    WaitForScene("MenuSceneQuillmoor", 15);
    // The ending itself moves the profile on, from chapter 1 to 2, by the time the menu is
    // reached.
    EXPECT_EQ(DataManager::Instance()->CurrentChap(), 2);
}

TEST_F(RunFlow, AfterTheLastTowerHeIsAskedWhatHeWants) {
    WaitForScene("BuildingScene", 8);
    for (const ItemSupportUnstoppable* const help : Scenes::FindAll<ItemSupportUnstoppable>()) Destroy(&help->Owner());
    DataManager& profile = *DataManager::Instance();
    profile.SetCurrentChap(3);
    // CountFloor as the level stands for a tower climbed to its end.
    profile.SetCurrentLevel(profile.CountFloor);
    GameOverUI::Instance()->EscapeLogic();
    game.Run(8.5f);
    // The win has to be in the profile long before the question comes: it is looked for at 8.5 s,
    // the question at 8.5 + 11 = 19.5 s. Whoever leaves in between loses nothing.
    EXPECT_EQ(profile.CurrentLevel(), 0) << "he could quit now: the tower is done";
    EXPECT_EQ(OfficeArchitype::FirstDay().GetTrophy(), 0) << "and won";
    EXPECT_FALSE(IsShown("Victory Screen/First Choice"));
    game.Run(11);
    ASSERT_TRUE(IsShown("Victory Screen/First Choice"));
    EXPECT_FALSE(IsShown("Ending White House")) << "it would cover the question";
    game.Tap(engine::Key::Return);  // for more money
    WaitForScene("New Game", 5);
    // The answer is handed to the next scene through GamePrefs, not through an object, since the
    // screen that asked is gone by then.
    EXPECT_EQ(GamePrefs::GetInt("MinimumWage"), 1);
}

// EscapeLogic is not called here: the profile alone says that the last tower is done, as after a
// quit. The menu has to draw the right conclusion from chapter 3 and the full floor count.
TEST_F(RunFlow, WhoQuitsAfterTheLastTowerMayAskForMoreMoneyAllTheSame) {
    WaitForScene("BuildingScene", 8);
    DataManager& profile = *DataManager::Instance();
    profile.SetCurrentChap(3);
    profile.SetCurrentLevel(profile.CountFloor);
    // The second round shows that the first visit does not use the right up, and that it does not
    // add up either: the wage stays at 1.
    for (int start = 0; start < 2; ++start) {
        Scenes::Load("MenuSceneQuillmoor");
        game.Run(0.5f);
        Scenes::Load("New Game");
        game.Run(0.5f);
        EXPECT_EQ(UnlockManager::Instance()->minimumWage, 1);
    }
}

TEST_F(RunFlow, BossesStayBeatenUntilTheRunIsOver) {
    WaitForScene("BuildingScene", 8);
    // Leaves the tower and enters it again, so that the promotion state is taken from what was
    // saved and not from what the static counter happens to hold.
    const auto comeBack = [&] {
        for (const char* const scene : {"MenuSceneQuillmoor", "BuildingScene"}) {
            Scenes::Load(scene);
            game.Run(0.2f);
        }
    };
    DataManager::Instance()->SetCurrentLevel(9);
    PlayerPromotion::bossesDefeated = 2;
    // Fixes the count at 2. The next line makes it 3 and that is even saved, yet after coming back
    // 2 is expected: a boss counts for good once he has been left behind.
    PlayerPromotion::Instance()->LeaveBossesBehind();
    ++PlayerPromotion::bossesDefeated;
    PlayerPromotion::Instance()->SavePlayerPromotion();
    comeBack();
    EXPECT_EQ(PlayerPromotion::bossesDefeated, 2) << "the third waits for him again";
    // With the run's data cleared, the bosses left behind are forgotten too, and the count starts
    // from 0.
    DataManager::Instance()->ClearDataNew();
    comeBack();
    EXPECT_EQ(PlayerPromotion::bossesDefeated, 0);
}

TEST_F(RunFlow, WhoIsNewInHisFileIsToldBeforeHePlaysAgain) {
    WaitForScene("BuildingScene", 8);
    // Sets the two career counters before the death, because the end of the run decides by them
    // what is new. GameDie is called directly, so the clock of the revival question need not run
    // out.
    const auto fall = [&](int promotions, int bosses) {
        PlayerPromotion::overallPromotionLevel = promotions;
        PlayerPromotion::bossesDefeated = bosses;
        KillHero();
        game.Run(3);
        GameOverUI::Instance()->GameDie();
    };
    engine::Settings::SetInt(SavedKeys::throughNightmare, 1);  // or he would dream first
    // Five promotions without a boss are enough for a new worker, and PLAY AGAIN leads through the
    // page that tells of him.
    fall(5, 0);
    GameOverUI::Instance()->PlayAgain();
    game.Run(0.3f);
    WaitForScene("New In Your File", 8);
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
    game.Run(0.5f);
    for (int press = 0; press < 2; ++press) {  // the first shows him where he is
        game.Tap(engine::Key::Return);
        game.Run(0.4f);
    }
    WaitForScene("Worker Choice", 5);
    game.Run(0.5f);
    // One step to the right leads from the worker who is selected first to the new one, whom the
    // check below expects in the player's slot.
    game.Tap(engine::Key::RightArrow);
    game.Run(0.2f);
    game.Tap(engine::Key::Return);
    WaitForScene("BuildingScene", 8);
    EXPECT_EQ(GameProgressManager::CurrentGameState()->Player(0)->architype.Get(), &OfficeArchitype::TheTemp());

    // The promotions stay at 5, so what is new this time comes from the six bosses. Home skips the
    // page that would tell of it, and the custom game must be open nevertheless.
    fall(5, 6);
    GameOverUI::Instance()->Home();
    game.Run(0.3f);
    WaitForScene("MenuSceneQuillmoor", 8);
    EXPECT_TRUE(UnlockManager::IsCustomGameOpen()) << "given, though not told";
}

// A real blow is used instead of KillHero, since the fall of the body is what is being timed.
TEST_F(RunFlow, HeLiesOnTheFloorBeforeAnybodyAsksForCoins) {
    WaitForScene("BuildingScene", 8);
    game.Run(2);
    Damage blow(nullptr, 1000, DamageType::Melee);
    blow.damagePoint = game.Hero().Position();
    game.Hero().Health()->TakeDamage(blow);
    // Stops at the first frame that shows the question, so the height below is measured at that
    // very moment and not after some further falling.
    for (float t = 0; t < 5 && !IsShown("Revive Screen"); t += tests::Played::FrameTime) game.Frame();
    ASSERT_TRUE(IsShown("Revive Screen"));
    EXPECT_LT(game.Hero().Position().y, 0.4f);
}

// The special and the question both want to set the time scale. The special starts first and must
// not bring the speed back up while the question stands.
TEST_F(RunFlow, TheWorldCreepsBehindTheQuestionAlsoAfterASpecial) {
    WaitForScene("BuildingScene", 8);
    SpecialAbilities::Instance()->CocaineTimeSlow(9);
    game.Run(0.2f);
    KillHero();
    game.Run(3.5f);
    ASSERT_TRUE(IsShown("Revive Screen"));
    EXPECT_LT(engine::Time::Scale(), 0.1f);
}

TEST_F(RunFlow, HasteFindsTheButtonsBeforeTheClockRunsOut) {
    WaitForScene("BuildingScene", 8);
    KillHero();
    // Starts to tap on the first frame of the question; the four taps take about 1.4 s together,
    // well before the clock would end it.
    for (float t = 0; t < 5 && !IsShown("Revive Screen"); t += tests::Played::FrameTime) game.Frame();
    for (int tap = 0; tap < 4; ++tap) {
        game.Tap(engine::Key::RightArrow);
        game.Run(0.35f);
    }
    EXPECT_TRUE(engine::EventSystem::Selected());
}

TEST_F(RunFlow, WhoFallsMayComeBackForCoinsAndElseIsDismissedWithHisPay) {
    WaitForScene("BuildingScene", 8);
    DataManager& profile = *DataManager::Instance();
    // Exactly one revival can be paid, so the purse must be empty afterwards and the second death
    // finds no coins.
    profile.SetCoin(GameOverUI::RevivalPrice);
    const float strength = game.Hero().Health()->damageBonus;
    KillHero();
    game.Run(2.3f);
    ASSERT_TRUE(IsShown("Revive Screen"));
    GameOverUI::Instance()->ContinueCoin();
    game.Run(0.5f);
    Damage blow(nullptr, 1000, DamageType::Melee);
    // The blow comes half a second after the revival and would otherwise kill. Coming back also
    // adds 2 to the damage bonus, which is compared with the strength noted before the death.
    game.Hero().Health()->TakeDamage(blow);  // nothing hurts him for a moment
    EXPECT_FLOAT_EQ(game.Hero().Health()->damageBonus, strength + 2);
    EXPECT_TRUE(game.Hero().IsAlive());
    EXPECT_EQ(profile.Coin(), 0);
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
    // The slow motion of the question shrinks the physics step along with the scale, so both have
    // to be put back.
    EXPECT_FLOAT_EQ(engine::Time::Step(), 0.01f) << "he would run at half his speed";

    profile.SetCoinRun(201);
    profile.SetRecordLevel(4);
    KillHero();
    game.Run(2.3f);
    GameOverUI::Instance()->ContinueCoin();  // he has none left
    EXPECT_FALSE(game.Hero().IsAlive());
    // Nobody answers any more, so the question's own clock has to lead to "Game Die": 2.3 + 5.5 =
    // 7.8 s after the fall.
    game.Run(5.5f);
    ASSERT_TRUE(IsShown("Game Die"));
    EXPECT_TRUE(game.Hears("game_over"));
    EXPECT_FALSE(IsShown("Revive Screen"));
    EXPECT_EQ(GameOverUI::Instance()->coinsRunReward, 201);
    EXPECT_EQ(GameOverUI::Instance()->rewardMultiplier, 3);
    EXPECT_EQ(profile.ReturnRecordOffer(), 1) << "he may begin the next run where he once got to";
    // With a record left, the next run would open with "Return To Record", and the choice of moves
    // expected below would not be the first thing asked.
    profile.SetRecordLevel(0);
    const int before = profile.Coin();
    GameOverUI::Instance()->X2Reward();
    GameOverUI::Instance()->X2Reward();  // two quick taps pay once
    game.Run(16);
    // 201 coins with multiplier 3 bring two further shares on top of the purse: 201 × 2 = 402. Had
    // the second tap paid too, it would be 804.
    EXPECT_EQ(profile.Coin(), before + 402);

    GameOverUI::Instance()->PlayAgain();
    game.Run(0.3f);
    WaitForScene("BuildingScene", 8);
    EXPECT_TRUE(game.Hero().IsAlive());
    game.Run(1);
    ASSERT_TRUE(IsShown("Move Bar Screen/Fight Or Roll")) << "a new run, and another choice of moves";
    for (int press = 0; press < 2; ++press) {  // the first shows him where he is
        game.Tap(engine::Key::Return);
        game.Run(0.7f);
    }
    EXPECT_FALSE(IsShown("Move Bar Screen/Fight Or Roll")) << "keys are enough";
    game.Run(1);
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

// PLAY comes to where he has gone home.
TEST_F(RunFlow, WhoeverTapsTwiceReadsTheNoticeAndGetsHome) {
    WaitForScene("BuildingScene", 8);
    KillHero();
    // Waits for the button and not just for the screen around it, as the two need not appear
    // together.
    for (float t = 0; t < 8 && !IsShown("Revive Screen/Resign"); t += tests::Played::FrameTime) game.Frame();
    game.Run(0.6f);
    game.TapTwice(*Find("Revive Screen/Resign"));
    game.Run(1);
    ASSERT_TRUE(IsShown("Game Die"));
    game.TapTwice(*Find("Game Die/Buttons/bt home"));
    // WaitForScene would be content with the first sight of the menu. Five seconds later he must
    // still be there, not on his way back to the tower.
    game.Run(5);
    EXPECT_EQ(Scenes::Active()->Name(), "MenuSceneQuillmoor");
}

TEST_F(RunFlow, WhoeverPressesPlayAgainTwiceMayStillReturnToHisRecord) {
    WaitForScene("BuildingScene", 8);
    engine::Settings::SetInt(SavedKeys::throughNightmare, 1);  // or he would dream first
    DataManager::Instance()->SetRecordLevel(5);
    KillHero();
    game.Run(3);
    GameOverUI::Instance()->GameDie();
    GameOverUI::Instance()->PlayAgain();
    // The tower is already the active scene, so without this moment WaitForScene would return
    // before the reload has begun.
    game.Run(0.3f);
    WaitForScene("BuildingScene", 8);
    ASSERT_TRUE(IsShown("Return To Record"));
    // Three hurried presses within about a second, as from somebody still hammering on PLAY AGAIN,
    // must not answer the question for him.
    for (int press = 0; press < 3; ++press) {
        game.Tap(engine::Key::Return);
        game.Run(0.3f);
    }
    EXPECT_TRUE(IsShown("Return To Record"));
}

TEST_F(RunFlow, ALookThatWasOnlyTriedMayGoWhileHeIsBackFromTheDead) {
    WaitForScene("BuildingScene", 8);
    DataManager::Instance()->SetCoin(2 * GameOverUI::RevivalPrice);
    SwitchHeroControl& look = *game.Hero().GetComponentInChildren<SwitchHeroControl>();
    look.SetHero(1, /*isTrial*/ true, /*isMain*/ false);
    // The purse holds two revivals. The first round takes the tried look away; in the second,
    // ReturnHero meets a hero who already has his own look back.
    for (int death = 0; death < 2; ++death) {
        KillHero();
        game.Run(2.3f);
        GameOverUI::Instance()->ContinueCoin();
        game.Run(0.5f);
        look.ReturnHero();  // as at the next ride
        EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
        // Lets the protection and effects of the revival run on for a while, with the hero kept
        // alive so that no enemy ends the round early.
        for (int frame = 0; frame < 240; ++frame) {
            game.KeepHeroAlive();
            game.Frame();
        }
    }
}

TEST_F(RunFlow, AVideoPaysAlsoWhoHasGoneHome) {
    WaitForScene("BuildingScene", 8);
    std::vector<std::pair<std::function<void()>, std::function<void()>>> videos;
    // The held video stays open until the test calls its callback, which leaves time to change the
    // scene under it.
    engine::Adverts::Use(std::make_unique<HeldAdverts>(videos));
    DataManager::Instance()->SetCoinRun(50);
    KillHero();
    game.Run(2.3f);
    GameOverUI::Instance()->GameDie();
    GameOverUI::Instance()->X2Reward();
    GameOverUI::Instance()->Home();
    game.Run(0.2f);
    WaitForScene("MenuSceneQuillmoor", 8);
    const int before = DataManager::Instance()->Coin();
    // The reward arrives after the screen that asked for it has gone with its scene, so the
    // callback must not depend on that screen. at() makes the test fail if no video was shown.
    videos.at(0).first();
    // Four times the run's 50 coins, counted from what the purse held on reaching the menu.
    EXPECT_EQ(DataManager::Instance()->Coin(), before + 200);
}

TEST_F(RunFlow, ImpatientKeysPressNothingBelowAPoster) {
    WaitForScene("BuildingScene", 8);
    DataManager::Instance()->SetCoinRun(50);
    KillHero();
    game.Run(2.3f);
    GameOverUI::Instance()->GameDie();
    game.Run(1);
    game.Tap(engine::Key::RightArrow);  // he plays with keys, which begin at PLAY AGAIN
    game.LeadKeysTo(*game.Shown("bt X2Reward"));
    // The first press opens the poster. The others must end there and not reach the buttons
    // beneath, which would pay again or change the scene.
    for (int press = 0; press < 4; ++press) {
        game.Tap(engine::Key::Space);
        game.Run(0.4f);
    }
    EXPECT_TRUE(HouseAdvert::IsShown());
    EXPECT_FALSE(LoadScene::Instance()->IsLoading());
    EXPECT_TRUE(IsShown("Game Die"));
}

TEST_F(RunFlow, EachDeathIsAnsweredOnce) {
    WaitForScene("BuildingScene", 8);
    std::vector<std::pair<std::function<void()>, std::function<void()>>> videos;
    engine::Adverts::Use(std::make_unique<HeldAdverts>(videos));
    DataManager& profile = *DataManager::Instance();
    GameOverUI& screen = *GameOverUI::Instance();
    // Enough for two revivals, so if ContinueCoin takes nothing below, it is not for want of
    // coins.
    profile.SetCoin(2 * GameOverUI::RevivalPrice);
    const auto fall = [&] {
        KillHero();
        game.Run(2.2f);
        ASSERT_TRUE(IsShown("Revive Screen"));
    };

    fall();
    screen.Continue();
    // Once the first answer has started a video, three more follow at once. One video and an
    // untouched purse show that they were refused.
    screen.Continue();
    screen.ContinueCoin();  // not while the video runs
    screen.GameDie();
    EXPECT_EQ(videos.size(), 1u);
    EXPECT_EQ(profile.Coin(), 2 * GameOverUI::RevivalPrice);
    // 2.2 + 6 = 8.2 s after the fall, longer than an unanswered question lasts, and still nothing
    // may end the run.
    game.Run(6);
    EXPECT_FALSE(IsShown("Game Die")) << "the clock stands while he watches";
    videos[0].first();
    game.Run(1);
    EXPECT_TRUE(game.Hero().IsAlive());
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
    // A clock left over from the question would strike in these seconds and dismiss a living hero.
    game.Run(4);
    EXPECT_FALSE(IsShown("Game Die"));

    fall();
    screen.Continue();
    // The notice is expected without a frame in between: the failure itself must end the run.
    videos[1].second();  // it failed
    ASSERT_TRUE(IsShown("Game Die"));
    // Set after the run was closed, as a mark: if the late callback or the second GameDie closed
    // it again, the 7 would be gone.
    profile.SetCoinRun(7);
    videos[1].first();  // late, and wrong
    screen.GameDie();
    EXPECT_FALSE(game.Hero().IsAlive());
    EXPECT_EQ(profile.CoinRun(), 7) << "the run was cleared twice";
}

TEST_F(RunFlow, TheAlarmDoesNotLieOverAPromotion) {
    WaitForScene("BuildingScene", 8);
    DataManager::Instance()->SetCurrentLevel(4);
    GameOverUI::Instance()->AlarmBoss();
    game.Run(0.5f);
    EXPECT_TRUE(IsShown("Boss Alarm"));
    // The alarm is still up when the promotion comes, and the promotion has to take it down.
    Experience::Instance()->ReceivePromotion(/*reduceXP*/ false);
    game.Run(0.5f);
    EXPECT_FALSE(IsShown("Boss Alarm"));
}

TEST_F(RunFlow, NoticesBetweenLevelsKeepTheTimeForAfterwards) {
    WaitForScene("BuildingScene", 8);
    GameOverUI& screen = *GameOverUI::Instance();
    DataManager::Instance()->SetRate(0);
    DataManager::Instance()->SetCurrentLevel(4);
    screen.GameWin();
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1) << "nothing to ask on this level";
    EXPECT_TRUE(IsShown("Level Cleared"));
    // The sound is not yet heard within the call to GameWin; it takes a frame to begin.
    game.Frame();
    EXPECT_TRUE(game.Hears("level_up"));
    TimeManager::Instance()->FreezeTime();
    // The notice has to go away although game time stands still, so its end cannot hang on scaled
    // time.
    game.Run(2);
    EXPECT_FALSE(IsShown("Level Cleared")) << "it would stand behind the break";
    TimeManager::Instance()->UnfreezeTime();

    DataManager::Instance()->SetCurrentLevel(5);
    screen.GameWin();
    EXPECT_FALSE(IsShown("Rating")) << "there is no store to rate it in";
    engine::StoreReview::Use(std::make_unique<PhoneStore>());
    // One Escape must close the notice, give the time back and leave the pause menu shut. The 0.3
    // s before the press keep it apart from the moment the notice opened.
    const auto escapeCloses = [&](const char* question) {
        SCOPED_TRACE(question);
        ASSERT_TRUE(IsShown(question));
        EXPECT_FLOAT_EQ(engine::Time::Scale(), 0);
        game.Run(0.3f);
        game.Tap(engine::Key::Escape);
        game.Run(0.2f);
        EXPECT_FALSE(IsShown(question));
        EXPECT_FALSE(PauseMenu::Instance()->isPaused) << "one press does one thing";
        EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
    };
    screen.GameWin();
    // The second win meets the question already open. If it stopped the time once more, the single
    // Escape below would not bring the scale back to 1.
    screen.GameWin();
    escapeCloses("Rating");
    screen.RateYes();
    game.Frame();
    // The cast holds because this test has put the PhoneStore there itself.
    EXPECT_NE(static_cast<PhoneStore&>(engine::StoreReview::Get()).page, "") << "its form has failed";
    // RateYes counts as an answer, so the rating is set back or GameWin would not ask again.
    DataManager::Instance()->SetRate(0);
    screen.GameWin();
    screen.RateOff();
    escapeCloses("Rating Declined");
    engine::Device::Use(std::make_unique<PhoneOutOfReach>());
    screen.GameWin();
    escapeCloses("No Internet");
    game.Tap(engine::Key::Escape);
    EXPECT_TRUE(PauseMenu::Instance()->isPaused);
    game.Frame();
    game.Tap(engine::Key::Escape);
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);

    // Switched on directly, so the panel itself has to stop the time and give it back, without
    // help from PauseMenu.
    Find("Settings Panel")->SetActive(true);  // by the button in the corner
    game.Run(0.5f);
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 0);
    game.Tap(engine::Key::Escape);
    game.Run(0.5f);
    EXPECT_FALSE(IsShown("Settings Panel"));
    EXPECT_FALSE(PauseMenu::Instance()->isPaused);
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);

    game.Tap(engine::Key::Escape);
    Find("Pause Screen")->GetComponent<DisableLightForBetterPerformance>()->ToggleSettingsPanel(true);
    game.Run(0.5f);
    ASSERT_TRUE(IsShown("Pause Screen/Folder/Graphics Panel"));
    // Asks the camera afresh each time, so it sees what the click has changed.
    const auto isBlurred = [] { return engine::Camera::Main()->GetComponent<engine::MotionBlur>()->IsEnabled(); };
    EXPECT_TRUE(isBlurred());
    engine::EventSystem::Click(*Find("Pause Screen/Folder/Graphics Panel/Steady Picture"));
    EXPECT_FALSE(isBlurred());
    game.Tap(engine::Key::Escape);  // leads back one step at a time
    EXPECT_FALSE(IsShown("Pause Screen/Folder/Graphics Panel"));
    EXPECT_TRUE(PauseMenu::Instance()->isPaused);
    game.Frame();
    game.Tap(engine::Key::Escape);
    EXPECT_FALSE(PauseMenu::Instance()->isPaused);
}

TEST_F(RunFlow, TheLastWishDuringASwitchIsFollowed) {
    WaitForScene("BuildingScene", 8);
    // Two wishes for the tower are overtaken by one for the menu before a frame has passed; the
    // menu must win.
    LoadScene::Open(LoadScene::GamePlay);
    LoadScene::Open(LoadScene::GamePlay);
    LoadScene::Open(LoadScene::Menu);
    WaitForScene("MenuSceneQuillmoor", 8);
    Scenes::Load(LoadScene::GamePlay);  // past the loader, while it waits
    LoadScene::Open(LoadScene::Menu);
    // Loads past the loader on both sides of a wish made through it. The last call counts, and the
    // loader must not stay stuck in its waiting state.
    Scenes::Load(LoadScene::GamePlay);
    game.Run(1);
    EXPECT_FALSE(LoadScene::Instance()->IsLoading());
    EXPECT_EQ(Scenes::Active()->Name(), "BuildingScene");
}

TEST_F(RunFlow, AVideoBringsHimBackToHisRecord) {
    WaitForScene("BuildingScene", 8);
    DataManager& profile = *DataManager::Instance();
    profile.SetRecordLevel(5);
    profile.SetReturnRecordOffer(1);
    profile.SetItemUnstoppableUnlocked(1);  // else the first one may lie before the elevator, and stop the time
    profile.SetCurrentLevel(0);
    profile.SetRoll(0);
    profile.SetSkipFightOrRollFirstRun(0);
    LoadScene::Open(LoadScene::GamePlay);
    game.Run(0.3f);
    WaitForScene("BuildingScene", 8);
    game.Run(1);
    ASSERT_TRUE(IsShown("Return To Record"));
    EXPECT_EQ(Find("Return To Record/Sheet/Floor/Text")->GetComponent<engine::Label>()->Text(), "RECORD: FLOOR 16");
    EXPECT_LT(engine::Time::Scale(), 0.5f);
    // Raises the button's event directly, so neither focus nor the state of the keys matters here.
    Find("Return To Record/Sheet/Yes")->GetComponent<engine::Button>()->Clicked().Raise();
    game.Run(16);  // the video
    float depth = 0;
    // Notes how deep he stands, every tenth of a second, until the light returns; depth is then
    // his place just before the reveal. If the reveal were already over, depth would stay 0 and
    // the check would fail.
    for (float t = 0; t < 9 && ReturnRecordTransition::IsRevealPending(); t += 0.1f) {
        depth = game.Hero().Position().z;
        game.Run(0.1f);
    }
    EXPECT_GT(depth, 3) << "he left the elevator in the dark";
    game.Run(3);
    EXPECT_FALSE(ReturnRecordTransition::IsRevealPending());
    EXPECT_EQ(profile.CurrentLevel(), 5);
    // The offer is used up by the return, so the next run does not begin with the same question.
    EXPECT_EQ(profile.ReturnRecordOffer(), 0);
    EXPECT_NEAR(game.Hero().Position().z, 0, 0.5f);
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
    EXPECT_EQ(Scenes::Find<ReturnRecordTransition>(), nullptr);
}

TEST_F(RunFlow, TwoGoUpTogetherAndOneMayGoOnAlone) {
    WaitForScene("BuildingScene", 8);
    LoadScene::Open(LoadScene::Menu);
    game.Run(0.2f);
    WaitForScene("MenuSceneQuillmoor", 8);
    // These two settings would make the tower ask a single player to fight or roll. With two, the
    // time must run on without a question.
    DataManager::Instance()->SetRoll(0);
    DataManager::Instance()->SetSkipFightOrRollFirstRun(0);
    MenuControl::Instance()->PlayTogether();
    WaitForScene("BuildingScene", 10);
    game.Run(2);
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1) << "nobody is asked anything";
    PlayerManager& team = *PlayerManager::Instance();
    ASSERT_EQ(team.players.size(), 2u);
    const auto strikeDown = [&](Unit& player) {
        Damage blow(nullptr, 10000, DamageType::Force);
        blow.damagePoint = player.Position();
        player.Health()->TakeDamage(blow);
    };

    strikeDown(*team.players[0]);
    game.Run(6);
    // The fallen one has to leave the list, which is how the game knows that somebody still
    // fights.
    ASSERT_EQ(team.players.size(), 1u);
    EXPECT_FALSE(IsShown("Revive Screen")) << "the other one fights on";
    team.StartRoutine(team.SpawnPlayer(LevelGenerator::Instance()->GetFloor(0)));  // as every elevator does
    game.Run(1);
    ASSERT_EQ(team.players.size(), 2u);

    // Strikes the last in the list until the question comes or nobody is left. GameOverUI is
    // checked first because IsShown cannot do without it.
    while (!team.players.empty() && GameOverUI::Instance() && !IsShown("Revive Screen")) {
        strikeDown(*team.players.back());
        game.Run(3);
    }
    DataManager::Instance()->SetCoin(GameOverUI::RevivalPrice);
    GameOverUI::Instance()->ContinueCoin();
    game.Run(1);
    EXPECT_TRUE(game.Hero().IsAlive());
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);

    // Leaves from a stopped game, so the menu and the next run show whether the pause was undone
    // on the way.
    PauseMenu::Instance()->TogglePauseMenu();
    game.Run(0.2f);
    LoadScene::Open(LoadScene::Menu);
    game.Run(0.2f);
    WaitForScene("MenuSceneQuillmoor", 8);
    MenuControl::Instance()->TapToPlay();
    WaitForScene("BuildingScene", 10);
    // The second player must not linger from the shared run.
    EXPECT_EQ(PlayerManager::Instance()->players.size(), 1u) << "whoever plays alone next, is alone";
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

// Round after round through all the screens: everything is there once, at the usual speed, and nothing is left behind.
//     ROUNDS=50 build/play/test_game_fight --gtest_filter=RunFlow.Goes*
TEST_F(RunFlow, GoesRoundAfterRound) {
    WaitForScene("BuildingScene", 8);
    size_t survivors = 0;
    // Three rounds by default, one for each way out: home, upgrade, play again.
    for (int round = 0; round < tests::Asked("ROUNDS", 3); ++round) {
        SCOPED_TRACE(round);
        if (Scenes::Active()->Index() == LoadScene::Menu) {
            EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
            EXPECT_FLOAT_EQ(engine::Time::Step(), 0.01f);
            // Counts the root objects that outlive a change of scene. The first visit to the menu
            // sets the measure, with 0 meaning none yet, and later visits must find the same
            // number. With three rounds that is one comparison, at the start of the third.
            const size_t now = Scenes::Survivors().Roots().size();
            EXPECT_TRUE(survivors == 0 || survivors == now) << survivors << " objects survived, now " << now;
            survivors = now;
            MenuControl::Instance()->TapToPlay();
            WaitForScene("BuildingScene", 10);
        }
        game.Run(0.8f);
        // Whether the question comes depends on the earlier rounds, so it is answered if it is
        // there.
        if (IsShown("Return To Record"))
            Find("Return To Record/Sheet/No")->GetComponent<engine::Button>()->Clicked().Raise();
        game.Run(0.5f);
        if (IsShown("Move Bar Screen/Fight Or Roll")) MoveUIManager::Instance()->Fight();
        for (int frame = 0; frame < 120; ++frame) {
            game.FightOn();
            game.KeepHeroAlive();
        }
        game.Run(0.3f);  // a hard blow may have stopped the time for a moment
        EXPECT_GT(engine::Time::Scale(), 0.5f);
        EXPECT_EQ(Scenes::FindAll<GameOverUI>().size(), 1u);
        DataManager::Instance()->SetCoin(GameOverUI::RevivalPrice);
        // Two deaths with coins for one: the first is bought off, the second is left to the clock,
        // which leads to "Game Die" below.
        for (const bool comesBack : {true, false}) {
            KillHero();
            game.Run(2.3f);
            if (comesBack) GameOverUI::Instance()->ContinueCoin();
            game.Run(1);
            EXPECT_EQ(game.Hero().IsAlive(), comesBack);
        }
        game.Run(5);
        ASSERT_TRUE(IsShown("Game Die"));
        GameOverUI& screen = *GameOverUI::Instance();
        round % 3 == 0 ? screen.Home() : round % 3 == 1 ? screen.Upgrade() : screen.PlayAgain();
        game.Run(0.2f);
        // Upgrade leads to the menu as Home does; after PlayAgain the next round starts in the
        // tower and skips the checks made in the menu.
        WaitForScene(round % 3 == 2 ? "BuildingScene" : "MenuSceneQuillmoor", 8);
    }
    EXPECT_EQ(game.problems, std::vector<std::string>());
}
