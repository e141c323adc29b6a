// What a frame of a fight costs without drawing: eight fighters awake, physics and game together. The budget is 3 ms.
#include <benchmark/benchmark.h>

#include "engine/assets/assets.h"
#include "tests/game/app/played.h"

static void FrameWithEightFighters(benchmark::State& state) {
    engine::Log::SetQuiet(true);
    tests::Played game("Try Waves");
    const auto awake = [] {
        int count = 0;
        for (const engine::Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
            count += unit && unit->IsAlive();
        return count;
    };
    const auto refill = [&] {  // with those whom nothing fells for good
        const engine::Template& worker = engine::Assets::Get<engine::Template>("Office Worker");
        for (int i = awake(); i < 8; ++i) worker.Copy(engine::Placement{.position = {static_cast<float>(i) - 4, 0, 0}});
        for (const engine::Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
            if (unit && unit->IsAlive()) unit->Health()->ReceiveHealing(100);
    };
    double least = 8, all = 0;
    for (auto _ : state) {
        state.PauseTiming();
        refill();
        state.ResumeTiming();
        game.FightOn();
        least = std::min<double>(least, awake());
        all += awake();
    }
    state.counters["fighters"] = all / static_cast<double>(state.iterations());
    state.counters["least"] = least;
}
BENCHMARK(FrameWithEightFighters)->Unit(benchmark::kMillisecond)->MinTime(5);
