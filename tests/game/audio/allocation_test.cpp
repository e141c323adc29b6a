// Sounds start in the middle of a fight: none of them may ask for memory once the pool has enough instances.
#include "tests/count_allocations.h"
#include "tests/game/audio/sounds.h"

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
    // Returns how many allocations the given number of frames made, those of the world's own frame
    // included.
    const auto fight = [&](int frames) {
        const int before = tests::allocations;
        for (int i = 0; i < frames; ++i) {
            heard += static_cast<bool>(EffectSoundBankExtenstions::Play(punch, followed));
            heard += static_cast<bool>(ImpactSoundBankExtenstions::Play(fall, Vec3(1, 2, 0), 4));
            heard += static_cast<bool>(EffectSoundBankExtenstions::Play(muffled));
            world.Frame(0.1f);
        }
        return tests::allocations - before;
    };
    // The first hundred frames warm the pool up; only the second hundred have to do without new
    // memory.
    EXPECT_GT(fight(100), 0) << "the pool grows";
    heard = 0;
    EXPECT_EQ(fight(100), 0);
    // Three sounds in each of 100 frames. Without this check, plays that were refused would also
    // pass, since they allocate nothing.
    EXPECT_EQ(heard, 300);
}

}  // namespace
