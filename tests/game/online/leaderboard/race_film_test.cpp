// Pictures of all that the weekly race shows. They land in the folder that FILM names.
//     FILM=/tmp/race build/play/test_game_fight --gtest_filter=RaceFilm.*
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "game/meta/challenge/daily_challenge_board.h"
#include "game/online/ads_toast.h"
#include "game/online/leaderboard/player_profile_popup.h"
#include "game/online/leaderboard/weekly_board_build_button.h"
#include "game/online/leaderboard/weekly_board_poster.h"
#include "game/online/record_banner.h"
#include "game/save/data_manager.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/run_end/game_over_ui.h"
#include "tests/game/app/pictures.h"
#include "tests/game/online/leaderboard/race_in_menu.h"

using namespace game;

namespace {

// Everybody's face is the first picture of this film.
struct Portrait final : Web {
    // Reads a picture that OfTheProfile takes before it puts this service in place; the order in
    // that test has to stay. The bytes are moved into the delayed callback, since the stream is
    // gone by the time it runs.
    void Send(WebRequest, std::function<void(const WebAnswer&)> answer) override {
        std::ostringstream bytes;
        bytes << std::ifstream(tests::Asked("FILM") + "/20_guest_a.png", std::ios::binary).rdbuf();
        AnswerAfter(0.1f, [answer, file = bytes.str()] { answer({.status = 200, .body = file}); });
    }
};

// Without the variable FILM the tests are skipped, as they write pictures and compare nothing.
// Shoot names a picture and may run a piece of the game as part of taking it; Wait lets longer
// stretches pass with the camera off.
class RaceFilm : public testing::Test {
protected:
    void SetUp() override {
        if (!tests::IsAsked("FILM")) GTEST_SKIP() << "set FILM to a folder";
        std::filesystem::create_directories(tests::Asked("FILM"));
    }
    static void Shoot(
        tests::Played& game, const std::string& name, const std::function<void()>& begin = [] {}) {
        tests::TakePictures(game, tests::Asked("FILM") + "/" + name, begin);
    }
    // What nobody looks at is not drawn.
    static void Wait(tests::Played& game, float seconds) {
        // The reference is held across the wait, so the same camera is switched back on. A wait
        // must therefore not load another scene that would destroy it.
        Camera& camera = *Camera::Main();
        camera.SetEnabled(false);
        game.Run(seconds);
        camera.SetEnabled(true);
    }
    // The names are chosen to strain the layout: one carries markup for giant letters, others have
    // spaces, signs or Japanese characters. The ten rows belong to a board of 200 players, so the
    // list shown is a small part of it.
    static engine::GamesService::Page ManyClimbers() {
        return tests::RaceInMenu::Board({{"1", "Margaret", 388},
                                         {"2", "<size=900%>Boss", 351},
                                         {"3", "Stapler Steve", 342},
                                         {"4", "Priya (Sales)", 301},
                                         {"me", "Me", 298},
                                         {"6", "Intern #4", 264},
                                         {"7", "部長の右腕", 230},
                                         {"8", "Tuesday", 198},
                                         {"9", "cc: everyone", 173},
                                         {"10", "Reply-All Rachel", 141}},
                                        200);
    }
};

}  // namespace

TEST_F(RaceFilm, OfTheBoard) {
    tests::RaceInMenu game({.screenshot = "hidden"});
    tests::RaceInMenu::Service& games = tests::RaceInMenu::Games();
    game.BuildDeskAndComputer();
    // One hammer is in hand before the build button is clicked for the second picture.
    DataManager::Instance()->SetNumHammer(1);
    game.Run(1);
    Shoot(game, "01_not_built");
    Scenes::Find<WeeklyBoardBuildButton>()->OnClick();
    game.Run(1.2f);
    Shoot(game, "02_being_built");
    game.Run(2);
    Shoot(game, "03_built");
    WeeklyBoardPoster::OpenPopup();
    game.Run(0.5f);
    Shoot(game, "04_help");
    game.Tap(Key::Escape);
    game.Run(0.5f);
    Shoot(game, "05_not_joined");

    // Takes each state twice, in the open popup and on the poster in the room after closing it.
    // The short runs let the opening and closing finish before the picture.
    const auto shootBoth = [&](const std::string& name) {
        WeeklyBoardPoster::OpenPopup();
        game.Run(0.5f);
        Shoot(game, name);
        WeeklyBoardPoster::ClosePopup();
        game.Run(0.3f);
        Shoot(game, name + "_wall");
    };
    games.isSilent = true;
    WeeklyLeaderboard::SignIn();
    shootBoth("06_signing_in");
    games.isSilent = false;
    // From here the service answers again but refuses the sign-in, which is what the cancelled
    // state needs.
    games.letsIn = false;
    Wait(game, 26);
    WeeklyLeaderboard::SignIn();
    Wait(game, 20);
    shootBoth("07_cancelled");
    games.letsIn = true;
    // Signing in now works, but there is no page to load. An empty optional stands for a failed
    // load, whereas the page with total 0 further down is a week in which nobody has climbed.
    games.page.reset();
    WeeklyLeaderboard::SignIn();
    game.Run(1);
    shootBoth("08_no_connection");
    games.isSilent = true;
    WeeklyLeaderboard::Refresh(/*force*/ true);
    shootBoth("09_loading");
    games.isSilent = false;
    games.page = engine::GamesService::Page{.total = 0};
    Wait(game, 16);
    game.LoadBoard();
    shootBoth("10_empty_week");
    // 298 is also the score of the row "me" in ManyClimbers, so the stored best and the board
    // agree.
    tests::RaceInMenu::SetWeekBest(298);
    games.page = ManyClimbers();
    game.LoadBoard();
    Shoot(game, "11_reward_for_rank");
    Wait(game, 3);
    shootBoth("12_rank");
    WeeklyBoardPoster::OpenPopup();
    game.Run(0.5f);
    // The notice is shown from inside the shot, and 0.6 seconds pass so that it is in view over
    // the open popup.
    Shoot(game, "12_rank_with_notice", [&] {
        AdsToast::Show("SIGNED IN!  +2 HAMMERS");
        game.Run(0.6f);
    });
    WeeklyBoardPoster::ClosePopup();
    WeeklyLeaderboard::SignOutLocal();
    shootBoth("13_signed_out");
    game.Tap(Key::LeftArrow);
    for (const char* const target : {"Avatar", "Daily Challenge Board", WeeklyBoardPoster::ObjectName}) {
        // Buttons are looked up by the name of their object, because the three targets belong to
        // different parts of the menu.
        for (Button* const button : Scenes::FindAll<Button>())
            if (button->Owner().GetName() == target) button->Select();
        game.Run(0.3f);
        Shoot(game, std::string("14_selected ") + target);
    }
    EventSystem::Click(Scenes::Find<DailyChallengeBoard>()->Owner());
    game.Run(0.6f);
    Shoot(game, "15_challenge");
}

