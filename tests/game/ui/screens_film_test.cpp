// Pictures of every screen of a run, as a player comes to them. They land in the folder that FILM names.
//     FILM=/tmp/screens build/play/test_game_fight --gtest_filter=ScreensFilm.*
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/assets/assets.h"
#include "engine/storage/settings.h"
#include "engine/ui/event_system.h"
#include "game/combat/special/special_abilities.h"
#include "game/combat/time_manager.h"
#include "game/foundation/device_platform.h"
#include "game/progression/experience.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_settings.h"
#include "game/progression/move_ui.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/player_promotion.h"
#include "game/progression/upgrade_card.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/player_manager.h"
#include "game/ui/run_end/game_over_ui.h"
#include "game/ui/settings/pause_menu.h"
#include "tests/game/app/pictures.h"

using namespace game;

namespace {

// Drives the game through its screens and saves a picture at each stop. There is hardly anything
// to fail here; the result is meant to be looked at.
class ScreensFilm : public testing::Test {
protected:
    void SetUp() override {
        // The skip returns from SetUp, and googletest then leaves out the test body, so game may
        // stay null without FILM.
        if (!tests::IsAsked("FILM")) GTEST_SKIP() << "set FILM to a folder";
        std::filesystem::create_directories(tests::Asked("FILM"));
        game = std::make_unique<tests::Played>("BuildingScene", engine::Options{.screenshot = "hidden"});
        engine::Graphics::GetSwitches().samples = 0;
        // With the pointer set to a fixed place, the pictures do not depend on where the mouse
        // happens to be.
        engine::Input::FeedMouse({0, 0});
    }
    // The camera is switched on again before the return, because Shoot needs it. It is asked for a
    // second time, since the scene may have changed in the meantime.
    void Run(float seconds) {  // what nobody looks at is not drawn
        CameraManager::Instance()->MainCamera()->SetEnabled(false);
        game->Run(seconds);
        CameraManager::Instance()->MainCamera()->SetEnabled(true);
    }
    // Loads the tower afresh, so values put into the profile beforehand take effect. One plain
    // frame comes first, as Run already needs the new scene's camera.
    void Begin() {
        Scenes::Load("BuildingScene");
        game->Frame();
        Run(3);
    }
    void Shoot(const std::string& name) { tests::TakePictures(*game, tests::Asked("FILM") + "/" + name); }
    // Gives null when no such button is on screen; some films use that to press a button that may
    // be missing.
    static SceneObject* Shown(const std::string& button) { return tests::Played::Shown(button); }
    // Selects before it clicks, so the picture afterwards shows the focus where a player would
    // have it. A missing object fails the test but leaves just this helper, and the film goes on.
    void Press(SceneObject* object) {
        ASSERT_TRUE(object);
        engine::EventSystem::Select(object);
        engine::EventSystem::Click(*object);
        Run(0.3f);
    }
    // The level set beforehand decides which screen the promotion brings: the films use 0 for new
    // cards, 2 for upgrades and 3 for swapping or removing. The pause lets the cards come to rest.
    void Promote(int level) {
        PlayerPromotion::Instance()->promotionLevel = level;
        Experience::Instance()->ReceivePromotion(true);
        Run(0.8f);
    }
    // Holds while cards are dealt; at() throws if there are fewer.
    static SceneObject* Card(size_t i) { return &UpgradeManager::Instance()->currentUpgradesList.at(i)->Owner(); }
    static SceneObject* InBar(int i) { return &MoveUIManager::Instance()->Card(0, i)->Owner(); }

    std::unique_ptr<tests::Played> game;
};

}  // namespace

