/*
 * Moves z towards zTarget at 2 units a second, snaps when less than 0.1 is left, then freezes z
 * and removes itself.
 */
#include "game/character/place/lerp_to_z_position.h"

#include "engine/core/time.h"

namespace game {

void LerpToZPosition::OnStart() {
    _rigidbody = GetComponent<RigidBody>();
    zCurrent = Owner().Position().z;
    // Position z may be frozen from before; it is freed for the move and frozen again on arrival.
    if (_rigidbody) _rigidbody->SetConstraints(_rigidbody->Constraints() & ~Freeze::PositionZ);
}

void LerpToZPosition::OnFrame() {
    const float step = 2 * Time::Delta();
    zCurrent += Clamp(zTarget - zCurrent, -step, step);
    const bool isThere = std::fabs(zTarget - zCurrent) < 0.1f;
    if (isThere) zCurrent = zTarget;
    const Vec3 place = Owner().Position();
    Owner().SetPosition({place.x, place.y, zCurrent});
    if (!isThere) return;
    if (_rigidbody) _rigidbody->SetConstraints(_rigidbody->Constraints() | Freeze::PositionZ);
    Destroy(this);
}

}  // namespace game
