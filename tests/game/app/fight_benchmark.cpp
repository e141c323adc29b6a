// What a frame of a fight costs without drawing: eight fighters awake, physics and game together. The budget is 3 ms.
#include <benchmark/benchmark.h>

#include "tests/game/app/brawl.h"

static void FrameWithEightFighters(benchmark::State& state) {
    engine::Log::SetQuiet(true);
    tests::Brawl game;
    const auto refill = [&] {  // with those whom nothing fells for good
        game.Refill(7);
        for (const engine::Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
            if (unit && unit->IsAlive()) unit->Health()->ReceiveHealing(100);
    };
    double least = 8, all = 0;
    for (auto _ : state) {
        state.PauseTiming();
        refill();
        state.ResumeTiming();
        game.FightOn();
        least = std::min<double>(least, 1 + game.Enemies());
        all += 1 + game.Enemies();
    }
    state.counters["fighters"] = all / static_cast<double>(state.iterations());
    state.counters["least"] = least;
}
BENCHMARK(FrameWithEightFighters)->Unit(benchmark::kMillisecond)->MinTime(5);
