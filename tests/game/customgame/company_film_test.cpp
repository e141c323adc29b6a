// Pictures of the editor of companies and of one that is played, to look at. They land in the folder that FILM
// names.
//     FILM=/tmp/company build/play/test_game_fight --gtest_filter=CompanyFilm.*
#include <gtest/gtest.h>

#include <filesystem>

#include "game/character/character_physics.h"
#include "game/combat/damage.h"
#include "game/customgame/custom_game_manager.h"
#include "game/customgame/editor/custom_game_menu_screen.h"
#include "game/customgame/editor/custom_game_setup_ui.h"
#include "game/customgame/editor/floor_builder_screen.h"
#include "game/progression/experience.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/tower/floors/level_generator.h"
#include "game/ui/story/victory_screen.h"
#include "tests/game/app/pictures.h"
#include "tests/game/customgame/own_folder.h"

using namespace game;

namespace {

// Builds a sample company, puts it where the game loads from, and walks through the editor, the
// end and the tower while pictures are taken. Film does the setting up, and each test skips itself
// unless FILM is set. Nothing is asserted about the looks: the pictures are for the eye, and
// problems met on the way are printed at the end of a test.
CustomGameData Grimsby() {
    CustomGameData game;
    game.saveName = "grimsby & daughters";
    game.victoryMessage = "Well done. Your reward is more work.";
    game.playerMoves = {"Punch", "Kick", "Uppercut"};
    game.playerPassives = {"Fruit Basket"};
    game.excludedPassives = {"Synergy"};
    const auto wave = [](const char* who, int count, SpawnLocationType from) {
        return CustomWaveData{who, count, from};
    };
    using From = SpawnLocationType;
    game.floors = {
        {{wave("BasicEnemy", 3, From::LeftWindow), wave("Wait", 5, From::Random), wave("FatEnemy", 1, From::Elevator)}},
        {{wave("NinjaEnemy", 2, From::AllWindows), wave("AxeEnemy", 3, From::RightWindow),
          wave("Wait", 8, From::Random), wave("BigGuyEnemy", 2, From::Elevator),
          wave("EgoEnemy", 1, From::WaitingOnFloor), wave("RangedEnemy", 2, From::Random),
          wave("BasicEnemy", 12, From::Random)}},
        {{wave("ManagerBoss", 1, From::Elevator)}}};
    return game;
}

// OwnFolder stands before Played because bases are built in order, and Played's callback already
// saves a file. The field to is set after both bases but before the body, which makes the folder.
struct Film : OwnFolder, tests::Played {
    explicit Film(const std::string& scene)
        : Played(scene, {.screenshot = "hidden"}, 5, [] {
              CustomGameManager::SaveCustomGameData(Grimsby());
              CustomGameManager::saveToLoad = Grimsby().saveName;
          }) {
        std::filesystem::create_directories(to);
        Run(0.5f);
    }
    // Time runs before the picture, so after is how long a change has to settle; 0 takes the
    // moment as it is.
    void Take(const std::string& name, float after = 0.6f) {
        Run(after);
        tests::TakePictures(*this, to / name);
    }
    const std::filesystem::path to = tests::Asked("FILM");
};

}  // namespace

TEST(CompanyFilm, OfTheEditor) {
    if (!tests::IsAsked("FILM")) GTEST_SKIP() << "set FILM to a folder";
    Film film("Company Editor");
    film.Take("list");
    CustomGameMenuScreen& list = *Scenes::Find<CustomGameMenuScreen>();
    list.HandleNewGameButtonClicked();
    film.Take("list new");
    list.OnEscapePressed();
    list.HandlePlayGameButtonClicked();
    film.Take("list play");
    list.OnEscapePressed();
    film.Run(0.5f);
    list.HandleEditGameButtonClicked();
    film.Take("list edit");
    list.LoadGame(Grimsby().saveName);
    // These names go on the pictures and steer nothing but the floors branch, so their order has
    // to follow the order of the editor's screens. The picture comes before the shift, which makes
    // the first one show the screen that LoadGame leaves open.
    for (const char* const tab : {"settings", "moves", "passives", "floors", "play"}) {
        film.Take(std::string("tab ") + tab);
        // Made a string, since comparing two char pointers would compare addresses and not
        // letters.
        if (tab == std::string("floors")) {
            FloorBuilderScreen& floors = *Scenes::Find<FloorBuilderScreen>();
            floors.ToggleEnemySelectMenu(true, true);
            film.Take("enemies");
            floors.CloseEnemySelectMenu();
            film.Run(0.3f);
        }
        CustomGameSetupUI::Instance()->ShiftScreens(1);
    }
    CustomGameSetupUI::Instance()->TogglePauseMenu(true);
    film.Take("pause");
    CustomGameSetupUI::Instance()->TogglePauseMenu(false);
    CustomGameSetupUI::Instance()->UpdateWarningsText({});
    CustomGameSetupUI::Instance()->ToggleWarningsPopup(true);
    film.Take("warnings");
    CustomGameSetupUI::Instance()->ToggleWarningsPopup(false);
    CustomGameSetupUI::Instance()->PlayGame(Grimsby());
    // Six pictures half a second apart cover the first three seconds after PlayGame.
    for (const char* const moment : {"way in 1", "way in 2", "way in 3", "way in 4", "way in 5", "way in 6"})
        film.Take(moment, 0.5f);
    for (const std::string& problem : film.problems) std::printf("%s\n", problem.c_str());
}

