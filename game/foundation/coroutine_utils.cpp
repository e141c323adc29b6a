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

Routine WaitUntilTrue(std::function<bool()> condition) {
    while (!condition()) co_await NextFrame();
}

Routine WaitWhileTrue(std::function<bool()> condition) {
    while (condition()) co_await NextFrame();
}

Routine WhenTrue(std::function<bool()> condition, std::function<void()> action) {
    while (!condition()) co_await NextFrame();
    action();
}

Routine OnNextFrame(std::function<void()> action) {
    co_await NextFrame();
    action();
}

Routine AfterSeconds(float seconds, std::function<void()> action) {
    co_await engine::Seconds(seconds);
    action();
}

Routine WaitForRealSeconds(float seconds) {
    const double start = engine::Time::UnscaledNow();
    while (seconds > engine::Time::UnscaledNow() - start) co_await NextFrame();
}

Routine AfterRealSeconds(float seconds, std::function<void()> action) {
    const double start = engine::Time::UnscaledNow();
    while (seconds > engine::Time::UnscaledNow() - start) co_await NextFrame();
    action();
}

Routine WaitForAnimation(engine::Ref<engine::Animator> animation) {
    while (animation && animation->IsPlaying()) co_await NextFrame();
}

Routine AfterAnimation(engine::Ref<engine::Animator> animation, std::function<void()> action) {
    while (animation && animation->IsPlaying()) co_await NextFrame();
    action();
}

}  // namespace game::CoroutineUtils
