// The board of the weekly race as players meet it: on the wall, and over the menu.
#include "game/online/leaderboard/weekly_board_poster.h"

#include <gtest/gtest.h>

#include "engine/assets/json.h"
#include "engine/storage/settings.h"
#include "game/meta/shop/shop_manager.h"
#include "game/online/ads_toast.h"
#include "game/online/leaderboard/weekly_board_build_button.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/menu/menu_free_roam.h"
#include "tests/game/online/leaderboard/race_in_menu.h"

using namespace game;

namespace {

// Each test has a menu of its own, where the board on the wall and the one in the window are told
// apart by name. The tests look them up anew each time, since loading a scene or closing the
// window takes the old objects away.
class WeeklyBoard : public testing::Test {
protected:
    static std::vector<WeeklyBoardPoster*> Boards() { return Scenes::FindAll<WeeklyBoardPoster>(); }
    // The wall's board bears ObjectName, and one with another name counts as the window's. Null
    // when there is none of that kind.
    static WeeklyBoardPoster* Find(bool inWindow) {
        for (WeeklyBoardPoster* const board : Boards())
            if ((board->Owner().GetName() != WeeklyBoardPoster::ObjectName) == inWindow) return board;
        return nullptr;
    }
    static WeeklyBoardPoster* OnWall() { return Find(false); }
    static WeeklyBoardPoster* InWindow() { return Find(true); }
    // Empty when it is not to be seen.
    static std::string Text(const WeeklyBoardPoster& board, const char* path) {
        const SceneObject* const label = board.Owner().FindChild(path);
        return label->IsActiveInHierarchy() ? label->GetComponent<Label>()->Text() : "";
    }
    void ComeBack() {
        MenuPopupCoordinator::SuppressNextMenu = true;
        Scenes::Load("MenuSceneQuillmoor");
        game.Run(0.2f);
    }
    void HangUp() {
        WeeklyBoardPoster::SetIsBuilt(true);
        // Without this mark the help would lie over the window at its first opening, as
        // OpensOnceAndExplainsItselfOnce shows.
        Settings::SetInt(SavedKeys::boardHelpSeen, 1);
        ComeBack();
    }
    void Open() {
        WeeklyBoardPoster::OpenPopup();
        game.Run(0.5f);
    }

