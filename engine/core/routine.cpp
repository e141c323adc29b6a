/*
 * Runs coroutines on behalf of components. A started routine enters a shared list and runs at once
 * to its first wait; each co_await notes in the promise what it waits for, and Resume() advances
 * those whose moment has come. Ending a routine also moves on whoever waited for it, so Advance(),
 * Stop() and End() may call each other in a chain. Ended entries stay in the list until a pass of
 * Resume() sweeps them out, so code that walks it must check for them.
 */
#include "engine/core/routine.h"

#include <algorithm>

#include "engine/core/component.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/core/world.h"

namespace engine {

namespace detail {
// The list, the handles and a routine waiting for this one share its ownership. The way back, from
// here to those who wait, is weak, or the two would keep each other alive.
struct RunningRoutine : std::enable_shared_from_this<RunningRoutine> {
    RunningRoutine(Component* component, Routine code) : owner(component), routine(std::move(code)) {}

    Ref<Component> owner;
    Routine routine;
    bool isInside = false;  // its code is running right now
    bool stopped = false;
    bool ended = false;
    std::vector<std::weak_ptr<RunningRoutine>> waiting;  // for this one to end
};
}  // namespace detail

using detail::RunningRoutine;
using detail::Wait;

namespace {
std::vector<std::shared_ptr<RunningRoutine>> running;  // in order of their starts
}

// The frame number is what lets IsUp() refuse a wait in the frame in which it began.
static std::suspend_always Begin(Wait& wait, Wait::Kind kind, double until = 0) {
    wait.kind = kind;
    wait.sinceFrame = Time::Frame();
    wait.until = until;
    return {};
}

std::suspend_always Routine::promise_type::await_transform(NextFrame) {
    return Begin(wait, Wait::Frame);
}
std::suspend_always Routine::promise_type::await_transform(EndOfFrame) {
    return Begin(wait, Wait::FrameEnd);
}
std::suspend_always Routine::promise_type::await_transform(NextPhysicsStep) {
    return Begin(wait, Wait::Step);
}
std::suspend_always Routine::promise_type::await_transform(Seconds s) {
    return Begin(wait, Wait::GameTime, Time::Now() + s.seconds);
}
std::suspend_always Routine::promise_type::await_transform(RealSeconds s) {
    return Begin(wait, Wait::RealTime, Time::UnscaledNow() + s.seconds);
}
std::suspend_always Routine::promise_type::await_transform(Until until) {
    wait.condition = std::move(until.condition);
    return Begin(wait, Wait::Condition);
}
Routine::promise_type::UntilEnded Routine::promise_type::await_transform(const RoutineHandle& other) {
    if (!other.IsRunning()) return {true};
    Begin(wait, Wait::Other);
    waitFor = other._running;
    // A waiter stepped by hand has no entry to be woken through; IsWaiting() looks at waitFor
    // instead.
    if (running) waitFor->waiting.push_back(running->weak_from_this());
    return {false};
}
Routine::promise_type::UntilEnded Routine::promise_type::await_transform(Routine other) {
    if (!running || !running->owner) {  // stepped by hand, and so is the inner one
        // The inner one takes its first step right here; if that already ends it, the outer one
        // goes on without a pause.
        if (!other.MoveNext()) return {true};
        inner = std::make_unique<Routine>(std::move(other));
        return {false};
    }
    return await_transform(Routines::Start(*running->owner, std::move(other)));
}

bool Routine::MoveNext() {
    if (HasEnded()) return false;
    std::unique_ptr<Routine>& inner = _frame.promise().inner;
    // While the inner one has steps left, it takes this one. Once it has ended, the outer code
    // goes on within the same call.
    if (inner && inner->MoveNext()) return true;
    inner.reset();
    _frame.resume();
    if (_frame.promise().error) std::rethrow_exception(std::exchange(_frame.promise().error, nullptr));
    return !_frame.done();
}

bool RoutineHandle::IsRunning() const {
    return _running && !_running->ended && !_running->stopped;
}

void RoutineHandle::Stop() {
    if (_running) Routines::Stop(*_running);
}

void Routines::Stop(RunningRoutine& one) {
    if (one.ended || one.stopped) return;
    one.stopped = true;
    // A coroutine must not be destroyed while its code runs. From inside, only the mark is set,
    // and Advance() ends the routine when the code has come back.
    if (!one.isInside) End(one);
}

static bool MayRun(const Ref<Component>& owner) {
    return owner && !owner->IsDying() && owner->Owner().IsActiveInHierarchy();
}

// Ends it for good. Whoever waited for it goes on, unless his object is about to go too.
void Routines::End(RunningRoutine& one) {
    one.ended = true;
    // From here on the entry holds no coroutine, so its promise may only be touched after a check
    // of ended.
    const Routine frame = std::move(one.routine);  // its locals end here
    for (const std::weak_ptr<RunningRoutine>& weak : std::exchange(one.waiting, {})) {
        const auto waiting = weak.lock();
        if (!waiting || waiting->ended || waiting->isInside) continue;
        // A waiter whose component is dying or inactive is stopped, not left waiting for something
        // that has already happened.
        MayRun(waiting->owner) ? Advance(*waiting) : Stop(*waiting);
    }
}

void Routines::Advance(RunningRoutine& one) {
    one.isInside = true;
    bool goesOn = false;
    // If the code throws, goesOn keeps its false, and the routine is ended below.
    Guarded(one.owner.Get(), [&] { goesOn = one.routine.MoveNext(); });
    one.isInside = false;
    if (!goesOn || one.stopped) End(one);
}

RoutineHandle Routines::Start(Component& owner, Routine routine) {
    if (!owner.Owner().IsActiveInHierarchy()) {  // what is dying still runs to its first wait
        Log::Warning("A routine was started on an inactive object: it does not run", &owner);
        return RoutineHandle();
    }
    const auto one = std::make_shared<RunningRoutine>(&owner, std::move(routine));
    // Set before the first step, as co_await on another routine looks up the component through it.
    one->routine._frame.promise().running = one.get();
    running.push_back(one);
    Advance(*one);
    return RoutineHandle(one);
}

void Routines::StopAll(const Component& owner) {
    const size_t count = running.size();  // whoever waited for one of them may start others
    // By index, since a start can move the list's memory; the copied pointer keeps the entry alive
    // during Stop().
    for (size_t i = 0; i < count; ++i)
        if (const auto one = running[i]; one->owner == &owner) Stop(*one);
}

// Outside the frame pass, only the kind counts: a wait for the end of the frame is up in the same
// frame. In the frame pass, Seconds(2) begun at 10.0 is up in the first later frame whose time is
// at least 12.0.
static bool IsUp(const Wait& wait, Wait::Kind moment) {
    if (moment != Wait::Frame) return wait.kind == moment;
    if (wait.sinceFrame >= Time::Frame()) return false;
    switch (wait.kind) {
        case Wait::Frame:
            return true;
        case Wait::GameTime:
            return Time::Now() >= wait.until;
        case Wait::RealTime:
            return Time::UnscaledNow() >= wait.until;
        case Wait::Condition:
            // Only makes it due; the condition itself is asked by the caller.
            return true;
        default:
            return false;
    }
}

bool Routine::IsWaiting() const {
    if (HasEnded()) return false;
    const promise_type& promise = _frame.promise();
    if (promise.inner) return promise.inner->IsWaiting();
    switch (promise.wait.kind) {
        case Wait::Start:
            return false;
        case Wait::Condition:
            return !IsUp(promise.wait, Wait::Frame) || !promise.wait.condition();
        case Wait::Other:
            return promise.waitFor && !promise.waitFor->ended;
        case Wait::FrameEnd:
        case Wait::Step:
            return promise.wait.sinceFrame >= Time::Frame();  // nobody tells it of these moments
        default:
            return !IsUp(promise.wait, Wait::Frame);
    }
}

void Routines::Resume(Wait::Kind moment) {
    if (running.empty()) return;
    static std::vector<std::shared_ptr<RunningRoutine>> due;  // one pass at a time; kept for its memory
    due.clear();
    // Collected first, since advancing one may start others and so change the list. Those wait for
    // a later pass.
    for (const auto& one : running)
        if (!one->ended && IsUp(one->routine._frame.promise().wait, moment)) due.push_back(one);
    for (const auto& one : due) {
        // One advanced earlier in this pass may have ended this one.
        if (one->ended || one->isInside) continue;
        if (!one->owner || one->owner->IsDying()) {
            Stop(*one);
            continue;
        }
        const Wait& wait = one->routine._frame.promise().wait;
        if (wait.kind == Wait::Condition) {
            bool met = false;
            // A condition that fails leaves met false, so the routine is stopped and not advanced.
            if (!Guarded(one->owner.Get(), [&] { met = wait.condition(); })) Stop(*one);
            if (!met) continue;
        }
        if (!one->ended) Advance(*one);
    }
    due.clear();
    std::erase_if(running, [](const auto& one) { return one->ended; });
}

void Routines::Reset() {
    for (const auto& one : std::exchange(running, {})) Stop(*one);
}

}  // namespace engine
