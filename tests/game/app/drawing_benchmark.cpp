// What a frame of the real game costs one core without a graphics chip: the fight and its picture, ten enemies in the
// tower under the whole interface, at 1280 x 720. The budget is 10, 16.6 and 33 ms at the three levels.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdlib>

#include "engine/assets/assets.h"
#include "engine/render/graphics.h"
#include "engine/window/screen.h"
#include "game/ui/settings/graphics_quality.h"
#include "tests/game/app/played.h"
#include "tests/milliseconds.h"

using namespace engine;

static void Refill(tests::Played& game, size_t& sent) {
    const char* const kinds[] = {"BasicEnemy", "FatEnemy", "AxeEnemy", "NinjaEnemy"};
    const int floor = game.Hero().Floor();
    int enemies = 0;
    for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
        enemies += unit && unit != &game.Hero() && unit->IsAlive() && unit->Floor() == floor;
    for (; enemies < 10; ++enemies, ++sent)
        Assets::Get<Template>(kinds[sent % std::size(kinds)])
            .Copy({.parent = nullptr, .position = {sent % 2 ? 5.0f : -5.0f, 4.0f * static_cast<float>(floor), 0}});
}

static void DrawnFightInTower(benchmark::State& state) {
    Log::SetQuiet(true);
    setenv("LP_NUM_THREADS", "0", /*overwrite*/ 1);  // the driver draws on our thread, whose time is measured
    tests::Played game("BuildingScene", {.screenshot = "hidden"});
    Screen::SetSize({1280, 720});
    game::GraphicsQuality::SetSetting(static_cast<int>(state.range(0)));
    state.SetLabel(game::GraphicsQuality::Name(static_cast<int>(state.range(0))));
    size_t sent = 0;
    const auto next = [&] {
        game.KeepHeroAlive();
        Refill(game, sent);
        game.FightOn();
    };
    for (int i = 0; i < 60; ++i) next();
    std::vector<double> frames;
    for (auto _ : state) {
        const double before = tests::Milliseconds();
        next();
        frames.push_back(tests::Milliseconds() - before);
    }
    std::sort(frames.begin(), frames.end());
    state.counters["median_ms"] = frames[frames.size() / 2];
    state.counters["slowest_ms"] = frames.back();
    state.counters["triangles"] = Graphics::LastCost().triangles;
}
BENCHMARK(DrawnFightInTower)->DenseRange(0, 2)->Iterations(100)->Unit(benchmark::kMillisecond);
