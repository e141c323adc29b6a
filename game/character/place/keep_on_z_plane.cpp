/*
 * Acts as a spring towards zPos, its impulse growing with the distance, and brakes motion in z
 * when far away so that the body swings through less.
 */
#include "game/character/place/keep_on_z_plane.h"

#include "engine/core/time.h"
#include "game/character/forces/body_forces.h"

namespace game {

void KeepOnZPlane::OnStart() {
    _rigidbody = GetComponent<RigidBody>();
}

void KeepOnZPlane::OnPhysicsStep() {
    if (!_rigidbody) return;
    const float step = Time::Delta();
    const float away = zPos - _rigidbody->WorldCentreOfMass().z;
    if (std::fabs(away) > 0.33f) {
        const Vec3 v = _rigidbody->Velocity();
        // Keeps 0.76 of the z speed in a step of 0.02.
        _rigidbody->SetVelocity({v.x, v.y, v.z * Braked(12, step)});
    }
    _rigidbody->AddForce({0, 0, away * step * force}, ForceMode::Impulse);
}

}  // namespace game
