// The way up: doors, who may go in, and the ride.
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/render/graphics.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/floor_holder.h"
#include "tests/game/app/played.h"

using namespace engine;

TEST(Elevator, Film) {
    const char* const folder = std::getenv("FILM");
    if (!folder) GTEST_SKIP() << "set FILM to a folder";
    tests::Played game("Try Elevator", {.screenshot = "hidden"});
    int number = 0;
    const auto shoot = [&](float seconds) {
        game.Run(seconds);
        char name[16];
        std::snprintf(name, sizeof name, "/%03d.png", number++);
        Graphics::SaveCapture(folder + std::string(name));
    };
    game.Frame();
    std::vector<game::Elevator*> all = Scenes::FindAll<game::Elevator>();
    shoot(0.5f);
    all[0]->HoldDoorsOpen(false);
    shoot(0.25f);
    shoot(0.5f);
    all[0]->OpenElevatorUp(all[1]);
    shoot(1.0f);
    all[0]->CloseDoors(0.5f);
    shoot(0.75f);
    shoot(1);
    for (const std::string& problem : game.problems) std::printf("%s\n", problem.c_str());
}
