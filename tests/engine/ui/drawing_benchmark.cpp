// What a frame costs: three furnished storeys with 24 fighters under a full HUD, as in the thick of a run, drawn until
// the picture stands. The budget without a graphics chip, on 8 free cores, is 16 ms at the low level and 30 ms at the
// high one.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <filesystem>

#include "engine/ui/label.h"
#include "tests/engine/render/stage.h"
#include "tests/engine/ui/sheet.h"
#include "tests/milliseconds.h"

using namespace engine;
using tests::Milliseconds;

// One folder with the kit and the interface, without what only the game can read.
static std::string AssetsForBoth() {
    namespace fs = std::filesystem;
    const fs::path folder = fs::temp_directory_path() / "drawing_benchmark";
    fs::remove_all(folder);
    fs::create_directories(folder);
    for (const char* const part : {"kit", "interface"}) fs::copy(fs::path("assets") / part, folder / part);
    return folder.string();
}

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

// Its health and its combo change in every frame.
class Hud {
public:
    Hud() : _screen(Assets::Get<Template>("Fight").Copy()) {}
    void Change() {
        ++_frame;
        _health->SetText(std::to_string(_frame % 120));
        _combo->SetText(std::to_string(_frame % 100));
        _bar.SetLocalScale({0.5f + 0.004f * static_cast<float>(_frame % 100), 1, 1});
    }

private:
    SceneObject& _screen;
    SceneObject& _bar = *_screen.FindBelow("Now");
    Label* const _health = _screen.FindBelow("Health")->GetComponent<Label>();
    Label* const _combo = _screen.FindBelow("Combo Counter 0")->GetComponent<Label>();
    int _frame = 0;
};

static void DrawFrame(benchmark::State& state) {
    tests::Stage stage(
        {1280, 720}, {.types = {ListUiTypes}, .systems = {MakeInput, MakeUi}, .start = {LoadAssets(AssetsForBoth())}});
    const AddedAssets screens(tests::GalleryScreens(), "gallery.json");
    Graphics::SetLevel(static_cast<Graphics::Level>(state.range(0)));
    state.SetLabel(std::string(EnumNames<Graphics::Level>()[static_cast<size_t>(state.range(0))].name));
    ShowCrowd(stage);
    Hud hud;
    Graphics::SetMeasured(true);
    stage.Draw(10);
    double shadows = 0, interface = 0;
    std::vector<double> frames;
    const double all = Milliseconds(CLOCK_PROCESS_CPUTIME_ID), own = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    for (auto _ : state) {
        hud.Change();
        const double began = Milliseconds(CLOCK_MONOTONIC);
        stage.Draw();
        frames.push_back(Milliseconds(CLOCK_MONOTONIC) - began);
        const Graphics::Cost& cost = Graphics::LastCost();
        shadows += cost.shadowMilliseconds;
        interface += frames.back() - cost.milliseconds + cost.overlayMilliseconds;  // layout and triangles too
    }
    // On a busy machine the processor's time tells more than the clock: what this thread did, and all together.
    const double allSpent = Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - all;
    const double ownSpent = Milliseconds(CLOCK_THREAD_CPUTIME_ID) - own;
    const auto mean = [&](double sum) { return benchmark::Counter(sum / static_cast<double>(state.iterations())); };
    std::sort(frames.begin(), frames.end());
    state.counters["frame_ms"] = frames[frames.size() / 2];
    state.counters["fastest_ms"] = frames.front();
    state.counters["shadows_ms"] = mean(shadows);
    state.counters["ui_ms"] = mean(interface);
    state.counters["cpu_own_ms"] = mean(ownSpent);
    state.counters["cpu_all_ms"] = mean(allSpent);
    state.counters["triangles"] = Graphics::LastCost().triangles;
    state.counters["calls"] = Graphics::LastCost().calls;
    Graphics::SetMeasured(false);
}
BENCHMARK(DrawFrame)->DenseRange(0, 2)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();
