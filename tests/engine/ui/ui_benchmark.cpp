// What the interface costs in a frame: a full HUD with a move bar, and a long label.
#include <benchmark/benchmark.h>

#include "engine/ui/label.h"
#include "engine/ui/painter.h"
#include "tests/engine/ui/sheet.h"

using namespace engine;

namespace {

// The order counts: Hud compares with >=, so Texts moves the bar as well, and the values are
// indices into its names.
enum Change { Nothing, Bar, Texts };

void Hud(benchmark::State& state) {
    tests::Sheet sheet;
    const AddedAssets screens(tests::GalleryScreens(), "gallery.json");
    SceneObject& hud = Assets::Get<Template>("Fight").Copy();
    SceneObject& bar = *hud.FindBelow("Now");
    Label& combo = *hud.FindBelow("Combo Counter 0")->GetComponent<Label>();
    Label& health = *hud.FindBelow("Health")->GetComponent<Label>();
    // A system of its own, beside the one in the sheet, lets the loop time Layout alone, without
    // the rest of a frame.
    const std::unique_ptr<System> ui = MakeUi();
    // The first layout of the fresh copy happens here, outside the measured loop.
    sheet.Frame();
    int n = 0;
    for (auto _ : state) {
        ++n;
        // The scale runs from 0.5 to 0.896 and starts over: n = 50 gives 0.5 + 0.4 * 0.5 = 0.7. It
        // differs from the one before in each round, so there is a change to lay out each time.
        if (state.range(0) >= Bar) bar.SetLocalScale({0.5f + 0.4f * static_cast<float>(n % 100) / 100, 1, 1});
        if (state.range(0) >= Texts) {
            combo.SetText(std::to_string(n % 100));
            health.SetText(std::to_string(n % 120));
        }
        ui->Layout();
    }
    // Painted once after the loop, so it adds nothing to the time. Batches without indices are
    // left out of the count.
    Painter painter;
    painter.Paint(hud);
    state.counters["batches"] =
        static_cast<double>(std::count_if(painter.list.batches.begin(), painter.list.batches.end(),
                                          [](const FlatBatch& b) { return !b.indices.empty(); }));
    const char* const names[] = {"nothing changes", "a bar moves", "a bar and two numbers"};
    state.SetLabel(names[state.range(0)]);
}
BENCHMARK(Hud)->DenseRange(Nothing, Texts)->Unit(benchmark::kMicrosecond);

void WholeFrame(benchmark::State& state) {  // with its events and controls
    tests::Sheet sheet;
    const AddedAssets screens(tests::GalleryScreens(), "gallery.json");
    Assets::Get<Template>("Fight").Copy();
    Input::FeedMouse({640, 360});
    for (auto _ : state) sheet.Frame();
}
BENCHMARK(WholeFrame)->Unit(benchmark::kMicrosecond);

void LongLabel(benchmark::State& state) {
    tests::Sheet sheet;
    Label& label = sheet.Put<Label>("label", {100, 100, 900, 200});
    label.SetFont(Assets::Find<Font>("Roboto Condensed"));
    label.SetAutoSize(16, 60);
    label.SetOutline(0.2f, {0, 0, 0, 1});
    std::string text = "Just <color=#FFD23F>3</color> more floors. ";
    while (text.size() < 230) text += "Works on ceilings too, but <b>they</b> hit back. ";
    label.SetText(text);
    const std::unique_ptr<System> ui = MakeUi();
    sheet.Frame();
    for (auto _ : state) {
        if (state.range(0) != 0) {
            // The last character changes each round while the length stays the same. The text ends
            // in a space at first, which becomes '!', then '?', then '!' again.
            text.back() = text.back() == '!' ? '?' : '!';
            label.SetText(text);
        }
        ui->Layout();
    }
    state.SetLabel(std::to_string(label.LetterCount()) + " letters, " + (state.range(0) ? "changed" : "unchanged"));
}
// Argument 0 lays out the same text again and again, 1 a changed one.
BENCHMARK(LongLabel)->DenseRange(0, 1)->Unit(benchmark::kMicrosecond);

}  // namespace
