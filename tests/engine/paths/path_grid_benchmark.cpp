#include <benchmark/benchmark.h>

#include "engine/paths/path_grid.h"
#include "engine/physics/physics.h"
#include "tests/headless.h"

using namespace engine;

namespace {

struct Rungs : Component, Climbable {
    PathLadder GetPathLadder() const override {
        return {Owner().Position().x, Owner().Position().y, Owner().Position().y + 4};
    }
};

// Ten storeys with a ladder to each, and desks about. Each frame one enemy looks for a way two storeys up, as about
// thirty of them do together.
void Search(benchmark::State& state, bool scanBefore) {
    tests::Headless world({.systems = {MakePhysics, MakePaths}});
    const auto box = [](Vec3 centre, Vec3 size) {
        SceneObject& object = SceneObject::Create();
        object.SetPosition(centre);
        object.AddComponent<BoxCollider>().SetSize(size);
    };
    for (int storey = 0; storey < 10; ++storey) {
        const float floor = static_cast<float>(storey) * 4, ladder = storey % 2 == 0 ? 8.0f : -8.0f;
        for (const float side : {-1.0f, 1.0f})
            box({ladder + side * 10.5f, floor - 0.25f, 0}, {20, 0.5f, 4});  // a gap of one unit at the ladder
        for (int desk = 0; desk < 6; ++desk) box({static_cast<float>(desk) * 3 - 8, floor + 0.5f, 1.5f}, {1, 1, 0.5f});
        tests::Add<Rungs>().Owner().SetPosition({ladder, floor - 4, 0});
    }
    PathGrid& grid = tests::Add<PathGrid>();
    PathSeeker& seeker = tests::Add<PathSeeker>();
    size_t points = 0;
    world.Frame();
    for (auto _ : state) {
        if (scanBefore) grid.Scan();
        seeker.StartPath({-5, 16.8f, 0}, {5, 24.8f, 0},
                         [&](std::shared_ptr<const Path> path) { points = path->points.size(); });
        world.Frame(0.001f);
    }
    state.counters["points"] = static_cast<double>(points);
}

void SearchKnownGround(benchmark::State& state) {
    Search(state, false);
}
void SearchAfterAScan(benchmark::State& state) {
    Search(state, true);
}
BENCHMARK(SearchKnownGround)->Unit(benchmark::kMicrosecond);
BENCHMARK(SearchAfterAScan)->Unit(benchmark::kMicrosecond);

}  // namespace
