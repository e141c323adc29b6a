/*
 * Adds a trail point at a physics step when more than one step's time has passed since the last
 * frame or added point, and only if the trail has points already.
 */
#include "game/tower/scenery/trail_smoother.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/foundation/extensions/text_of.h"

namespace game {

void TrailSmoother::OnAfterFrame() {
    _lastTrailTime = Time::Now();
}

void TrailSmoother::OnPhysicsStep() {
    if (!_trail || _trail->PointCount() == 0 || Time::Now() - _lastTrailTime <= Time::Step()) return;
    _lastTrailTime = Time::Now();
    const Vec3 position = Owner().Position() + 0.5f * Right;
    _trail->AddPoint(position);
    Log::Debug("Add position " + TextOf(position));
}

}  // namespace game