TEST(CompanyFilm, OfItsEnd) {
    if (!tests::IsAsked("FILM")) GTEST_SKIP() << "set FILM to a folder";
    Film film("Company");
    film.Run(2);
    film.Tap(engine::Key::Escape);
    film.Take("game paused");
    // Closes the pause again before the victory is started.
    film.Tap(engine::Key::Escape);
    VictoryScreen::Instance()->StartVictory();
    film.Take("game won", 14);
    for (const std::string& problem : film.problems) std::printf("%s\n", problem.c_str());
}

TEST(CompanyFilm, OfItsTower) {
    if (!tests::IsAsked("FILM")) GTEST_SKIP() << "set FILM to a folder";
    Film film("Company");
    film.Take("tower 0", 1.5f);
    film.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition(
        {LevelGenerator::Instance()->GetFloor(0)->Elevator()->Owner().Position().x, 1, 0});
    film.Take("tower 0 elevator", 1.5f);
    // With FILM_LOBBY set, two pictures are enough and the long climb is left out.
    if (tests::IsAsked("FILM_LOBBY")) return;
    for (int floor = 0; floor < 3; ++floor) {
        film.Hero().Health()->SetInvulnerable(1000);
        Elevator& elevator = *LevelGenerator::Instance()->GetFloor(floor)->Elevator();
        // Up to 200 tries of a quarter second, 50 seconds in all, to get off this floor. He is put
        // back at the elevator on each try, at a height of 4 a floor plus 1: 1, 5, then 9.
        for (int i = 0; i < 200 && film.Hero().Floor() == floor; ++i) {
            film.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition(
                {elevator.Owner().Position().x, 4.0f * static_cast<float>(floor) + 1, 0});
            film.Run(0.25f);
            // A time scale near 0 means that a screen has halted the game; unanswered, it would
            // hold up the ride, and the fight below as well.
            if (engine::Time::Scale() < 0.1f) film.AnswerScreen();
            if (Experience::HasInstance()) Experience::Instance()->CloseActivePromotionDoors();
            if (auto* const way = elevator.GetComponentInChildren<ElevatorEnterTrigger>()) way->EnterElevatorNow();
        }
        // Plays the floor he has now reached, one above floor, in at most 40 rounds of 60 steps.
        // Healing in each step keeps him going, whatever the fight does to him.
        for (int second = 1; second <= 40 && !CustomGameManager::Instance()->IsCurrentFloorComplete(); ++second) {
            for (int i = 0; i < 60; ++i) {
                if (engine::Time::Scale() < 0.1f) film.AnswerScreen();
                film.FightOn();
                film.Hero().Health()->ReceiveHealing(100);
                // From round 8 on, at the start of each round, whoever is left on the floor takes
                // 1000 damage, so that a slow fight still makes way for the next wave.
                if (second > 7 && i == 0)
                    for (Unit* const enemy : UnitManager::Instance()->GetAllEnemiesOnFloor(&film.Hero(), false))
                        enemy->Health()->TakeDamage(*std::make_unique<Damage>(film.Hero(), 1000.0f, DamageType::Force));
            }
            // Rounds 1, 4, 7 and so on up to 40. Adding 100 keeps three digits, so names sort in
            // the order of time: 101, 104, 107, 110.
            if (second % 3 == 1)
                film.Take("tower " + std::to_string(floor + 1) + " " + std::to_string(100 + second), 0);
        }
    }
    // Four pictures at 4.5 second steps follow the ending for 18 seconds.
    for (int i = 0; i < 4; ++i) film.Take("victory " + std::to_string(i), 4.5f);
    for (const std::string& problem : film.problems) std::printf("%s\n", problem.c_str());
}
