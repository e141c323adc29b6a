#include "game/tower/props/hatch.h"

#include "engine/physics/contact.h"
#include "engine/physics/rigid_body.h"
#include "game/character/character_movement.h"

namespace game {

void Hatch::OnContactStay(const Contact& contact) {
    RigidBody* const body = contact.otherBody;
    if (!body || body->IsKinematic() || body->GetComponentInParents<CharacterMovement>()) return;
    // Towards the middle of the storey: on the other side there may be no more than a wall.
    const float way = Owner().Position().x > 0 ? -1.0f : 1.0f;
    const Vec3 v = body->Velocity();
    body->SetVelocity({way * std::max(v.x * way, _pushSpeed), v.y, v.z});
    body->SetAngularVelocity(Zero);  // its foot is held back, and it would topple over
}

}  // namespace game
