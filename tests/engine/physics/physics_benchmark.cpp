#include <benchmark/benchmark.h>

#include "tests/engine/physics/figure.h"

using tests::Brawl;

// One step of 0.01 s with everything in it: the figures' balance, the casts for it, physics.
static void RunBrawl(benchmark::State& state, Brawl::Setup setup, float knocks) {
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
    state.counters["lost"] = brawl.Lost();
}

static void Standing(benchmark::State& state) {
    RunBrawl(state, {}, 0);
}
static void Knocked(benchmark::State& state) {
    RunBrawl(state, {}, 15);
}
static void Heap(benchmark::State& state) {
    RunBrawl(state, {.isHeap = true}, 0);
}
BENCHMARK(Standing)->Arg(1)->Arg(10)->Arg(30)->Arg(60)->Unit(benchmark::kMillisecond);
BENCHMARK(Knocked)->Arg(1)->Arg(10)->Arg(30)->Arg(60)->Unit(benchmark::kMillisecond);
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
