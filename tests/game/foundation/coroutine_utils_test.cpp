/*
 * Checks when the coroutine helpers run their actions, counted in frames of a headless world, and
 * what becomes of the object that carries the routines. A table sets waits on conditions, frames,
 * game time and real time against the expected number of frames. Further tests wait for an
 * animation clip and load another scene while routines are running.
 */
#include "game/foundation/coroutine_utils.h"

#include <gtest/gtest.h>

#include "tests/headless.h"

using namespace engine;
using namespace game::CoroutineUtils;
using tests::Headless;

namespace game {

// In how many frames of 0.01 s the action runs; 0: within the start; -1: not within 20.
static int FramesUntil(Headless& world, const std::function<Routine(std::function<void()>)>& make) {
    bool done = false;
    const RoutineHandle handle = StartCoroutine(make([&done] { done = true; }));
    int frames = 0;
    for (; !done && frames < 20; ++frames) world.Frame();
    // The handle must report running exactly as long as the action hasn't run.
    EXPECT_EQ(handle.IsRunning(), !done);
    // The routine holds a reference to the local flag, so it is stopped before the function
    // returns.
    StopCoroutine(handle);
    return done ? frames : -1;
}

TEST(CoroutineUtils, WhenActionsRun) {
    using Action = std::function<void()>;
    int asked = 0;
    // At 0.01 s a frame, 0.042 s is first passed in the fifth frame. At half speed a frame brings
    // 0.005 s, which makes nine. The condition that holds at its fourth asking needs three frames,
    // as the first asking happens within the start.
    const struct {
        const char* rule;
        std::function<Routine(Action)> make;
        float timeScale;
        int frames;
    } cases[] = {
        {"fulfilled at once", [](Action a) { return WhenTrue([] { return true; }, a); }, 1, 0},
        {"asked once a frame", [&](Action a) { return WhenTrue([&] { return ++asked == 4; }, a); }, 1, 3},
        {"next frame", [](Action a) { return OnNextFrame(a); }, 1, 1},
        {"no game time is still a wait", [](Action a) { return AfterSeconds(0, a); }, 1, 1},
        {"game time", [](Action a) { return AfterSeconds(0.042f, a); }, 1, 5},
        {"slow game time", [](Action a) { return AfterSeconds(0.042f, a); }, 0.5f, 9},
        {"game time stands still", [](Action a) { return AfterSeconds(0.01f, a); }, 0, -1},
        {"no real time is no wait", [](Action a) { return AfterRealSeconds(0, a); }, 1, 0},
        {"real time runs on", [](Action a) { return AfterRealSeconds(0.042f, a); }, 0, 5},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.rule);
        Headless world;
        // Set once the case's own world exists, and before the routine starts.
        Time::SetScale(c.timeScale);
        EXPECT_EQ(FramesUntil(world, c.make), c.frames);
    }
}

TEST(CoroutineUtils, WaitsForAClip) {
    Program program;
    program.systems.push_back(MakeAnimation);
    Headless world(program);
    AnimationClip clip;
    clip.SetName("Wave");
    clip.length = 0.025f;
    Animator& animator = tests::Add<Animator>();
    animator.clips = {clip};
    std::string ended;
    // Without an animator there is nothing to wait for, so the action runs within the start.
    StartCoroutine(AfterAnimation(nullptr, [&] { ended += "nothing "; }));
    EXPECT_EQ(ended, "nothing ");
    animator.Play("Wave");
    StartCoroutine(AfterAnimation(animator, [&] { ended += "clip"; }));
    // The action is still waiting after 0.03 s and has run by 0.05 s.
    world.Run(0.03f);
    EXPECT_EQ(ended, "nothing ");
    world.Run(0.02f);
    EXPECT_EQ(ended, "nothing clip");
}

TEST(CoroutineUtils, TheHolderOutlivesScenes) {
    Headless world({}, {{"One", [] {}}, {"Two", [] {}}});
    int frames = 0;
    StartCoroutine(WaitWhileTrue([&] { return ++frames > 0; }));
    StartCoroutine(WaitUntilTrue([&] { return ++frames < 0; }));
    StartCoroutine(WaitForRealSeconds(0));
    // Three routines share one holder among the objects that survive a scene change.
    EXPECT_EQ(Scenes::Survivors().Roots().size(), 1u);
    EXPECT_EQ(Scenes::Survivors().Roots().front()->GetName(), "Coroutine Holder");
    Scenes::Load("Two");
    world.Frame();
    world.Frame();
    // Both conditions are asked once at the start and once in each of the two frames, so 2 + 4 =
    // 6.
    EXPECT_EQ(frames, 6);
    Destroy(Scenes::Survivors().Roots().front());
    world.Frame();
    const int before = frames;
    // Starting a routine must still work once the old holder is destroyed.
    StartCoroutine(OnNextFrame([] {}));
    world.Frame();
    EXPECT_EQ(frames, before) << "the old routines ended with their holder";
}

}  // namespace game
