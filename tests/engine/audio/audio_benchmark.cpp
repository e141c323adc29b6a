#include <benchmark/benchmark.h>

#include "engine/audio/audio_filters.h"
#include "tests/engine/audio/mixed.h"

using namespace engine;
using namespace tests;

// A second of a busy fight: 64 sounds at their own pitches, a third of them through filters. The time of an iteration
// is the part of one core that sound takes: 50 milliseconds are 5 percent.
static void MixASecond(benchmark::State& state) {
    Mixed world;
    AudioClip clip(Tone(440, 2, 0.01f), 1, 44100);
    for (int i = 0; i < state.range(0); ++i) {
        AudioSource& source = Play(clip, /*loop*/ true);
        source.pitch = 0.9f + 0.003f * static_cast<float>(i);
        source.isPositioned = true;
        if (i >= state.range(1)) continue;
        switch (i % 7) {
            case 0:
            case 1:
                source.Owner().AddComponent<LowPassFilter>();
                break;
            case 2:
            case 3:
                source.Owner().AddComponent<HighPassFilter>();
                break;
            case 4:
                source.Owner().AddComponent<EchoFilter>();
                break;
            case 5:
                source.Owner().AddComponent<ChorusFilter>();
                break;
            case 6:
                source.Owner().AddComponent<ReverbFilter>();
                break;
        }
    }
    world.Run(0.1f);
    for (auto _ : state) {
        world.Run(1, 1 / 60.0f);
        state.PauseTiming();
        world.Take();
        state.ResumeTiming();
    }
}
BENCHMARK(MixASecond)
    ->ArgNames({"sounds", "filtered"})
    ->Args({0, 0})
    ->Args({32, 10})
    ->Args({64, 0})
    ->Args({64, 21})
    ->Args({64, 64})
    ->Unit(benchmark::kMillisecond);
