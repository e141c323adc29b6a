/*
 * Measures one frame of 1/60 second in a world whose one system is the animation. The models all
 * play the same looping clip and are built before the timed loop, so setting them up does not
 * count.
 */
#include <benchmark/benchmark.h>

#include "engine/animation/animator.h"
#include "tests/headless.h"

using namespace engine;

// 30 running figures of 12 bones, as in a full fight. The rest of the frame is empty.
static void ThirtyFighters(benchmark::State& state) {
    tests::Headless world({.types = {ListAnimationTypes}, .systems = {MakeAnimation}});
    AnimationClip clip;
    clip.SetName("Run");
    clip.length = 0.43f;
    clip.loop = true;
    for (int i = 0; i < 12; ++i) {
        // Six keys from 0 to 0.35 seconds, with first angles of 0, 40, 80, 0, 40 and 80 degrees.
        BoneTrack track{"Bone " + std::to_string(i), {}};
        for (int key = 0; key < 6; ++key)
            track.turns.push_back({static_cast<float>(key) * 0.07f, Euler(static_cast<float>(key % 3) * 40, 10, 0)});
        clip.bones.push_back(track);
    }
    clip.OnLoad();
    // Index of the parent bone, or -1 for the model itself. A parent must stand before its
    // children, because bones[parent] is read while the list is still growing.
    const int parents[] = {-1, 0, 1, 2, 2, 2, 4, 5, 0, 0, 8, 9};  // a spine with head and arms, two legs
    for (int fighter = 0; fighter < 30; ++fighter) {
        SceneObject& model = SceneObject::Create("model");
        std::vector<SceneObject*> bones;
        for (int i = 0; i < 12; ++i)
            bones.push_back(&SceneObject::Create("Bone " + std::to_string(i),
                                                 parents[i] < 0 ? &model : bones[static_cast<size_t>(parents[i])]));
        Animator& animator = model.AddComponent<Animator>();
        animator.clips = {clip};
        animator.Play("Run");
    }
    for (auto _ : state) world.Frame(1 / 60.0f);
}
BENCHMARK(ThirtyFighters)->Unit(benchmark::kMicrosecond);
