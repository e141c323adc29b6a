/*
 * Measures what reading and changing the player's profile costs. World and profile are built
 * before the timed loop, so only the calls within it count.
 */
#include <benchmark/benchmark.h>

#include "engine/core/world.h"
#include "engine/storage/settings.h"
#include "game/save/data_manager.h"
#include "game/save/secure_prefs.h"
#include "game/save/types.h"

using namespace game;

namespace {

struct Played {
    World world{{.types = {ListSaveTypes}, .systems = {[] { return MakeSettings(""); }}}};
    // Must stay below the world, as members are set up in order and the object is created in that
    // world. Reset drops what SecurePrefs remembers of an earlier one.
    DataManager& profile = []() -> DataManager& {
        SecurePrefs::Reset();
        return SceneObject::Create("profile").AddComponent<DataManager>();
    }();
};

// What a busy frame asks of the profile.
void TwentyReads(benchmark::State& state) {
    const Played played;
    const DataManager& profile = played.profile;
    for (auto _ : state)
        for (int i = 0; i < 5; ++i) {
            benchmark::DoNotOptimize(profile.Coin());
            benchmark::DoNotOptimize(profile.CurrentLevel());
            benchmark::DoNotOptimize(profile.SkipFightOrRollFirstRun());
            benchmark::DoNotOptimize(profile.CurrentHP());
        }
}
BENCHMARK(TwentyReads);

void OneChange(benchmark::State& state) {
    Played played;
    // Counts up, since setting an equal value again would change nothing.
    int coins = 0;
    for (auto _ : state) played.profile.SetCoin(++coins);
}
BENCHMARK(OneChange);

}  // namespace