    tests::RaceInMenu game;
};

TEST_F(WeeklyBoard, IsBuiltWithOneHammer) {
    DataManager& profile = *DataManager::Instance();
    // Looked up at each call, since building the board and loading the scene both change whether
    // there is a button.
    const auto button = [] { return Scenes::Find<WeeklyBoardBuildButton>(); };
    ASSERT_TRUE(button());
    EXPECT_EQ(button()->Owner().LocalScale(), Zero) << "first of all he needs a computer";
    game.BuildDeskAndComputer();
    game.Frame();
    EXPECT_EQ(button()->Owner().LocalScale(), One);

    profile.SetNumHammer(0);
    button()->OnClick();
    game.Run(0.5f);
    EXPECT_FALSE(WeeklyBoardPoster::IsBuilt());
    EXPECT_EQ(ShopManager::Instance()->ViewingPage(), ShopManager::HammerPage);
    ShopManager::Instance()->Show(false);

    profile.SetNumHammer(3);
    const int built = profile.MissionValue(Mission::ThingsBuilt);
    // Two clicks in a row may build and cost only once: 3 hammers become 2, and ThingsBuilt grows
    // by one. The choice is saved at once, while the board itself appears only later.
    button()->OnClick();
    button()->OnClick();
    EXPECT_TRUE(WeeklyBoardPoster::IsBuilt()) << "whoever leaves now keeps it";
    EXPECT_EQ(OnWall(), nullptr);
    game.Run(4);
    EXPECT_EQ(profile.NumHammer(), 2);
    EXPECT_EQ(profile.MissionValue(Mission::ThingsBuilt), built + 1);
    EXPECT_FALSE(button());
    ASSERT_TRUE(OnWall());
    EXPECT_NEAR(OnWall()->Owner().LossyScale().x * 720, 4, 0.01f);

    ComeBack();
    EXPECT_TRUE(OnWall());
    EXPECT_FALSE(button());
    // Unbuilt again, so that a missing button is due to the chapter and not to a board that has
    // been built.
    WeeklyBoardPoster::SetIsBuilt(false);
    profile.SetDifficult(1);
    profile.SetCurrentChap(1);
    ComeBack();
    EXPECT_FALSE(OnWall());
    EXPECT_FALSE(button()) << "later chapters have no room for it";
}

TEST_F(WeeklyBoard, SaysHowThingsStand) {
    HangUp();
    tests::RaceInMenu::Service& games = tests::RaceInMenu::Games();
    struct Case {
        const char* rule;
        std::function<void()> happens;
        std::string onWall, wallFoot, inWindow, foot;
        bool canBePressed = false;
    };
    // #2 is his place in the board of the race below, 30 the best that is set there, and 420 the
    // last of the milestones.
    const std::string progress = "<color=#FFD23F>#2</color>  ·  30 / 420 FLOORS";
    // The cases run in this order on one open window, and each starts from what the one before
    // left behind, so moving one changes what the next finds. CLAIM 2 is missing from the last
    // foot because he has signed in meanwhile and had his two hammers.
    const Case cases[] = {
        {"a guest", [] {}, "Race players worldwide every week!\nTap to join the race.", "JOIN NOW",
         "Race players worldwide every week!\nJoin with Google Play Games to see your rank and climb the board.",
         "JOIN NOW   CLAIM 2", true},
        {"the service asks him",
         [&] {
             // A silent service never calls back, so this sign-in is still open when the case
             // ends.
             games.isSilent = true;
             InWindow()->OnFooterClick();
         },
         "Signing in...", "JOINING...", "Signing in...", "JOINING..."},
        {"he has sent it away",
         [&] {
             games.isSilent = games.letsIn = false;
             // The unanswered sign-in has to run out before the footer can ask again. The second
             // run is long because a quick refusal is asked about again before the client gives
             // up.
             game.Run(26);
             InWindow()->OnFooterClick();
             game.Run(20);
         },
         "Race players worldwide every week!\nTap to join the race.", "JOIN NOW",
         "Sign-in was cancelled.\nTap JOIN NOW to try again.", "JOIN NOW   CLAIM 2", true},
        {"no connection",
         [&] {
             games.letsIn = true;
             // Sign-in works now, but both pages come back as none, which gives the first two
             // entries in the list of problems below.
             games.page.reset();
             InWindow()->OnFooterClick();
             game.Run(1);
         },
         "Leaderboard unavailable.\nTap to retry.", "CLIMB TO JOIN THIS WEEK'S RACE",
         "Leaderboard unavailable.\nCheck your connection and retry.", "RETRY", true},
        {"the board is on its way",
         [&] {
             // This load is never answered. The 16 seconds in the next case let it time out, which
             // gives the third entry below.
             games.isSilent = true;
             InWindow()->OnFooterClick();
         },
         "Loading...", "CLIMB TO JOIN THIS WEEK'S RACE", "Loading...", "CLIMB TO JOIN THIS WEEK'S RACE"},
        {"a new week",
         [&] {
             games.isSilent = false;
             games.page = tests::RaceInMenu::Board({}, 0);
             game.Run(16);
             game.LoadBoard();
         },
         "New week!\nBe the first to climb.", "CLIMB TO JOIN THIS WEEK'S RACE", "New week!\nBe the first to climb.",
         "CLIMB TO JOIN THIS WEEK'S RACE"},
        {"a race",
         [&] {
             tests::RaceInMenu::SetWeekBest(30);
             games.page = tests::RaceInMenu::Board({{"ana", "Ana", 33}, {"me", "Me", 30}, {"bob", "Bob", 3}}, 3);
             game.LoadBoard();
         },
         "", "YOU  " + progress, "", "YOU  " + progress},
        {"he has left it", WeeklyLeaderboard::SignOutLocal, "Race players worldwide every week!\nTap to join the race.",
         "JOIN NOW",
         "Race players worldwide every week!\nJoin with Google Play Games to see your rank and climb the board.",
         "JOIN NOW", true},
    };
    Open();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        c.happens();
        game.Run(0.1f);
        EXPECT_EQ(Text(*OnWall(), "Status"), c.onWall);
        EXPECT_EQ(Text(*OnWall(), "Footer/Text"), c.wallFoot);
        EXPECT_EQ(Text(*InWindow(), "Status"), c.inWindow);
        EXPECT_EQ(Text(*InWindow(), "Footer/Text"), c.foot);
        const SceneObject& window = InWindow()->Owner();
        EXPECT_EQ(window.FindChild("Footer")->GetComponent<Button>()->IsInteractable(), c.canBePressed);
        // The message and the rows take each other's place: rows are there exactly when there is
        // nothing to say.
        EXPECT_EQ(window.FindChild("Row 1")->IsActive(), c.inWindow.empty());
    }
    EXPECT_EQ(game.problems, std::vector<std::string>({"[WeeklyLeaderboard] top scores failed: ?",
                                                       "[WeeklyLeaderboard] scores around the player failed: ?",
                                                       "[WeeklyLeaderboard] load timeout (2 truy van chua tra ve)"}));
}

