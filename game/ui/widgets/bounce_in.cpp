/*
 * Plays a curve on an object's scale or world height from the moment it is enabled; enabling it
 * again starts over, and _scale wins if both are set.
 */
#include "game/ui/widgets/bounce_in.h"

#include "engine/core/time.h"

namespace game {

void BounceIn::OnEnable() {
    counter = 0;
    if (_scale)
        Owner().SetLocalScale(Vec3(_bounceCurve.Evaluate(0) * _bounceOffset));
    else if (_yMovement)
        SetHeight(_bounceCurve.Evaluate(0));
}

void BounceIn::OnFrame() {
    counter += Time::Delta();
    const float progress = counter / _duration;
    if (_scale)
        Owner().SetLocalScale(Vec3(_bounceCurve.Evaluate(Clamp01(progress))));
    else if (_yMovement)
        SetHeight(_bounceCurve.Evaluate(progress));
}

void BounceIn::SetHeight(float share) {
    Vec3 place = Owner().Position();
    // With the default offset, the curve's second bounce of 0.12 is 96 units high.
    place.y = share * _bounceOffset;
    Owner().SetPosition(place);
}

}  // namespace game
