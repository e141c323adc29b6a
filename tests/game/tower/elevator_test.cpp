// The way up: when it opens, who may go in, and the ride.
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/render/graphics.h"
#include "game/character/character_physics.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/level_design_data_provider.h"
#include "game/tower/floors/level_generator.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {

// A tower without people.
struct Tower : tests::Played {
    explicit Tower(Options options = {.headless = true}) : Played("Try Elevator", options) {
        for (const Ref<game::FloorHolder>& floor : game::LevelGenerator::Instance()->Floors()) Empty(*floor);
    }
    static void Empty(game::FloorHolder&) {}
    game::FloorHolder* Floor(int storey) { return game::LevelGenerator::Instance()->GetFloor(storey); }
};

}  // namespace

// Pictures to look at: FILM=/tmp/film build/play/test_game_fight --gtest_filter=Elevator.Film
TEST(Elevator, Film) {
    const char* const folder = std::getenv("FILM");
    if (!folder) GTEST_SKIP() << "set FILM to a folder";
    Tower game({.screenshot = "hidden"});
    int number = 0;
    const auto shoot = [&](float seconds) {
        const Ref<Camera> eye = game::CameraManager::Instance()->MainCamera();
        eye->SetEnabled(false);
        game.Run(seconds);
        eye->SetEnabled(true);
        game.Run(0.04f);
        char name[16];
        std::snprintf(name, sizeof name, "/%03d.png", number++);
        Graphics::SaveCapture(folder + std::string(name));
        const Vec3 at = game.Hero().Position();
        std::printf("%s hero %.2f %.2f %.2f floor %d level %d\n", name, at.x, at.y, at.z, game.Hero().Floor(),
                    game::DataManager::instance->CurrentLevel());
    };
    game.Frame();
    shoot(0.3f);
    shoot(0.5f);
    shoot(1);
    game::Elevator* const up = game.Floor(2)->Elevator();
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition(up->Owner().Position() * Vec3(1, 1, 0));
    shoot(1);
    shoot(2);
    game.Tap(Key::E);
    for (int i = 0; i < 8; ++i) shoot(0.45f);
    for (const std::string& problem : game.problems) std::printf("%s\n", problem.c_str());
}
