// What a player does in the menu before a run: he looks at his office, and takes the elevator.
#include <gtest/gtest.h>

#include "engine/ui/event_system.h"
#include "engine/window/screen.h"
#include "game/character/unit.h"
#include "game/save/game_prefs.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_key_hint.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/menu/menu_free_roam.h"
#include "tests/game/app/played.h"

using namespace engine;
using game::MenuControl;
using game::MenuFreeRoam;

namespace {

struct Menu : tests::Played {
    Menu() : Played("MenuSceneQuillmoor") { Run(1); }
    float HeroX() const { return MenuControl::instance->Character()->Torso()->Owner().Position().x; }
    static float DoorX() { return MenuFreeRoam::Elevator()->Owner().Position().x; }

    // He walks until he stands before the door, as a player would.
    void WalkToDoor() {
        for (int i = 0; i < 600 && std::fabs(HeroX() - DoorX()) > 0.8f; ++i) {
            Hold(Key::D, HeroX() < DoorX());
            Hold(Key::A, HeroX() > DoorX());
            Frame();
        }
        Hold(Key::D, false);
        Hold(Key::A, false);
    }
};

TEST(Lobby, KeysMoveTheHeroOnlyWhileThePlayerLooksAtTheOffice) {
    Menu menu;
    const float before = menu.HeroX();
    menu.Hold(Key::D, true);
    menu.Run(0.5f);
    EXPECT_NEAR(menu.HeroX(), before, 0.3f);
    menu.Hold(Key::D, false);

    MenuControl::instance->HideUI(true);
    EXPECT_TRUE(MenuFreeRoam::IsActive());
    EXPECT_FALSE(EventSystem::IsNavigating());
    EXPECT_EQ(game::GamePrefs::GetInt(MenuFreeRoam::ViewHintSeenKey), 1);
    menu.Hold(Key::D, true);
    menu.Run(0.5f);
    menu.Hold(Key::D, false);
    EXPECT_GT(menu.HeroX(), before + 0.5f);

    MenuControl::instance->HideUI(false);
    EXPECT_FALSE(MenuFreeRoam::IsActive());
    EXPECT_TRUE(EventSystem::IsNavigating());
}

TEST(Lobby, TheElevatorOpensForWhoComesNearAndTakesHimUp) {
    Menu menu;
    MenuControl::instance->HideUI(true);
    menu.WalkToDoor();
    menu.Run(0.5f);
    EXPECT_FALSE(MenuFreeRoam::Elevator()->IsClosed());
    EXPECT_TRUE(game::ElevatorEnterKeyHint::Instance()->IsShowing());
    menu.Tap(Key::E);
    menu.Run(3);
    EXPECT_EQ(Scenes::Active()->Name(), "BuildingScene");
    for (const std::string& problem : menu.problems) ADD_FAILURE() << problem;
}

TEST(Lobby, TapToPlayWalksHimThereByHimself) {
    Menu menu;
    MenuControl::instance->TapToPlay();
    menu.Run(6);
    EXPECT_EQ(Scenes::Active()->Name(), "BuildingScene");
    for (const std::string& problem : menu.problems) ADD_FAILURE() << problem;
}

}  // namespace
