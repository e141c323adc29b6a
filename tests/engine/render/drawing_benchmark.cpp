// What a frame costs: three furnished storeys with 24 fighters, as in the thick of a run, drawn until the picture
// stands. The budget without a graphics chip, on 8 free cores, is 16 ms at the low level and 30 ms at the high one.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "tests/engine/render/stage.h"

using namespace engine;

static void ShowCrowd(tests::Stage& stage) {
    tests::PosedScene scene = stage.Find("office");
    scene.effects.clear();
    const auto& more = stage.Find("crowd").fighters;
    for (size_t i = 0; scene.fighters.size() < 24; ++i) {
        tests::PosedFighter fighter = more[i % more.size()];
        const float x = i < more.size() ? 0 : i % 2 ? 2.4f : -2.6f, y = i < 10 ? 0 : i % 2 ? 4 : -4;
        for (auto& body : fighter.bodies) {
            body[0] += x;
            body[1] += y;
        }
        scene.fighters.push_back(fighter);
    }
    stage.Show(scene);
    for (const char* const effect : {"Hit", "Dust", "Paper"})
        Assets::Get<Template>(effect).Copy({.parent = nullptr, .position = {0.7f, 25.4f, -0.3f}});
}

static double Milliseconds(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

static void DrawFrame(benchmark::State& state) {
    static tests::Stage& stage = *new tests::Stage;  // one for all; the end of the program takes it away
    Graphics::SetLevel(static_cast<Graphics::Level>(state.range(0)));
    state.SetLabel(std::string(EnumNames<Graphics::Level>()[static_cast<size_t>(state.range(0))].name));
    ShowCrowd(stage);
    Graphics::SetMeasured(true);
    stage.Draw(10);
    double shadows = 0, overlays = 0;
    std::vector<double> frames;
    const double all = Milliseconds(CLOCK_PROCESS_CPUTIME_ID), own = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    for (auto _ : state) {
        stage.Draw();
        const Graphics::Cost& cost = Graphics::LastCost();
        frames.push_back(cost.milliseconds);
        shadows += cost.shadowMilliseconds;
        overlays += cost.overlayMilliseconds;
    }
    // On a busy machine the processor's time tells more than the clock: what this thread did, and all together.
    const double allSpent = Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - all;
    const double ownSpent = Milliseconds(CLOCK_THREAD_CPUTIME_ID) - own;
    const auto mean = [&](double sum) { return benchmark::Counter(sum / static_cast<double>(state.iterations())); };
    std::sort(frames.begin(), frames.end());
    state.counters["draw_ms"] = frames[frames.size() / 2];
    state.counters["fastest_ms"] = frames.front();
    state.counters["shadows_ms"] = mean(shadows);
    state.counters["overlay_ms"] = mean(overlays);
    state.counters["cpu_own_ms"] = mean(ownSpent);
    state.counters["cpu_all_ms"] = mean(allSpent);
    state.counters["triangles"] = Graphics::LastCost().triangles;
    state.counters["calls"] = Graphics::LastCost().calls;
    Graphics::SetMeasured(false);
}
BENCHMARK(DrawFrame)->DenseRange(0, 2)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();
