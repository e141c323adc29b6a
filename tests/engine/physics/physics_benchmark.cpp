#include <benchmark/benchmark.h>

#include "tests/engine/physics/figure.h"

using tests::Brawl;

// One step of 0.01 s with everything in it: the figures' balance, the casts for it, physics. A solver that is quick
// because its joints gape is no gain: then the benchmark fails.
static void RunBrawl(benchmark::State& state, Brawl::Setup setup, float knocks) {
    constexpr float widestGap = 0.1f;  // an arm is 0.1 thick
    setup.figures = static_cast<int>(state.range(0));
    setup.width = std::max(20.0f, static_cast<float>(setup.figures) * 1.3f);
    setup.height = std::max(8.0f, static_cast<float>(setup.figures) * 0.2f + 3);  // a heap is that high at first
    Brawl brawl(setup);
    for (int i = 0; i < 100; ++i) brawl.Step();
    int step = 0;
    float gap = 0;
    for (auto _ : state) {
        if (knocks > 0 && step++ % 50 == 0) brawl.Knock(knocks);
        brawl.Step();
        state.PauseTiming();
        gap = std::max(gap, brawl.LargestGap());
        state.ResumeTiming();
    }
    state.counters["gap"] = gap;
    if (gap > widestGap) state.SkipWithError("the joints come apart");
    if (brawl.Lost() > 0) state.SkipWithError("bodies flew off to nowhere");
}

static void Standing(benchmark::State& state) {
    RunBrawl(state, {.crates = 0}, 15);
}
static void Furnished(benchmark::State& state) {
    RunBrawl(state, {.crates = 20}, 15);
}
static void Heap(benchmark::State& state) {
    RunBrawl(state, {.crates = 0, .isHeap = true}, 0);
}
BENCHMARK(Standing)->Arg(1)->Arg(10)->Arg(30)->Arg(60)->Unit(benchmark::kMillisecond);
BENCHMARK(Furnished)->Arg(1)->Arg(10)->Arg(30)->Arg(60)->Unit(benchmark::kMillisecond);
BENCHMARK(Heap)->Arg(1)->Arg(10)->Arg(30)->Arg(60)->Unit(benchmark::kMillisecond);

static void CopyFigure(benchmark::State& state) {
    const tests::Headless world(tests::WithPhysics());
    const engine::Template figure(tests::MakeFigure());
    for (auto _ : state) {
        engine::SceneObject& copy = figure.Copy();
        engine::Physics::Raycast(engine::Zero, engine::Up, 1, engine::LayerMask::All());  // takes it into the world
        state.PauseTiming();
        copy.SetActive(false);
        state.ResumeTiming();
    }
}
BENCHMARK(CopyFigure)->Unit(benchmark::kMicrosecond);
