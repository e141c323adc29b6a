/*
 * Runs callbacks over time as coroutines. The functions that take a component only hand a routine
 * to its StartRoutine; the waits and loops are in the routines. Delays choose between scaled and
 * real time in Wait, while InvokeForRoutine goes frame by frame with a Timer.
 */
#include "game/foundation/extensions/misc_extensions_timed.h"

#include "engine/core/random.h"
#include "game/foundation/timer.h"

namespace game::MiscExtensions {

using engine::Routine;

// A wait of nothing still lasts until the next frame.
static Routine Wait(float seconds, bool useUnscaledTime) {
    if (useUnscaledTime)
        co_await engine::RealSeconds(seconds);
    else
        co_await engine::Seconds(seconds);
}

// The action is taken by value, as the routine outlives this call and must own it.
Routine InvokeRepeatingRoutine(Action action, float delay, bool firstTimeIsRandom, bool useUnscaledTime) {
    // Only the first wait is shortened: with a delay of 2 and a draw of 0.25 the calls come at
    // about 0.5, 2.5 and 4.5.
    const float first = firstTimeIsRandom ? delay * engine::Random::Unit() : delay;
    co_await Wait(first, useUnscaledTime);
    for (;;) {
        action();
        co_await Wait(delay, useUnscaledTime);
    }
}

Routine InvokeRandomlyRoutine(Action action, float minDelay, float maxDelay, bool useUnscaledTime) {
    for (;;) {
        const float delay = engine::Random::Range(minDelay, maxDelay);
        co_await Wait(delay, useUnscaledTime);
        action();
    }
}

Routine InvokeDelayedRoutine(Action action, float delay, bool useUnscaledTime) {
    // Skips Wait altogether, since even a wait of 0 would put the call off to the next frame.
    if (delay != 0) co_await Wait(delay, useUnscaledTime);
    action();
}

Routine InvokeForRoutine(float duration, ActionOfProportion action) {
    Timer timer(duration);
    while (!timer.HasFinished()) {
        action(timer.ProportionElapsed());
        co_await engine::NextFrame();
        // Moving on after the frame and testing before the call means that no call follows the
        // update which ends the time.
        timer.Update();
    }
}
Routine InvokeForRoutine(float duration, Action action) {
    // Not a coroutine itself: it wraps the action so that the proportion is ignored, and returns
    // the other form's routine.
    return InvokeForRoutine(duration, [action = std::move(action)](float) { action(); });
}

void InvokeRepeating(engine::Component& mono, Action action, float delay, bool firstTimeIsRandom,
                     bool useUnscaledTime) {
    mono.StartRoutine(InvokeRepeatingRoutine(std::move(action), delay, firstTimeIsRandom, useUnscaledTime));
}
void InvokeRandomly(engine::Component& mono, Action action, float minDelay, float maxDelay, bool useUnscaledTime) {
    mono.StartRoutine(InvokeRandomlyRoutine(std::move(action), minDelay, maxDelay, useUnscaledTime));
}
void InvokeDelayed(engine::Component& mono, Action action, float delay, bool useUnscaledTime) {
    mono.StartRoutine(InvokeDelayedRoutine(std::move(action), delay, useUnscaledTime));
}
engine::RoutineHandle InvokeFor(engine::Component& behaviour, float duration, Action action) {
    return behaviour.StartRoutine(InvokeForRoutine(duration, std::move(action)));
}
engine::RoutineHandle InvokeFor(engine::Component& behaviour, float duration, ActionOfProportion action) {
    return behaviour.StartRoutine(InvokeForRoutine(duration, std::move(action)));
}

}  // namespace game::MiscExtensions
