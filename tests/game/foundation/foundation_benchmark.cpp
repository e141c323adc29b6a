/*
 * Measures five frequent operations: reaching a singleton, reading a designed enumeration value,
 * taking from a typed pool, posting an event and fetching a component. Each benchmark builds its
 * world and objects before the timed loop, so that setup isn't counted. DoNotOptimize keeps the
 * compiler from dropping results that nothing else reads.
 */
#include <benchmark/benchmark.h>

#include "engine/assets/assets.h"
#include "game/foundation/containers/type_instance_collection.h"
#include "game/foundation/event_dispatcher.h"
#include "game/foundation/extensions/game_object_extensions.h"
#include "game/foundation/scriptable_enum.h"
#include "game/foundation/singleton_behaviour.h"
#include "tests/headless.h"

using namespace engine;
using tests::Add;
using tests::Headless;

// What the game asks for at every hit, sound and step of a fight.
namespace game {

struct Manager : SingletonBehaviour<Manager> {
    int value = 1;
};
static void ManagerByItsClass(benchmark::State& state) {
    Headless world;
    Add<Manager>();
    int sum = 0;
    for (auto _ : state) {
        // The presence check is timed along with the access.
        if (Manager::HasInstance()) sum += Manager::Instance()->value;
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(ManagerByItsClass);

class Attack : public ScriptableEnum {
    DESIGNED(Attack, force)
public:
    int force = 1;
    static Attack& Punch() { return Cached<Attack, "Punch">(); }
};
static void EnumerationValue(benchmark::State& state) {
    // The type is registered with the world before the assets that name it as their family are
    // added.
    Headless world({.types = {[](Types& types) { types.Add<Attack>(); }}});
    const AddedAssets assets(R"({ "family": "Attack", "entries": { "Kick": {}, "Punch": {} } })");
    int sum = 0;
    for (auto _ : state) benchmark::DoNotOptimize(sum += Attack::Punch().force);
}
BENCHMARK(EnumerationValue);

struct Sound : Component {};
struct BlendSound : Sound {};
struct EffectSound : Sound {};
// A child of EffectSound, so the search below also has a derived type to consider.
struct LoudSound : EffectSound {};
static void TakeFromThePoolAndReturn(benchmark::State& state) {
    Headless world;
    TypeInstanceCollection<Sound> idle;
    for (int i = 0; i < 5; ++i) idle.Add(Add<BlendSound>());
    for (int i = 0; i < 20; ++i) idle.Add(Add<EffectSound>());
    idle.Add(Add<LoudSound>());
    for (auto _ : state) {
        // The pool holds 26 sounds, 21 of which are an EffectSound or derived from it.
        const Ref<Sound> sound = idle.GetFirstInstance<EffectSound>(/*includeChildTypes*/ true);
        // What is taken goes back in the same round, so the pool is equally full for the next.
        idle.Remove(sound);
        idle.Add(sound);
    }
}
BENCHMARK(TakeFromThePoolAndReturn);

static void PostAnEvent(benchmark::State& state) {
    Headless world;
    int heard = 0;
    Manager& manager = Add<Manager>();
    for (int i = 0; i < 5; ++i)
        EventDispatcherExtension::RegisterListener(&manager, EventID::UpdateCoin, [&](const std::any&) { ++heard; });
    // Each post calls five listeners, so the time covers the lookup and five calls.
    for (auto _ : state) EventDispatcherExtension::PostEvent(&manager, EventID::UpdateCoin, 7);
    benchmark::DoNotOptimize(heard);
}
BENCHMARK(PostAnEvent);

static void GetOrAddAComponent(benchmark::State& state) {
    Headless world;
    SceneObject& object = Add<BlendSound>().Owner();
    // The object starts with a BlendSound alone. The first round adds the LoudSound and later
    // rounds find it, so in a long run the time is mostly that of finding.
    for (auto _ : state) benchmark::DoNotOptimize(&GameObjectExtensions::GetOrAddComponent<LoudSound>(object));
}
BENCHMARK(GetOrAddAComponent);

}  // namespace game