TEST_F(WeeklyBoard, RowsBelongToWhoeverClimbed) {
    HangUp();
    tests::RaceInMenu::SetWeekBest(30);
    // The second row has the player's own id, so it reads YOU instead of his name. The page is set
    // before SignIn, because signing in loads the board.
    tests::RaceInMenu::Games().page =
        tests::RaceInMenu::Board({{"x", "<size=900%>\n\nX", 60}, {"me", "Me", 30}, {"fire", "🔥 Bo 🔥", 3}}, /*total*/ 3);
    game.SignIn();
    Open();
    const WeeklyBoardPoster& board = *InWindow();
    const Label& forged = *board.Owner().FindChild("Row 1/Name")->GetComponent<Label>();
    EXPECT_LT(forged.WrittenSize().y, forged.GetRect().Size().y) << "a name must not grow over the board";
    EXPECT_EQ(Text(board, "Row 1/Floor"), "60 FLOORS");
    EXPECT_EQ(Text(board, "Row 2/Name"), "YOU");
    EXPECT_EQ(Text(board, "Row 3/Name"), "Bo") << "without what no font can write";
    EXPECT_EQ(Text(board, "Row 4/Name"), "Climb to claim this spot!");
    EXPECT_EQ(Text(board, "Row 10/Floor"), "-");
    // A best of 30 has reached the first milestone, so the one at 60 comes next.
    EXPECT_EQ(Text(board, "Next Reward"), "REWARD AT 60 FLOORS  ·  +3 HAMMERS");
}

TEST_F(WeeklyBoard, OpensOnceAndExplainsItselfOnce) {
    WeeklyBoardPoster::SetIsBuilt(true);
    ComeBack();
    game.Tap(Key::LeftArrow);  // he plays with keys
    OnWall()->Tap();
    OnWall()->Tap();
    game.Run(0.5f);
    // One on the wall and one in the window: the second tap must not open another.
    ASSERT_EQ(Boards().size(), 2u);
    const auto isExplained = [] { return InWindow()->Owner().Parent()->Parent()->FindChild("Help")->IsActive(); };
    EXPECT_TRUE(isExplained());
    EXPECT_EQ(game.Selected(), "Button OK") << "keys have what covers the rest";
    // The first Escape closes the help alone, and the window needs one more.
    game.Tap(Key::Escape);
    game.Run(0.3f);
    ASSERT_TRUE(InWindow());
    EXPECT_FALSE(isExplained());
    game.Tap(Key::Escape);
    OnWall()->Tap();  // while the old one still shrinks
    game.Run(0.5f);
    ASSERT_EQ(Boards().size(), 2u);
    EXPECT_FALSE(isExplained());
    EXPECT_EQ(game.Selected(), "Footer") << "to join is what a guest came for";
    // Full size shows that he did not get the window that was caught while shrinking.
    EXPECT_FLOAT_EQ(InWindow()->Owner().LocalScale().x, 1);
    game.Tap(Key::Escape);
    game.Run(0.3f);
    EXPECT_EQ(Boards().size(), 1u);
}

// As after a Sunday morning: he is signed in, the board that was there is last week's, and nobody has asked for a new
// one.
TEST_F(WeeklyBoard, AsksForTheBoardOfANewWeekByItself) {
    HangUp();
    tests::RaceInMenu::Service& games = tests::RaceInMenu::Games();
    games.page = tests::RaceInMenu::Board({{"ana", "Ana", 3}}, 1);
    // Set directly, without a sign-in or refresh from the test. The two loads counted below, one
    // for each page, must come from the game itself.
    games.isSignedIn = true;
    Open();
    game.Run(1);
    EXPECT_EQ(Text(*InWindow(), "Row 1/Name"), "Ana");
    EXPECT_EQ(Text(*OnWall(), "Row 1/Name"), "Ana");
    EXPECT_EQ(games.loads, 2) << "once for both";
}

