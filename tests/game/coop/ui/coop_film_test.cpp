// Pictures of all that a run of two shows. They land in the folder that FILM names.
//     FILM=/tmp/coop build/play/test_game_fight --gtest_filter=CoopFilm.*
#include <filesystem>

#include "game/combat/damage.h"
#include "game/coop/ui/p2p_game_ui.h"
#include "game/save/data_manager.h"
#include "tests/game/app/pictures.h"
#include "tests/game/coop/game/played_with_friend.h"

using namespace game;

static void Shoot(tests::PlayedWithFriend& run, const std::string& name) {
    tests::TakePictures(run.game, tests::Asked("FILM") + "/" + name);
}

TEST(CoopFilm, OfARun) {
    // Without FILM there is no folder to write to, so an ordinary run of all tests skips this one.
    if (!tests::IsAsked("FILM")) GTEST_SKIP() << "set FILM to a folder";
    std::filesystem::create_directories(tests::Asked("FILM"));
    tests::PlayedWithFriend run(/*isHost*/ true, {.screenshot = "hidden"}, "Tallowen-5678");
    engine::Graphics::GetSwitches().samples = 0;
    engine::Input::FeedMouse({0, 0});
    run.Play(1);
    Shoot(run, "01_waits");
    run.isThere = true;
    run.beside = {-2, 0, 0};
    run.Play(4);
    run.game.Tap(engine::Key::D);  // who has keys sees what they would press
    P2PGameUI::Toast(P2PGame::PeerTag() + " REVIVED YOU", "me");
    P2PGameUI::Toast("CHAPTER 4  -  WHITE HOUSE");
    P2PGameUI::Toast("YOU REVIVED " + P2PGame::PeerTag() + "  " + P2PGameUI::Gold("-200 MONEY"), "peer");
    run.Play(0.5f);
    Shoot(run, "02_notices");
    // Lets the notices run out, so that they don't stand in the next picture.
    run.Play(4);
    DataManager::Instance()->SetCoin(1284);
    DataManager::Instance()->SetCoinRun(384);
    run.mate.Say(P2PProtocol::Revive, [](P2PWriter& w) {
        w.WriteByte(0);
        w.WriteInt(200);
    });
    run.health = 0;
    run.Play(0.2f);
    Shoot(run, "03_rescue");
    // The other one stands up before the own hero falls. With both down at once the last offer
    // would come instead of the ordinary revival.
    run.health = 30;
    run.Play(0.2f);
    run.Fall();
    run.Play(1.5f);
    Shoot(run, "04_revive");
    run.game.Tap(engine::Key::Escape);
    run.Play(0.2f);
    Shoot(run, "05_later");
    // The own hero still lies there, so now both are down and the last offer opens.
    run.health = 0;
    run.Play(3.2f);
    Shoot(run, "06_offer");
    // The offer counts down from 5. After 3.2 and another 3 seconds nobody has paid, so the run is
    // over.
    run.Play(3);
    Shoot(run, "07_game_over");
    run.mate.Say(P2PProtocol::Leave);
    run.Play(1);
    Shoot(run, "08_left");
    // Problems are only printed and fail nothing, since the pictures are what counts here.
    for (const std::string& problem : run.game.problems) std::printf("%s\n", problem.c_str());
}