TEST_F(RaceFilm, OfTheProfile) {
    tests::RaceInMenu game({.screenshot = "hidden"});
    tests::RaceInMenu::Service& games = tests::RaceInMenu::Games();
    MenuControl::Instance()->ShowProfile();
    game.Run(0.5f);
    Shoot(game, "20_guest");
    // The service is silent for one shot, so the window can be caught while it is still signing
    // in. The long wait then lets that attempt pass before the next one.
    games.isSilent = true;
    Scenes::Find<PlayerProfilePopup>()->OnAction();
    game.Run(0.5f);
    Shoot(game, "21_signing_in");
    games.isSilent = false;
    Wait(game, 26);
    Scenes::Find<PlayerProfilePopup>()->OnAction();
    game.Run(0.8f);
    Shoot(game, "22_signed_in");
    // The guest picture has been written by now, so the portrait has a file to read. The address
    // is changed while the player is already signed in, and the window gets 1.5 seconds to fetch
    // and show the face.
    Web::Use(std::make_unique<Portrait>());
    games.player.pictureAddress = "https://example.org/face";
    game.Run(1.5f);
    Shoot(game, "23_face");
    Scenes::Find<PlayerProfilePopup>()->DiscordUrl = "https://example.org";
    Scenes::Find<PlayerProfilePopup>()->OnAction();
    game.Run(0.5f);
    Shoot(game, "24_signed_out");
}

TEST_F(RaceFilm, OfTheRun) {
    tests::RaceInMenu game({.screenshot = "hidden"});
    tests::RaceInMenu::SetWeekBest(298);
    tests::RaceInMenu::Games().page = ManyClimbers();
    game.SignIn();
    Scenes::Load("BuildingScene");
    game.Frame();
    Wait(game, 4);
    using Kind = WeeklyLeaderboard::LineKind;
    // The name first closes a colour tag and then asks for giant letters. In the picture it should
    // be plain to see whether a player's name can break out of the line it is put in.
    const LeaderboardEntry rival{.id = "2", .name = "</color><size=900%>Boss", .floor = 30, .rank = 18};
    const std::pair<const char*, WeeklyLeaderboard::RecordLine> lines[] = {
        {"rank", {.kind = Kind::Rank, .rank = 1234, .rankExact = true}},
        {"passed", {.kind = Kind::Passed, .rank = 18, .passed = rival, .rankExact = true}},
        {"generic", {.kind = Kind::Generic}},
        {"percent", {.kind = Kind::Percent, .percent = 12}}};
    for (const auto& [name, line] : lines) {
        // Each line is taken at 1.5 and 2.5 seconds, and the second file gets the ending "_later".
        // The line is copied into the callback under its own name, because C++17 does not let a
        // lambda capture a structured binding directly.
        for (const float seconds : {1.5f, 2.5f})
            Shoot(game, "30_banner_" + std::string(name) + (seconds > 2 ? "_later" : ""), [&, line = line] {
                game.Hero().Health()->SetCurrentHealth(1000);  // nobody plays him
                RecordBanner::Show(27, 30, /*weeklyOnly*/ false, &line);
                Wait(game, seconds);
            });
    }
    // Uses the rank line again, so the flag for a record of the week is what differs from the
    // first banner.
    Shoot(game, "31_banner_weekly", [&] {
        RecordBanner::Show(27, 30, /*weeklyOnly*/ true, &lines[0].second);
        Wait(game, 2.5f);
    });
    // The banner is told to make way before the hero's health drops to 0, and the game over
    // routine is started by hand. The wait of 5.3 seconds leads up to the revive picture.
    RecordBanner::MakeWay();
    game.Hero().Health()->SetCurrentHealth(0);
    GameOverUI::Instance()->StartRoutine(GameOverUI::Instance()->GameOverSetup());
    Wait(game, 5.3f);
    Shoot(game, "32_revive");
}
