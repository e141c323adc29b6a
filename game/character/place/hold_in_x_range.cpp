/*
 * Checks the object's x each frame: between the inner limits nothing happens, beyond them Push
 * drives it back, and beyond the break limits the component disables itself.
 */
#include "game/character/place/hold_in_x_range.h"

#include "engine/core/time.h"
#include "game/combat/health.h"

namespace game {

void HoldInXRange::OnStart() {
    _rigidbody = GetComponent<RigidBody>();
    _health = GetComponentInParents<Health>();
}

void HoldInXRange::OnFrame() {
    if (_health && _health->CurrentHealth() <= 0) SetEnabled(false);
    const float x = Owner().Position().x;
    if (x < _breakMinX || x > _breakMaxX)
        SetEnabled(false);
    else if (x < _minX)
        Push(1);
    else if (x > _maxX)
        Push(-1);
}

void HoldInXRange::Push(float side) {
    // No more push once it returns at 2 or faster: with side -1, a velocity of -3 gives 3.
    if (_rigidbody && _rigidbody->Velocity().x * side < 2)
        _rigidbody->AddForce(Right * (side * _force * Time::Delta()), ForceMode::Impulse);
}

}  // namespace game
