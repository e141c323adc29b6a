/*
 * Measures what a frame costs with many components, with and without a frame callback, and what it
 * costs to copy a large template. Each benchmark registers its component types through WithTypes
 * and fills its world before the timed loop.
 */
#include <benchmark/benchmark.h>

#include "engine/core/component.h"
#include "engine/core/scenes.h"
#include "engine/core/world.h"

using namespace engine;

namespace {

struct Idle : Component {
    DESIGNED(Idle, amount)
    float amount = 1;
};

// About what a part of a fighter has: numbers, lists and references to its neighbours.
struct Limb : Component {
    DESIGNED(Limb, force, damper, limit, isStrong, offset, tag, parent, neighbours, target)
    float force = 800, damper = 40, limit = 800;
    bool isStrong = true;
    Vec3 offset = Zero;
    std::string tag = "limb";
    Ref<Limb> parent;
    std::vector<Ref<Limb>> neighbours;
    Ref<SceneObject> target;
};

struct Busy : Component {
    int frames = 0;
    void OnFrame() override { ++frames; }
};

Program WithTypes() {
    return {.types = {[](Types& types) { types.Add<Busy, Idle, Limb>(); }}};
}

template <class T>
void Frames(benchmark::State& state) {
    World world(WithTypes());
    for (int i = 0; i < state.range(0); ++i) SceneObject::Create("object").AddComponent<T>();
    // A first frame outside the measurement takes the work that new components cause only once.
    world.Frame(0.01f);
    for (auto _ : state) world.Frame(0.01f);
}
BENCHMARK(Frames<Idle>)->Arg(0)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK(Frames<Busy>)->Arg(10000)->Unit(benchmark::kMicrosecond);

// A template of 40 objects with 60 components, copied and destroyed.
void CopyTemplate(benchmark::State& state) {
    World world(WithTypes());
    SceneObject& original = SceneObject::CreateTemplate("fighter");
    SceneObject* object = &original;
    Limb* last = nullptr;
    for (int i = 0; i < 40; ++i) {
        // Every fourth object hangs on the root and the others on the one before, so a branch is
        // at most four objects long. Forty limbs and an Idle on each odd object make the 60
        // components.
        if (i > 0) object = &SceneObject::Create("a limb of the fighter", i % 4 ? object : &original);
        Limb& limb = object->AddComponent<Limb>();
        limb.parent = last;
        limb.target = &original;
        if (last) limb.neighbours = {last, &limb};
        last = &limb;
        if (i % 2) object->AddComponent<Idle>();
    }
    std::vector<SceneObject*> copies;
    for (auto _ : state) {
        copies.push_back(&original.Copy());
        // Copies are cleared away in batches of 100 while the clock is stopped, so only the
        // copying is timed.
        if (copies.size() < 100) continue;
        state.PauseTiming();
        for (SceneObject* const copy : copies) Destroy(copy);
        copies.clear();
        world.Frame(0.01f);
        state.ResumeTiming();
    }
    delete static_cast<Object*>(&original);
}
BENCHMARK(CopyTemplate)->Unit(benchmark::kMicrosecond);

}  // namespace