TEST_F(WeeklyBoard, WhoWalksAboutMayLookAtItToo) {
    HangUp();
    // Hiding the menu starts the free walk, so Escape now has two things it could close: the
    // window and the walk.
    MenuControl::Instance()->HideUI(true);
    game.Run(0.5f);
    OnWall()->Tap();
    game.Run(0.5f);
    game.Tap(Key::Escape);
    game.Run(0.5f);
    EXPECT_FALSE(InWindow());
    EXPECT_TRUE(MenuFreeRoam::IsActive()) << "one press closes one thing";
    game.Tap(Key::Escape);
    game.Run(0.5f);
    EXPECT_FALSE(MenuFreeRoam::IsActive());
}

TEST_F(WeeklyBoard, GoesWithTheMenu) {
    HangUp();
    Open();
    Scenes::Load("BuildingScene");
    game.Run(0.5f);
    // The window must go as well as the wall's board, and leave nothing behind that would keep the
    // next Open from making one.
    EXPECT_TRUE(Boards().empty());
    ComeBack();
    Open();
    EXPECT_EQ(Boards().size(), 2u);
}

// He was last connected the day before yesterday.
TEST(OldWeeklyBoard, TellsItsAge) {
    using namespace std::chrono;
    tests::RaceInMenu game({.headless = true}, [] {
        // The week has to be the current one, as a snapshot of another week is thrown away.
        LeaderboardSnapshot board{.week = WeeklyLeaderboard::CurrentWeek(), .total = 3, .me = "me"};
        using Ticks = duration<int64_t, std::ratio<1, 10'000'000>>;
        // Ticks are tenths of a microsecond since January 1 of year 1. 30 hours hold one whole
        // day, which the footer gives as 1d ago.
        board.fetchedUtcTicks = (floor<Ticks>(system_clock::now() - hours(30)) - sys_days(1y / January / 1)).count();
        board.top = {{"ana", "Ana", 33, 1}, {"me", "Me", 30, 2}, {"bob", "Bob", 3, 3}};
        Settings::SetString(SavedKeys::boardSnapshot, ToJson(board));
        Settings::SetInt(SavedKeys::boardOptedIn, 1);
        tests::RaceInMenu::Games().isSignedIn = true;
        // With no page to be had, the kept board is not replaced by a fresh one, and its age stays
        // in view.
        tests::RaceInMenu::Games().page.reset();
        GamePrefs::SetInt(SavedKeys::keyGame, 0);  // he has played before
        WeeklyBoardPoster::SetIsBuilt(true);
    });
    tests::RaceInMenu::SetWeekBest(30);
    game.Run(1.5f);
    const SceneObject& board = Scenes::Find<WeeklyBoardPoster>()->Owner();
    EXPECT_EQ(board.FindChild("Row 1/Name")->GetComponent<Label>()->Text(), "Ana");
    EXPECT_EQ(board.FindChild("Footer/Text")->GetComponent<Label>()->Text(),
              "YOU  <color=#FFD23F>#2</color>  ·  30 / 420 FLOORS"
              "  <size=70%><color=#9AA3C7>(updated 1d ago)</color></size>");
}

TEST_F(WeeklyBoard, MakesRoomForNotices) {
    HangUp();
    game.SignIn();  // he is told so
    tests::RaceInMenu::Games().page = tests::RaceInMenu::Board({{"1", "Ana", 3}}, 1);
    game.LoadBoard();
    const auto top = [] { return InWindow()->GetComponent<RectTransform>()->WorldCorners()[1].y; };
    // Heights are measured from the bottom, so what the notice covers is taken off the top of the
    // screen.
    const auto free = [] { return static_cast<float>(Screen::Size().y) - AdsToast::CoveredHeight(); };
    Open();
    // Sign-in, load and opening take about 1.3 seconds, and the next check means something only if
    // the notice has lasted that long.
    ASSERT_TRUE(AdsToast::IsShown());
    EXPECT_LT(top(), free());
    game.Run(4);
    ASSERT_FALSE(AdsToast::IsShown());
    EXPECT_GT(top(), free() - 60) << "it is back in the middle";
}

}  // namespace
