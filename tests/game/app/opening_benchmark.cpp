// The menu opens, then the tower, with pictures: what the first ones cost the game's own thread. SLOWEST=20 lists the
// slowest. Once a process, since whatever is made at its first use is made then.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdlib>

#include "engine/window/screen.h"
#include "tests/game/app/played.h"
#include "tests/milliseconds.h"

static void MenuToTower(benchmark::State& state) {
    engine::Log::SetQuiet(true);
    setenv("LP_NUM_THREADS", "0", /*overwrite*/ 1);  // the driver draws on our thread, whose time is measured
    tests::Played game("MenuSceneQuillmoor", {.screenshot = "hidden"});
    engine::Screen::SetSize({1280, 720});
    const auto cost = [](auto&& play) {
        const double before = tests::Milliseconds();
        play();
        return tests::Milliseconds() - before;
    };
    const auto slowest = [](std::vector<double> pictures) {
        return *std::max_element(pictures.begin(), pictures.end());
    };
    for (auto _ : state) {
        state.counters["menu_first_ms"] = cost([&] { game.Frame(); });
        std::vector<double> pictures;
        for (int i = 0; i < 180; ++i) pictures.push_back(cost([&] { game.Frame(); }));
        state.counters["menu_slowest_ms"] = slowest(std::exchange(pictures, {}));
        engine::Scenes::Load("BuildingScene");
        state.counters["switch_ms"] = cost([&] { game.Frame(); });
        state.counters["tower_first_ms"] = cost([&] { game.Frame(); });
        for (int i = 0; i < 180; ++i) {
            pictures.push_back(cost([&] { game.FightOn(); }));
            game.KeepHeroAlive();
        }
        state.counters["tower_slowest_ms"] = slowest(pictures);
    }
}
BENCHMARK(MenuToTower)->Iterations(1)->Unit(benchmark::kMillisecond);