TEST_F(ScreensFilm, OfPromotions) {
    Run(3);
    for (int i = 0; i < 4; ++i) game->FightOn();
    for (const engine::Key held : {engine::Key::A, engine::Key::D, engine::Key::W, engine::Key::S, engine::Key::Space})
        game->Hold(held, false);  // it would walk along the cards
    Shoot("01_fight");
    // Fills the special's bar, so that the next picture shows it ready.
    SpecialAbilities::Instance()->UpdateAbilityBar(1);
    Run(1);
    Shoot("01_ready");
    MoveManager::Instance()->AddMoveToListAtCurrentPosition(
        engine::Assets::Get<CharacterMovementState>("Chainsaw Charge"), *game->Hero().Movement(), /*isTemporary*/ true);
    game->Hero().Movement()->SetMoveListIndexTo(0);
    Run(0.5f);
    Shoot("01_lent");
    // The lent move has to go before the promotions begin, or it would stand in the bar among his
    // own in the later pictures.
    MoveManager::Instance()->TakeBackLentMoves();
    DevicePlatform::SetIsDesktopMode(false);
    Run(0.2f);
    Shoot("01_fight_by_touch");
    // Back to keys at once, as the rest of this film shows the desktop screens.
    DevicePlatform::SetIsDesktopMode(true);
    Promote(0);
    Shoot("02_cards");
    Press(Card(1));
    Shoot("03_selected");
    Press(Shown("SELECT"));
    Shoot("04_second");
    Press(Card(0));
    Shoot("05_second_selected");
    Press(Shown("No"));
    Run(1);
    Promote(0);
    Press(Shown("Habits"));
    Run(0.8f);
    Shoot("05_habits");
    Press(Shown("No"));
    Run(1);
    Promote(2);
    Shoot("06_upgrade");
    Press(InBar(1));
    Press(Shown("SELECT"));
    Shoot("07_upgraded");
    Press(Shown("No"));
    Run(1);
    Promote(3);
    UpgradeManager::Instance()->OpenSubScreen(UpgradeScreenStates::Swap, true);
    Run(0.8f);
    Press(InBar(0));
    Press(InBar(2));
    Shoot("08_swap");
    // The swap is called off, which closes the screen without SELECT and lets the film go on to
    // the next promotion.
    UpgradeManager::Instance()->CancelSwap();
    Run(1);
    // Who has come far has many moves.
    for (const char* const move : {"Stapler", "Coffee Break", "Taser", "Uppercut", "Knee", "Slap", "Chop"})
        MoveManager::Instance()->GetMoveList(0)->AddMove(engine::Assets::Get<CharacterMovementState>(move));
    // The moves were added straight to the list, past the screens, so the bar has to be told to
    // draw itself anew.
    MoveUIManager::Instance()->ResetMoveListUI();
    Run(1);
    Shoot("11_many");
    Promote(2);
    Shoot("12_many_upgrades");
    Press(Shown("No"));
    Run(1);
    Promote(3);
    UpgradeManager::Instance()->OpenSubScreen(UpgradeScreenStates::Purge, true);
    Run(0.8f);
    Press(InBar(1));
    Shoot("09_remove");
    Press(Shown("SELECT"));
    Run(1);
    TimeManager::Instance()->LerpTimeScaleTo(0.02f);  // as a present does
    UpgradeManager::Instance()->OpenSubScreen(UpgradeScreenStates::Purge, true);
    Run(0.8f);
    Shoot("13_present");
    Press(Shown("No"));
    Run(1);
    // A static switch that would outlast this test, so it is turned off again after the picture.
    MoveSettings::_canPlaceMoves = true;
    Promote(0);
    Press(Card(0));
    Press(Shown("SELECT"));
    Press(Shown("No"));
    Run(0.6f);
    Shoot("10_place");
    MoveSettings::_canPlaceMoves = false;
    // Problems are printed and not expected to be absent, so the film is finished and can be
    // looked at in spite of them.
    for (const std::string& problem : game->problems) std::printf("%s\n", problem.c_str());
}

// The promotion is started without Promote, whose 0.8 s would swallow the dealing. Twelve
// pictures, a to l, are taken three frames apart and cover the first 36 frames.
TEST_F(ScreensFilm, OfTheDeal) {
    Run(2);
    Experience::Instance()->ReceivePromotion(true);
    for (int i = 0; i < 12; ++i) {
        for (int frame = 0; frame < 3; ++frame) game->Frame();
        engine::Graphics::SaveCapture(tests::Asked("FILM") + "/deal_" + static_cast<char>('a' + i) + ".png");
    }
}

TEST_F(ScreensFilm, OfARunsStart) {
    // Both values must be 0 when the tower loads, or the run would start without the question.
    DataManager::Instance()->SetRoll(0);
    DataManager::Instance()->SetSkipFightOrRollFirstRun(0);
    Begin();
    Shoot("20_fight_or_roll");
    Press(Shown("Roll"));
    Run(1);
    Shoot("21_rolls");
    Run(9);
    Shoot("22_rolled");
    Press(Shown("Fight"));
    Run(1);
    Shoot("23_fights");
    // The question of the record needs a record, an open offer and a run that starts at level 0;
    // all of it has to be set before Begin.
    DataManager::Instance()->SetRecordLevel(5);
    DataManager::Instance()->SetReturnRecordOffer(1);
    DataManager::Instance()->SetCurrentLevel(0);
    DataManager::Instance()->SetRoll(0);
    Begin();
    Shoot("24_record");
}

