// Calls a function later, again and again, or in every frame for a while, as long as the host's object stays active.
#pragma once

#include <functional>

#include "engine/core/component.h"
#include "engine/core/routine.h"

namespace game::MiscExtensions {

using Action = std::function<void()>;
using ActionOfProportion = std::function<void(float)>;

// The first call comes after the delay, or after a random part of it, so that many hosts do not call all at once.
void InvokeRepeating(engine::Component& mono, Action action, float delay, bool firstTimeIsRandom, bool useUnscaledTime);
// Draws a new wait before every call.
void InvokeRandomly(engine::Component& mono, Action action, float minDelay, float maxDelay, bool useUnscaledTime);
template <class FloatRange>
void InvokeRandomly(engine::Component& mono, Action action, const FloatRange& delayRange, bool useUnscaledTime) {
    InvokeRandomly(mono, std::move(action), delayRange.Min(), delayRange.Max(), useUnscaledTime);
}
// At once, within this call, for a delay of 0.
void InvokeDelayed(engine::Component& mono, Action action, float delay, bool useUnscaledTime);
// Now and in every frame until the time is up; never for no time. The second form is told how much has passed, 0 to 1.
engine::RoutineHandle InvokeFor(engine::Component& behaviour, float duration, Action action);
engine::RoutineHandle InvokeFor(engine::Component& behaviour, float duration, ActionOfProportion action);

// The same, not started.
engine::Routine InvokeRepeatingRoutine(Action action, float delay, bool firstTimeIsRandom, bool useUnscaledTime);
engine::Routine InvokeRandomlyRoutine(Action action, float minDelay, float maxDelay, bool useUnscaledTime);
engine::Routine InvokeDelayedRoutine(Action action, float delay, bool useUnscaledTime);
engine::Routine InvokeForRoutine(float duration, Action action);
engine::Routine InvokeForRoutine(float duration, ActionOfProportion action);

}  // namespace game::MiscExtensions
