/*
 * Measures how long a folder of JSON files takes to load, with references resolved and objects
 * built. MakeFolder writes the files once before the timed loop; each round then loads them all
 * through a new loader, and the folder is removed at the end.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "engine/assets/asset_loader.h"
#include "engine/core/component.h"

using namespace engine;

namespace {

struct Move : Asset {
    DESIGNED(Move, damage, speed, force, next, sounds)
    int damage = 1;
    float speed = 1;
    Vec3 force = Zero;
    Ref<Move> next;
    std::vector<std::string> sounds;
};
struct Limb : Component {
    DESIGNED(Limb, force, damper, parent)
    float force = 0, damper = 0;
    Ref<SceneObject> parent;
};

// As many files as the whole game may have: 300 moves of their own, a family of 1000, and 50 fighters of 40 objects.
std::string MakeFolder() {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "assets_benchmark";
    std::filesystem::create_directories(folder);
    // The shared tail of a move, with its closing brace; what comes before it opens the object and
    // sets next.
    const std::string fields = R"("damage": 3, "speed": 1.25, "force": [1, 2.5, 0], "sounds": ["Hit", "Swish"] })";
    for (int i = 0; i < 300; ++i)
        std::ofstream(folder / ("Move " + std::to_string(i) + ".json"))
            << R"({ "type": "Move", "next": "Family 7", )" << fields;
    // Moves point to Family 7 and the family points to Move 5, so the references form a circle.
    // The stream closes on return, before anything is loaded.
    std::ofstream family(folder / "Family.json");
    family << R"({ "family": "Move", "entries": {)";
    for (int i = 0; i < 1000; ++i)
        family << (i ? "," : "") << "\"Family " << i << R"(": { "next": "Move 5", )" << fields;
    family << "} }";
    for (int i = 0; i < 50; ++i) {
        std::ofstream fighter(folder / ("Fighter " + std::to_string(i) + ".json"));
        fighter << R"({ "type": "Template", "children": [)";
        // Limbs 0 to 2 name Limb 3 as their parent before it appears in the file.
        for (int k = 0; k < 40; ++k)
            fighter << (k ? "," : "") << "{ \"name\": \"Limb " << k << R"(", "position": [0, 1, 0], "components": {
                "Limb": { "force": 800, "damper": 40, "parent": "Limb 3" } } })";
        fighter << "] }";
    }
    return folder;
}

void LoadEverything(benchmark::State& state) {
    // The loader finds types by the names in the files, so they are registered first.
    Types().Add<Limb, Move, Template>();
    const std::string folder = MakeFolder();
    for (auto _ : state) {
        AssetStore& store = AssetStore::Make();
        AssetLoader loader(store);
        loader.AddFolder(folder, {});
        // Building the objects now makes it part of the measured time. A problem stops the
        // benchmark, so a failed load is not reported as a fast one.
        if (const auto problems = loader.Finish(AssetLoader::BuildObjects::Now); !problems.empty())
            state.SkipWithError(problems[0].c_str());
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(LoadEverything)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