TEST_F(ScreensFilm, OfARunsEnd) {
    Run(3);
    Press(Shown("Pause"));
    Run(0.5f);
    Shoot("30_settings");
    Press(Shown("Run Timer"));
    game->Tap(engine::Key::Escape);
    Run(0.5f);
    Shoot("30_timer");
    // A fresh tower, so that the changed settings screen does not lie under the pause menu.
    Begin();
    PauseMenu::Instance()->TogglePauseMenu();
    Run(0.5f);
    Shoot("31_pause");
    Press(Shown("Graphics"));
    Shoot("31_pause_settings");
    PauseMenu::Instance()->TogglePauseMenu();
    Run(0.5f);
    // On level 5 a win asks for a rating. RateOff then leads to the declined notice, and RateX
    // from there to the cleared level.
    DataManager::Instance()->SetCurrentLevel(5);
    GameOverUI::Instance()->GameWin();
    Run(0.5f);
    Shoot("32_rating");
    GameOverUI::Instance()->RateOff();
    Run(0.5f);
    Shoot("33_rating_declined");
    GameOverUI::Instance()->RateX();
    Run(0.5f);
    Shoot("33_cleared");
    DataManager::Instance()->SetCurrentLevel(4);
    GameOverUI::Instance()->AlarmBoss();
    Run(0.1f);
    Shoot("34_alarm");
    Run(3);
    // The same death by hand as in the tests of the run's end: health emptied, routine started.
    game->Hero().Health()->SetCurrentHealth(0);
    GameOverUI::Instance()->StartRoutine(GameOverUI::Instance()->GameOverSetup());
    Run(5.3f);
    Shoot("35_revive");
    // Set while the question is still open, so the notice that follows, about 8.3 s after the
    // fall, has a pay to show.
    DataManager::Instance()->SetCoinRun(384);
    Run(3);
    Shoot("36_fired");
    GameOverUI::Instance()->X2Reward();
    Run(1.2f);
    Shoot("37_reward");
    Run(20);  // the advert
    // Keeps the choice of moves from standing in front of the ending.
    DataManager::Instance()->SetRoll(1);
    Begin();
    GameOverUI::Instance()->EscapeLogic();
    Run(2.25f);
    Shoot("38_ending");
    Run(0.7f);
    Shoot("38_ending_later");
}

// From the pause to the first day, alone and together; who is new; and the end of the last tower.
TEST_F(ScreensFilm, OfACareer) {
    const auto press = [&](const std::string& button) { Press(Shown(button)); };
    engine::Settings::SetInt(SavedKeys::throughNightmare, 1);  // or he would dream first
    Run(3);
    for (const int players : {1, 2}) {
        // The prefix keeps the pictures of one and of two players apart. The second pass starts
        // from the first day that ended the first one.
        const std::string set = players == 1 ? "50_" : "51_";
        PauseMenu::Instance()->TogglePauseMenu();
        Run(0.5f);
        Shoot(set + "a_pause");
        press("Career");
        Run(1.5f);
        Shoot(set + "b_players");
        press(players == 1 ? "One" : "Two");
        Run(1.5f);
        Shoot(set + "c_job");
        press("Career Job");
        Run(3);
        Shoot(set + "d_letter");
        press("Yes");
        Shoot(set + "e_question");
        if (players == 1)
            for (const char* const life : {"1", "2", "3"}) {
                // No leads aside and the Yes after it leads on, three times over; the Yes below
                // this loop is the one that brings the contract.
                press("No");
                Shoot(set + "f_no_" + life);
                press("Yes");
            }
        press("Yes");
        Shoot(set + "g_contract");
        press("Yes");
        Shoot(set + "h_friend");
        press("Yes");
        Run(1.5f);
        Shoot(set + "i_salary");
        // This salary is turned down and the page stays, so another can be chosen after the
        // picture.
        press("Salary 2");
        Run(0.5f);
        Shoot(set + "i_salary_rejected");
        press("Salary 0");
        Run(1.5f);
        Shoot(set + "j_worker");
        for (int player = 0; player < players; ++player) game->Tap(player == 0 ? engine::Key::Space : engine::Key::I);
        Run(0.4f);
        Shoot(set + "k_leaps");
        Run(1);
        Shoot(set + "l_iris");
        Run(4);
        Shoot(set + "m_first_day");
    }
}

