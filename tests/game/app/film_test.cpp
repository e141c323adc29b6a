// Pictures of a scripted fight, to look at: how it moves is in no number. They land in the folder that FILM names.
//     FILM=/tmp/film FILM_FROM=2 FILM_STEP=0.1 build/play/test_game_app --gtest_filter=Film.*
//     FILM_SHAPE=d            as an upright phone shows it
//     FILM_SCENE=Practice     in another scene than the tower
//     FILM_STILL=1            the hero only stands there
//     FILM_MORTAL=1           the hero may lose
//     FILM_QUALITY=2          at the highest graphics level
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/render/camera.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/camera/camera_manager.h"
#include "game/ui/settings/graphics_quality.h"
#include "tests/game/app/pictures.h"

static std::string StateOf(const game::Unit& unit) {
    const engine::Ref<game::CharacterMovementState>& state = unit.Movement()->CurrentMovementState();
    return state ? state->prefab->GetName() : "";  // he has only just come
}

TEST(Film, OfAFight) {
    const std::string folder = tests::Asked("FILM");
    if (folder.empty()) GTEST_SKIP() << "set FILM to a folder";
    std::filesystem::create_directories(folder);
    tests::Played game(tests::Asked("FILM_SCENE", "BuildingScene"), {.screenshot = "hidden"},
                       tests::Asked("FILM_SEED", 5));
    engine::Graphics::GetSwitches().samples = 0;
    tests::ShapeOfFilm().Show();
    const float from = tests::Asked("FILM_FROM", 0.0f), step = tests::Asked("FILM_STEP", 0.5f);
    const int pictures = tests::Asked("FILM_COUNT", 12);
    int frame = 0;
    game::GraphicsQuality::SetSetting(tests::Asked("FILM_QUALITY", game::GraphicsQuality::Setting()));
    game.Frame();
    const auto eye = [] { return game::CameraManager::Instance()->MainCamera(); };  // a new one in each scene
    for (int i = 0; i < pictures; ++i) {
        const int until = static_cast<int>((from + static_cast<float>(i) * step) / tests::Played::FrameTime);
        for (; frame < until; ++frame) {
            eye()->SetEnabled(frame >= until - 2);  // what nobody looks at is not drawn
            tests::IsAsked("FILM_STILL") ? game.Frame() : game.FightOn();
            if (!tests::IsAsked("FILM_MORTAL")) game.KeepHeroAlive();
        }
        char name[16];
        std::snprintf(name, sizeof name, "%03d.png", i);
        engine::Graphics::SaveCapture((std::filesystem::path(folder) / name).string());
        const engine::Vec3 hero = eye()->WorldToScreen(game.Hero().Position());
        if (tests::IsAsked("FILM_WHO"))
            for (const engine::Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
                std::printf("  %s (%.1f, %.1f) %s\n", unit->Owner().GetName().c_str(), unit->X(), unit->Position().y,
                            StateOf(*unit).c_str());
        std::printf("%s hero at pixel %.0f %.0f\n", name, hero.x,
                    static_cast<float>(engine::Screen::Size().y) - hero.y);
    }
    for (const std::string& problem : game.problems) std::printf("%s\n", problem.c_str());
}
