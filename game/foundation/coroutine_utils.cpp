/*
 * Starts routines on one shared component, made on demand when the reference to it is empty. The
 * waits on a condition all end in WhenTrue, which asks once a frame; WaitWhileTrue negates its
 * condition first. The real-time waits compare the unscaled clock each frame instead.
 */
#include "game/foundation/coroutine_utils.h"

#include "engine/core/time.h"

namespace game::CoroutineUtils {

using engine::NextFrame;
using engine::Routine;

static engine::Ref<CorooutineHolder> _coroutineHolder;

static void CreateCoroutineHolder() {
    engine::SceneObject& object = engine::SceneObject::Create("Coroutine Holder");
    _coroutineHolder = object.AddComponent<CorooutineHolder>();
    object.SurviveSceneSwitch();
}

engine::RoutineHandle StartCoroutine(Routine routine) {
    if (!_coroutineHolder) CreateCoroutineHolder();
    return _coroutineHolder->StartRoutine(std::move(routine));
}

void StopCoroutine(engine::RoutineHandle routine) {
    routine.Stop();
}

// Both functions are taken by value, since the routine still calls them frames after the caller
// has moved on.
Routine WhenTrue(std::function<bool()> condition, std::function<void()> action) {
    while (!condition()) co_await NextFrame();
    action();
}
Routine WaitUntilTrue(std::function<bool()> condition) {
    return WhenTrue(std::move(condition), [] {});
}
Routine WaitWhileTrue(std::function<bool()> condition) {
    return WaitUntilTrue([condition = std::move(condition)] { return !condition(); });
}

Routine OnNextFrame(std::function<void()> action) {
    co_await NextFrame();
    action();
}

Routine AfterSeconds(float seconds, std::function<void()> action) {
    co_await engine::Seconds(seconds);
    action();
}

Routine AfterRealSeconds(float seconds, std::function<void()> action) {
    // Read when the routine first runs: started at 10.0 with 2 seconds, it acts on the first frame
    // at 12.0 or later.
    const double start = engine::Time::UnscaledNow();
    while (seconds > engine::Time::UnscaledNow() - start) co_await NextFrame();
    action();
}
Routine WaitForRealSeconds(float seconds) {
    return AfterRealSeconds(seconds, [] {});
}

Routine AfterAnimation(engine::Ref<engine::Animator> animation, std::function<void()> action) {
    // An animator that is gone counts as finished, so the action still runs; it is tested first
    // because IsPlaying needs one.
    return WhenTrue([animation] { return !animation || !animation->IsPlaying(); }, std::move(action));
}
Routine WaitForAnimation(engine::Ref<engine::Animator> animation) {
    return AfterAnimation(std::move(animation), [] {});
}

}  // namespace game::CoroutineUtils
