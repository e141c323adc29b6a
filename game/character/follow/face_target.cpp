/*
 * In each physics step it brakes the body's spin, if asked to, and then turns the chosen axis
 * towards the wanted direction, with a strength that grows with the step and the force. Without a
 * body it does nothing.
 */
#include "game/character/follow/face_target.h"

#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "game/character/forces/body_forces.h"
#include "game/character/unit_manager.h"

namespace game {

void FaceTarget::OnStart() {
    _rigidbody = GetComponent<RigidBody>();
    if (_rigidbody) _rigidbody->SetMaxAngularVelocity(100);
    if (faceMainCamera)
        if (Camera* const camera = Camera::Main()) target = camera->Owner();
}

// The players win over the fixed direction, and that over the target, which may be the camera
// since OnStart. A fixed direction keeps its length too, so a longer one turns harder.
Vec3 FaceTarget::Direction() const {
    const Vec3 here = Owner().Position();
    if (facePlayers) {  // not normalised: the farther they are, the harder it turns
        const UnitManager* const units = UnitManager::Find();
        return (units ? units->GetHeroCenter() : Zero) - here;
    }
    if (faceDirection) return direction;
    return target ? Normalized(target->Position() - here) : Zero;
}

void FaceTarget::OnPhysicsStep() {
    if (!_rigidbody) return;
    const float step = Time::Delta();
    if (angularDrag > 0) _rigidbody->SetAngularVelocity(_rigidbody->AngularVelocity() * Braked(angularDrag, step));
    TurnAxisTowards(*_rigidbody, offset, Direction() * (step * force));
}

}  // namespace game
