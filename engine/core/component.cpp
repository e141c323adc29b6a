/*
 * Carries out what a component asks of World and Routines, which keep the running state.
 */
#include "engine/core/component.h"

#include "engine/core/log.h"
#include "engine/core/routine.h"
#include "engine/core/world.h"

namespace engine {

std::string Component::Name() const {
    return _owner ? _owner->GetName() : "?";
}

void Component::SetEnabled(bool enabled) {
    if (_enabled == enabled) return;
    // Stored even when nobody is told yet, so that the later activation finds the right value.
    _enabled = enabled;
    if (!_created || IsDying() || !_owner->IsActiveInHierarchy()) return;  // told when the object becomes active
    if (enabled) {
        World::TurnOn(*this);
    } else {
        World::TurnOff(*this);
    }
}

RoutineHandle Component::StartRoutine(Routine routine) {
    return Routines::Start(*this, std::move(routine));
}

void Component::StopRoutines() {
    Routines::StopAll(*this);
}

// Both parameters are taken by value: they live on in the coroutine, long after CallAfter has
// returned.
static Routine Later(float seconds, std::function<void()> call) {
    co_await Seconds(seconds);
    call();
}

RoutineHandle Component::CallAfter(float seconds, std::function<void()> call) {
    return StartRoutine(Later(seconds, std::move(call)));
}

}  // namespace engine
