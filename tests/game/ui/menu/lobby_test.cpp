// The menu as its player finds it: the lobby, the heroes, the gifts, and what opens by itself.
#include <gtest/gtest.h>

#include <random>

#include "engine/render/camera.h"
#include "engine/ui/event_system.h"
#include "engine/window/screen.h"
#include "game/foundation/device_platform.h"
#include "game/meta/gifts/daily_gift_manager.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/meta/heroes/skin_hero_ui.h"
#include "game/online/ads_toast.h"
#include "game/online/leaderboard/player_profile_popup.h"
#include "game/save/data_manager.h"
#include "game/save/effect_reward.h"
#include "game/tower/elevator/elevator_enter_key_hint.h"
#include "game/ui/load_scene.h"
#include "game/ui/menu/menu_aspect_fit.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/menu/menu_free_roam.h"
#include "game/ui/menu/menu_popup_coordinator.h"
#include "tests/asked.h"
#include "tests/game/app/pictures.h"

using namespace game;

namespace {

// Plays the menu scene frame by frame and checks what its player would meet there, from walking
// and riding to wages, popups and the gift calendar. Each test of this fixture gets a game of its
// own, already half a second old, then feeds input or calls the menu's singletons, lets time pass
// with Run or Frame, and reads the scene, the saved data and the focus. Input and effects need
// those frames, so a check placed before them reads the old state. Two tests at the end start
// their own game instead, one for random play and one for the scaling of wide sheets.
class Lobby : public testing::Test {
protected:
    // The member below is built before this body runs, so the scene already exists here; the half
    // second lets it come up before a test touches it.
    Lobby() { game.Run(0.5f); }

    // Null means either that no object of this name lies below the menu's owner or that it is
    // inactive, itself or through a parent. A check that something is not shown therefore also
    // passes for a name that does not exist, so keep these names in step with the scene.
    static SceneObject* Shown(const std::string& name) {
        SceneObject* const object = MenuControl::Instance()->Owner().FindBelow(name);
        return object && object->IsActiveInHierarchy() ? object : nullptr;
    }
    // Asks for the character on every call instead of keeping him, so it still holds in tests that
    // load the scene again.
    static float HeroX() { return MenuControl::Instance()->Character()->Unit()->Position().x; }