TEST_F(ScreensFilm, OfACareerByTouch) {
    // Set before the load, so the scene starts in touch mode.
    DevicePlatform::SetIsDesktopMode(false);
    Scenes::Load("Worker Choice");
    game->Run(1);
    Shoot("52_worker_by_touch");
}

TEST_F(ScreensFilm, OfTheLastTower) {
    DataManager::Instance()->SetCurrentChap(3);
    DataManager::Instance()->SetCurrentLevel(34);
    DataManager::Instance()->SetRoll(1);
    Begin();
    Run(4);
    Shoot("60_last_floor");
    if (SceneObject* const flex = Shown("OK")) Press(flex);  // a boss is announced
    // With the enemies of this floor gone, none of them can strike the hero down during the 25 s
    // of the ending.
    for (Unit* const enemy : Scenes::FindAll<Unit>())
        if (enemy->Faction() == FactionType::Enemy) Destroy(&enemy->Owner());
    GameOverUI::Instance()->EscapeLogic();
    Run(7);
    // One picture a second, a to r, from the eighth second on, so the ending and the question
    // after it are both caught without knowing their exact moments.
    for (int i = 0; i < 18; ++i) {
        Run(1);
        Shoot("61_end_" + std::string(1, static_cast<char>('a' + i)));
    }
    // Enough promotions to bring more than one page of news. They have to be saved before "Start
    // Over" leads away from here.
    PlayerPromotion::overallPromotionLevel = 12;
    PlayerPromotion::Instance()->SavePlayerPromotion();
    Press(Shown("Start Over"));
    for (const char* const page : {"62_the_temp", "62_the_jogger", "63_worker"}) {
        Run(1.5f);
        Shoot(page);
        // The last page may have no such button, so its absence is no failure.
        if (SceneObject* const next = Shown("Next")) Press(next);
    }
}

TEST_F(ScreensFilm, OfTwoPlayers) {
    // Must come before Begin, as the reload is what places both players in the tower.
    GameProgressManager::Instance()->AddSecondPlayer(nullptr);
    Begin();
    Shoot("40_two_fight");
    Promote(0);
    Shoot("41_two_cards");
    UpgradeManager::Instance()->SwitchHabits();
    Run(0.8f);
    Shoot("41_two_habits");
    UpgradeManager::Instance()->ReRoll();
    Run(0.8f);
    for (int player = 0; player < 2; ++player) {
        // Both players choose from the same list, each under his own number.
        UpgradeManager::Instance()->currentUpgradesList.at(0)->OnClick(player);
        Run(0.5f);
    }
    Run(1);
    Promote(2);
    Shoot("42_two_upgrades");
    UpgradeManager::Instance()->DenyCard();
    Run(2);
    PauseMenu::Instance()->TogglePauseMenu();
    Run(0.5f);
    Shoot("43_two_pause");
    PauseMenu::Instance()->TogglePauseMenu();
    PlayerManager& team = *PlayerManager::Instance();
    const auto strikeDown = [&](const Unit& player) {
        Damage blow(nullptr, 10000, DamageType::Force);
        blow.damagePoint = player.Position();
        player.Health()->TakeDamage(blow);
        // The pause belongs to the blow: the fallen one has to have left the team before it is
        // looked at again.
        Run(3);
    };
    strikeDown(*team.players.at(0));
    Shoot("44_one_is_left");
    team.StartRoutine(team.SpawnPlayer(LevelGenerator::Instance()->GetFloor(0)));
    Run(2);
    Shoot("45_two_again");
    strikeDown(*team.players.at(0));
    // The same index means the other player now: once the first has left the list, the second has
    // moved to the front.
    strikeDown(*team.players.at(0));
    Shoot("46_nobody");
}

//     FILM_SCENE="Try Mutation"    in place of those where one walks about
TEST_F(ScreensFilm, OfScenes) {
    for (const char* const scene : {"Mode Hub", "Nightmare", "Gym"}) {
        // FILM_SCENE replaces the name from the list. Each pass would then film the same scene, so
        // the test ends after the first.
        const std::string name = tests::Asked("FILM_SCENE", scene);
        Scenes::Load(name);
        game->Run(2);
        Shoot("50_" + name);
        if (tests::IsAsked("FILM_SCENE")) return;
    }
}
