// Sounds start in the middle of a fight: none of them may ask for memory once the pool has enough instances.
#include <cstdlib>
#include <new>

#include "tests/game/audio/sounds.h"

#ifndef __SANITIZE_ADDRESS__  // which counts for itself, and wants no other
static int allocations = 0;   // of this whole program

// Never inline: the compiler looks for pairs of new and delete.
[[gnu::noinline]] void* operator new(size_t size) {
    ++allocations;
    if (void* const memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}

using namespace game;
using tests::Sounds;

namespace {

TEST(RuntimeSoundPool, APlayAllocatesNothingOnceWarm) {
    Sounds world;
    world.LoadAssets();
    const Ref<EffectSoundBank> punch = Assets::Get<EffectSoundBank>("Punch");
    const Ref<ImpactSoundBank> fall = Assets::Get<ImpactSoundBank>("BodyFallSoft");
    const Ref<EffectSoundBank> muffled =
        world.Make("\"_lowPassFilter\": { \"_isEnabled\": true }, \"_clipSelection\": \"Shuffle\"");
    SceneObject& followed = SceneObject::Create("followed");
    int heard = 0;
    const auto fight = [&](int frames) {
        const int before = allocations;
        for (int i = 0; i < frames; ++i) {
            heard += static_cast<bool>(EffectSoundBankExtenstions::Play(punch, followed));
            heard += static_cast<bool>(ImpactSoundBankExtenstions::Play(fall, Vec3(1, 2, 0), 4));
            heard += static_cast<bool>(EffectSoundBankExtenstions::Play(muffled));
            world.Frame(0.1f);
        }
        return allocations - before;
    };
    EXPECT_GT(fight(100), 0) << "the pool grows";
    heard = 0;
    EXPECT_EQ(fight(100), 0);
    EXPECT_EQ(heard, 300);
}

}  // namespace
#endif