    tests::Played game{"MenuSceneQuillmoor"};
};

// The same key is held twice for half a second: with the menu up the hero must stay within 0.1 of
// his place, with the menu hidden he must get more than 0.5 further. After that he goes to the
// elevator, and the keys E and Escape are tried both below a window and without one.
TEST_F(Lobby, OneWalksAboutAndIntoTheElevator) {
    game.Hold(Key::D, true);
    const float before = HeroX();
    game.Run(0.5f);
    EXPECT_NEAR(HeroX(), before, 0.1f) << "the menu's keys move no hero";
    game.Hold(Key::D, false);
    // Hiding the menu hands the keys over from the buttons to the hero, and showing it again hands
    // them back, which is what the two checks of IsNavigating hold on to.
    MenuControl::Instance()->HideUI(true);
    EXPECT_FALSE(EventSystem::IsNavigating());
    EXPECT_EQ(GamePrefs::GetInt(SavedKeys::menuViewHintSeen), 1);
    game.Hold(Key::D, true);
    game.Run(0.5f);
    game.Hold(Key::D, false);
    EXPECT_GT(HeroX(), before + 0.5f);
    MenuControl::Instance()->HideUI(false);
    EXPECT_TRUE(EventSystem::IsNavigating());

    MenuControl::Instance()->HideUI(true);
    game.Hold(Key::D, true);
    // At most 200 frames, so a hero who is blocked ends the loop instead of hanging the test; the
    // check behind it tells which of the two happened.
    for (int i = 0; i < 200 && HeroX() < 3; ++i) game.Frame();
    game.Hold(Key::D, false);
    EXPECT_GE(HeroX(), 3);
    PlayerProfilePopup::Show();  // he has clicked a name on the board of the week
    game.Run(0.3f);
    game.Tap(Key::E);
    game.Run(0.3f);
    EXPECT_FALSE(MenuFreeRoam::IsRiding()) << "below a window";
    // This Escape is meant for the popup. Only once it is gone may E start the ride, and the next
    // Escape then comes too late to bring the menu back.
    game.Tap(Key::Escape);
    game.Run(0.3f);
    game.Tap(Key::E);
    game.Run(0.3f);
    game.Tap(Key::Escape);
    EXPECT_TRUE(Shown("Leave Office")) << "he is on his way: the menu does not come back";
    for (int i = 0; i < 600 && Scenes::Active()->Name() != "BuildingScene"; ++i) game.Frame();
    EXPECT_EQ(Scenes::Active()->Name(), "BuildingScene");
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(Lobby, AControllerAloneLeadsHimIntoTheElevator) {
    Input::PlugController(0);
    MenuControl::Instance()->HideUI(true);
    game.Run(0.1f);
    // The stick keeps its last value until it is fed again, so one call walks him through the
    // whole loop and the zero below stops him. The button further down is never let go, as the
    // change of scene ends the test.
    Input::FeedController(0, ControllerStick::Left, {1, 0});
    for (int i = 0; i < 200 && HeroX() < 3; ++i) game.Frame();
    Input::FeedController(0, ControllerStick::Left, {0, 0});
    game.Frame();
    EXPECT_EQ(ElevatorEnterKeyHint::Instance()->Text(), "Press \"A\" to enter the elevator");
    Input::FeedController(0, ControllerButton::Action1, true);
    for (int i = 0; i < 600 && Scenes::Active()->Name() != "BuildingScene"; ++i) game.Frame();
    EXPECT_EQ(Scenes::Active()->Name(), "BuildingScene");
}

TEST_F(Lobby, WhoseControllerFallsAsleepReadsWhichKeysLeadHimAbout) {
    // Compares whole texts over all labels found, so the test depends on the wording but not on
    // which object carries the hint.
    const auto isRead = [](const std::string& words) {
        const std::vector<Label*> all = Scenes::FindAll<Label>();
        return std::any_of(all.begin(), all.end(), [&](const Label* label) { return label->Text() == words; });
    };
    Input::PlugController(0);
    game.Frame();
    MenuControl::Instance()->HideUI(true);
    game.Run(2);
    EXPECT_TRUE(isRead("Use the joystick to move around and explore"));
    // The menu stays hidden while the controller goes, so the hint has to change its words in the
    // middle of the walk and not just when the walk begins.
    Input::UnplugController(0);
    game.Run(2);
    EXPECT_TRUE(isRead("Press A and D to move and explore"));
}

TEST_F(Lobby, HeStaysInThePictureWhereverHeWalks) {
    MenuControl::Instance()->HideUI(true);
    for (const tests::ScreenShape& shape : tests::ScreenShapes) {
        SCOPED_TRACE(shape.mark);
        shape.Show();
        for (const Key way : {Key::A, Key::D}) {
            game.Hold(way, true);
            game.Run(5);
            game.Hold(way, false);
            // The hero's place as a share of the picture's width, to hold one limit for every
            // shape: on a screen 1280 wide, pixel 640 gives 0.5, and he must stay between about 26
            // and 1254. The scene is not loaded again between shapes, so each walk starts where
            // the last one ended.
            const float place = Camera::Main()->WorldToScreen({HeroX(), 1, 0}).x / static_cast<float>(shape.size.x);
            EXPECT_GT(place, 0.02f);
            EXPECT_LT(place, 0.98f);
        }
    }
}

TEST_F(Lobby, TheCounterWaitsForTheFirstCoin) {
    game.Run(1);
    const Label& counter = *Shown("Coins")->GetComponentInChildren<Label>();
    const std::string before = counter.Text();
    DataManager::Instance()->SetCoin(DataManager::Instance()->Coin() + 500);
    // Looked up only after the coins were raised, since that is what brings the effect about. The
    // loop uses the reference as its condition: as long as this object lives the counter must show
    // the old sum, and it gets at most 120 frames to go.
    const Ref<SceneObject> first = &Scenes::Find<EffectReward>()->Owner();
    for (int i = 0; i < 120 && first; ++i) {
        EXPECT_EQ(counter.Text(), before);
        game.Frame();
    }
    game.Run(0.7f);
    EXPECT_EQ(counter.Text(), std::to_string(DataManager::Instance()->Coin()) + "$");
    // This is 2^24 + 1, the first whole number that a 32-bit float cannot hold. A counter that
    // passed through a float would end on 16777216$.
    DataManager::Instance()->SetCoin(16777217);
    game.Run(4);
    EXPECT_EQ(counter.Text(), "16777217$") << "each of them counts";
}

TEST_F(Lobby, AFingerLeadsHimAndFindsTheWayBack) {
    DevicePlatform::SetIsDesktopMode(false);
    MenuControl::Instance()->HideUI(true);
    game.Run(0.3f);
    const float before = HeroX();
    const Vec2 screen(Screen::Size());
    const SceneObject& stick = *Shown("joystick")->FindChild("Stick");
    const float place = stick.Position().x;
    // The safe area now begins 100 pixels in from the left, and the stick must move by as much,
    // give or take one. The full area is put back before the finger comes, because the touches
    // below are aimed at shares of the whole screen.
    Screen::SetSafeArea({100, 0, screen.x - 100, screen.y});
    game.Frame();
    EXPECT_NEAR(stick.Position().x, place + 100, 1) << "beside a notch";
    Screen::SetSafeArea({0, 0, screen.x, screen.y});
    game.Frame();
    // Turns shares of the screen into pixels, so 0.15 of a width of 1280 is pixel 192. Feeding the
    // same finger again while it is down moves it: from 0.15 to 0.22 is a drag of about 90 pixels
    // to the right, held for 0.8 seconds.
    const auto touch = [&](Vec2 share, bool isDown) { Input::FeedTouch(0, share * screen, isDown); };
    touch({0.15f, 0.2f}, true);
    game.Run(0.1f);
    touch({0.22f, 0.21f}, true);
    game.Run(0.8f);
    EXPECT_GT(HeroX(), before + 0.5f);
    touch({0.22f, 0.21f}, false);
    game.Run(0.1f);
    // Asserted, because the tap that follows is aimed at a fixed place and would prove nothing if
    // the button were not there.
    ASSERT_TRUE(Shown("Leave Office"));
    touch({0.1f, 0.92f}, true);
    game.Run(0.1f);
    touch({0.1f, 0.92f}, false);
    game.Run(0.1f);
    EXPECT_FALSE(MenuFreeRoam::IsActive());
    EXPECT_FALSE(Shown("joystick"));
    // The mode was set through a static call and not through this test's game, so it is put back
    // for whatever runs next.
    DevicePlatform::SetIsDesktopMode(true);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(Lobby, HeroesAreLookedAtEquippedAndSentHome) {
    DataManager& profile = *DataManager::Instance();
    // Both calls come before the screen is opened, which must then start on the current hero, 3,
    // without anybody choosing him.
    profile.listHeroData[3].SetStatus(1);
    profile.SetCurrentHero(3);
    SkinHeroManager& screen = *SkinHeroManager::Instance();
    screen.Show(true);
    game.Run(0.5f);
    EXPECT_EQ(screen.selectedHero, 3);
    EXPECT_FALSE(Shown("Equip"));
    ASSERT_TRUE(Shown("Unequip"));
    // The first tap sends him home and puts Equip where Unequip was. The second one, 0.34 seconds
    // later, lands on that new button and must not take him back, so the current hero has to stay
    // 0.
    game.TapTwice(*Shown("Unequip"), /*pause*/ 0.34f);
    EXPECT_EQ(profile.CurrentHero(), 0);
    EXPECT_TRUE(Shown("Equip")) << "in the same place";
    // Hero 4 was given no status, unlike hero 3 above, so Equip must leave the current hero as he
    // is.
    screen.SetSelected(4);
    screen.Equip();
    EXPECT_EQ(profile.CurrentHero(), 0) << "he works elsewhere";
    EXPECT_TRUE(Shown("Locked"));
    EXPECT_FALSE(Shown("Unlock")) << "his offer was not made yet";
    screen.SetSelected(0);
    EXPECT_FALSE(Shown("Unequip")) << "one can't leave oneself";
    screen.Show(false);
    game.Frame();
    EXPECT_TRUE(Shown("Heroes"));
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

// The row slides under his finger.
TEST_F(Lobby, WhoeverTapsAHeroTwiceStillSeesHim) {
    SkinHeroManager& screen = *SkinHeroManager::Instance();
    screen.Show(true);
    game.Run(1);
    const auto cards = Scenes::FindAll<SkinHeroUI>();
    // Searched by index, so the order in which the cards are found does not matter. The result is
    // used without a check, so a card with index 2 has to exist.
    const auto card = std::find_if(cards.begin(), cards.end(), [](const SkinHeroUI* one) { return one->index == 2; });
    game.TapTwice((*card)->Owner(), /*pause*/ 0.25f);
    game.Run(1);
    EXPECT_EQ(screen.selectedHero, 2);
}

TEST_F(Lobby, ATouchOnTheBagShowsThePayslip) {
    DataManager& profile = *DataManager::Instance();
    profile.listMissionData[8].SetValue(2);  // he has a desk and a computer
    // Loaded again so that the lobby starts up with the mission's new value.
    Scenes::Load("MenuSceneQuillmoor");
    game.Run(0.5f);
    // 9000 seconds, of which the wages below count two full hours; the half hour that is left over
    // pays nothing.
    profile.SetTimeWorking(2.5f * 3600);
    profile.CaculatorRewardWorking();
    // Changed after the reward was worked out, yet the payslip must go by the coins of hero 1. So
    // the wage follows whoever is the hero when it is shown and collected.
    profile.SetCurrentHero(1);  // who works for less
    game.Run(0.4f);
    const SceneObject& bag = *SkinHeroManager::Instance()->textWorking->FindChild("Marker");
    ASSERT_TRUE(bag.IsActiveInHierarchy());
    const Vec2 place(Camera::Main()->WorldToScreen(bag.Position()));
    Input::FeedTouch(0, place, true);
    game.Frame();
    Input::FeedTouch(0, place, false);
    game.Run(0.3f);
    ASSERT_TRUE(Shown("Work Reward"));
    // The coins are read before the click. The slip's text and the sum added afterwards are both
    // held against the same wages, so what is promised is also what is paid.
    const int before = profile.Coin(), wages = 2 * profile.listHeroData[1].coin;
    EXPECT_EQ(Shown("Work Reward")->FindBelow("Coins")->GetComponentInChildren<Label>()->Text(),
              "x" + std::to_string(wages));
    EventSystem::Click(*Shown("Work Reward")->FindBelow("Collect"));
    game.Run(0.3f);
    EXPECT_EQ(profile.Coin(), before + wages);
    EXPECT_FALSE(Shown("Work Reward"));
    EXPECT_FALSE(bag.IsActiveInHierarchy());
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(Lobby, WagesCanBeTakenWithoutInternet) {
    DataManager& profile = *DataManager::Instance();
    profile.listMissionData[8].SetValue(2);
    const UtcTime now = GameClock::UtcNow();
    bool hasInternet = true;
    // One visit to the menu, with the internet's clock a given number of hours after the start of
    // the test. The callback stays in the profile after this lambda returns, so it copies `later`,
    // while it reads `hasInternet` by reference and so follows each later change of it.
    const auto come = [&](std::chrono::hours later) {
        profile.fetchInternetTime = [&, later](DataManager::Answer answer, const std::function<void()>& fail) {
            hasInternet ? answer(now + later) : fail();
        };
        Scenes::Load("MenuSceneQuillmoor");
        game.Run(0.3f);
    };
    come(std::chrono::hours(0));
    profile.SetTimeWorking(2.5f * 3600);
    hasInternet = false;
    come(std::chrono::hours(5));
    EXPECT_TRUE(SkinHeroManager::Instance()->textWorking->FindChild("Marker")->IsActiveInHierarchy());
    hasInternet = true;  // a moment too late
    const int before = profile.Coin();
    // Taken twice in a row, but the coins may rise by one wage only: two hours' worth for the 2.5
    // that were set.
    for (int taps = 0; taps < 2; ++taps) SkinHeroManager::Instance()->GetRewardWorking(0);
    EXPECT_EQ(profile.Coin(), before + 2 * profile.listHeroData[0].coin);
    come(std::chrono::hours(5));
    // The first visit was answered with hour 0 and this one with hour 5, which makes 18000
    // seconds. The visit without internet in between must not have used them up.
    EXPECT_NEAR(profile.TimeWorking(), 5 * 3600, 5) << "the hours that nobody could count";
}

TEST_F(Lobby, NobodyHidesWhatHeHasEarned) {
    DataManager& profile = *DataManager::Instance();
    for (const BuildingData& room : profile.listBuildingData) room.ShowRoom();
    profile.listMissionData[8].SetValue(2);
    for (const int chapter : {0, 1, 2, 3}) {
        SCOPED_TRACE(chapter);
        // The chapter is stored before the load, so each round brings up the menu of that chapter
        // with all its rooms shown.
        profile.SetCurrentChap(chapter);
        Scenes::Load("MenuSceneQuillmoor");
        game.Run(2);
        constexpr float halfAPlateAndAHead = 1.2f;
        // The distance counts to either side: with the plate at 2, a hero at 0.5 is 1.5 away and
        // passes, one at 1 does not.
        EXPECT_GT(std::fabs(HeroX() - SkinHeroManager::Instance()->textWorking->Position().x), halfAPlateAndAHead);
    }
}

TEST_F(Lobby, HeroesAreChosenWithKeysAlone) {
    GamePrefs::SetInt(SavedKeys::heroSkinTutorialSeen, 1);
    game.Tap(Key::UpArrow);
    // Goes right and up by turns, at most five steps, and stops once the button is reached, so
    // small changes of the layout do not break the test. The frame after each tap lets the
    // selection move.
    for (int i = 0; i < 5 && EventSystem::Selected() != Shown("Heroes"); ++i) {
        game.Tap(i % 2 == 0 ? Key::RightArrow : Key::UpArrow);
        game.Frame();
    }
    ASSERT_EQ(EventSystem::Selected(), Shown("Heroes"));
    game.Tap(Key::Return);
    game.Run(0.5f);
    ASSERT_TRUE(SkinHeroManager::Instance()->IsOpen());
    // The focus has to jump into the screen that opened. From there one step to the right and
    // Return choose hero 1, and closing the screen must give the focus back to the button that
    // opened it.
    EXPECT_EQ(EventSystem::Selected(), Shown("Me"));
    game.Tap(Key::RightArrow);
    game.Frame();
    game.Tap(Key::Return);
    game.Run(1);
    EXPECT_EQ(SkinHeroManager::Instance()->selectedHero, 1);
    for (int i = 0; i < 4 && EventSystem::Selected() != Shown("Equip"); ++i) {
        game.Tap(Key::UpArrow);
        game.Frame();
    }
    game.Tap(Key::Return);
    game.Run(0.3f);
    EXPECT_EQ(DataManager::Instance()->CurrentHero(), 1);
    SkinHeroManager::Instance()->Show(false);
    game.Frame();
    EXPECT_EQ(EventSystem::Selected(), Shown("Heroes"));
}

TEST_F(Lobby, OneButtonLeadsRoundThroughTheChaptersThatAreOpen) {
    DataManager& profile = *DataManager::Instance();
    const auto next = [&] {
        MenuControl::Instance()->ClickBtChap();
        return profile.CurrentChap();
    };
    // With 1 the round is 0, 1 and back to 0. With 9 it takes in all four chapters and still turns
    // back after 3, so a high value opens no fifth.
    profile.SetDifficult(1);
    for (const int chapter : {1, 0}) EXPECT_EQ(next(), chapter);
    profile.SetDifficult(9);
    for (const int chapter : {1, 2, 3, 0}) EXPECT_EQ(next(), chapter);
}

TEST_F(Lobby, OnePopupAVisitAndNoneWhileSomethingGoesOn) {
    DataManager::Instance()->showPopup = 1;  // he has played on this first day
    MenuControl::Instance()->HideUI(true);
    game.Run(3);
    EXPECT_FALSE(Shown("Daily Gift"));
    // The gift was held back and not dropped: it must open within 0.2 seconds of the menu's
    // return. After it is closed, three more seconds must bring no second popup in the same visit.
    MenuControl::Instance()->HideUI(false);
    game.Run(0.2f);
    ASSERT_TRUE(Shown("Daily Gift"));
    DailyGiftManager::Instance()->Show(false);
    game.Run(3);
    EXPECT_FALSE(Shown("Daily Gift"));
    // Holds for one menu only; the visit itself has to clear the flag, so the one after it may
    // show a popup again.
    MenuPopupCoordinator::SuppressNextMenu = true;
    LoadScene::Open(LoadScene::Menu);
    game.Run(1);
    EXPECT_FALSE(MenuPopupCoordinator::SuppressNextMenu);
    LoadScene::Open(LoadScene::Menu);  // no gift is due, and no hero on offer
    game.Run(3);
    EXPECT_TRUE(Shown("Shop"));
    LoadScene::Open(LoadScene::Menu);
    game.Run(0.5f);
    // He starts to play half a second into the visit, and the shop that the last visit opened must
    // then stay away.
    MenuControl::Instance()->TapToPlay();
    game.Run(1);
    EXPECT_FALSE(Shown("Shop")) << "he is on his way";
    EXPECT_EQ(GamePrefs::GetInt("MenuPopupLast_4"), 1);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

// After the hero of the first week the calendar turns over, and after that of the second there is nothing left to take.
TEST_F(Lobby, KeysStayInTheCalendar) {
    for (const int day : {6, 13}) {
        SCOPED_TRACE(day);
        DataManager::Instance()->SetDailyGift(day);
        // Forgets when the last gift was taken, so that one is due in both rounds.
        DataManager::Instance()->dateLastTimeGift = {};
        DailyGiftManager::Instance()->Show(true);
        game.Run(0.5f);
        const auto press = [&] {
            game.Tap(Key::Space);
            game.Run(0.5f);
        };
        // Up to two presses may be needed until the gift is taken, and the loop stops at the first
        // that counts, so no press is left over to close the calendar early. The day then goes
        // from 6 to 7, or from 13 to 14.
        for (int i = 0; i < 2 && DataManager::Instance()->DailyGift() == day; ++i) press();
        ASSERT_EQ(DataManager::Instance()->DailyGift(), day + 1);
        EXPECT_TRUE(Shown("Daily Gift"));
        const SceneObject* const selected = EventSystem::Selected();
        EXPECT_TRUE(selected && selected->IsBelow(*Shown("Daily Gift"))) << "he sees where he is";
        for (int i = 0; i < 2 && Shown("Daily Gift"); ++i) press();
        EXPECT_FALSE(Shown("Daily Gift")) << "he closes it, and does not play below it";
    }
}

// Somebody who presses anything, anywhere. LOBBY_SEEDS=100 has more of them.
TEST(LobbyFool, DoesNoHarm) {
    for (int seed = 0; seed < tests::Asked("LOBBY_SEEDS", 4); ++seed) {
        SCOPED_TRACE(seed);
        tests::Played game("MenuSceneQuillmoor");
        std::mt19937 dice(static_cast<uint32_t>(seed));  // his own: the game's stay the game's
        // Both ends are included, so number(0, 10) reaches all 11 keys below and has to grow with
        // that list, and number(0, 12) == 0 is one chance in 13. The standard leaves the
        // distribution's method to the library, so a seed repeats its run only with the same one.
        const auto number = [&dice](int least, int most) { return std::uniform_int_distribution(least, most)(dice); };
        game.Frame();
        DataManager::Instance()->SetCoinDefault(5000);
        DataManager::Instance()->SetNumHammer(50);
        // Seeds 0 to 3 visit the four chapters in turn. Money and chapter are set on the running
        // game, and the scene is then loaded again to start with them.
        DataManager::Instance()->SetCurrentChap(seed % 4);
        Scenes::Load("MenuSceneQuillmoor");
        constexpr Key keys[] = {Key::A,      Key::D,         Key::W,          Key::S,       Key::E,        Key::Return,
                                Key::Escape, Key::LeftArrow, Key::RightArrow, Key::UpArrow, Key::DownArrow};
        for (int i = 0; i < 3000; ++i) {
            if (number(0, 12) == 0) {
                const Vec2 place(number(0, Screen::Size().x), number(0, Screen::Size().y));
                Input::FeedTouch(0, place, true);
                game.Frame();
                Input::FeedTouch(0, place, false);
            }
            // About one frame in 21 presses or releases a random key, so keys stay down for a
            // while and several may be held at once.
            if (number(0, 20) == 0) game.Hold(keys[number(0, 10)], number(0, 1) == 1);
            game.Frame();
            if (Scenes::Active()->Name() == "MenuSceneQuillmoor") continue;
            Scenes::Load("MenuSceneQuillmoor");  // he has found the way into a run
            game.Run(0.2f);
        }
        // Messages with this one beginning are dropped before the comparison; anything else that
        // the game complained of fails the seed.
        std::erase_if(game.problems,
                      [](const std::string& text) { return text.starts_with("[MenuControl] Hero khong"); });
        EXPECT_EQ(game.problems, std::vector<std::string>());
    }
}

TEST(MenuAspectFit, GrowsOnWideScreensOnly) {
    struct Case {
        float width, scale;
    };
    tests::Played game("Practice");
    game.Frame();
    // Each parent is 1000 high. The expected scales fit width / 2000, kept between 1 and 1.3: 2200
    // gives 1.1 and 2600 gives 1.3, while 3000 would give 1.5 and is held at 1.3.
    for (const Case c : {Case{1777, 1}, Case{2200, 1.1f}, Case{2600, 1.3f}, Case{3000, 1.3f}}) {
        SCOPED_TRACE(c.width);
        SceneObject& parent = SceneObject::Create("Parent");
        RectTransform::Of(parent).SetSizeDelta({c.width, 1000});
        SceneObject& sheet = SceneObject::Create("Sheet", &parent);
        RectTransform::Of(sheet).Stretch();
        sheet.AddComponent<MenuAspectFit>();
        game.Frame();
        EXPECT_NEAR(sheet.LocalScale().x, c.scale, 0.001f);
        // The sheet has to become narrower by as much as it is scaled up: at 2600 it must be 2000
        // wide, since 2000 * 1.3 fills the parent again.
        EXPECT_NEAR(RectTransform::Of(sheet).Size().x * c.scale, c.width, 0.1f) << "it covers what it did";
    }
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

}  // namespace
