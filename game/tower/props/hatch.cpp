#include "game/tower/props/hatch.h"

#include "engine/physics/collider.h"
#include "engine/physics/contact.h"
#include "engine/physics/rigid_body.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"

namespace game {

static SceneObject& WholeOf(const RigidBody& part) {  // the chest, of its lid
    SceneObject* whole = &part.Owner();
    for (SceneObject* above = whole->Parent(); above; above = above->Parent())
        if (above->GetComponent<RigidBody>()) whole = above;
    return *whole;
}

void Hatch::OnContactStay(const Contact& contact) {
    RigidBody* const body = contact.otherBody;
    if (!body || body->IsKinematic() || body->GetComponentInParents<CharacterMovement>()) return;
    // Towards the middle of the storey: on the other side there may be no more than a wall.
    const float way = Owner().Position().x > 0 ? -1.0f : 1.0f;
    const Vec3 v = body->Velocity();
    body->SetVelocity({way * std::max(v.x * way, _pushSpeed), v.y, v.z});
    body->SetAngularVelocity(Zero);  // its foot is held back, and it would topple over

    for (Collider* const part : WholeOf(*body).GetComponentsInChildren<Collider>()) {
        const int layer = part->Owner().Layer();
        if (part->IsTrigger() || (layer != Layers::Default && layer != Layers::NoSelfCollision)) continue;
        _passable.emplace_back(part->Owner(), layer);
        part->Owner().SetLayer(Layers::Dodging);
    }
}

void Hatch::OnContactEnd(const Contact& contact) {
    if (!contact.otherBody) return;
    const SceneObject& whole = WholeOf(*contact.otherBody);
    std::erase_if(_passable, [&](const std::pair<Ref<SceneObject>, int>& part) {
        if (part.first && !part.first->IsBelow(whole)) return false;
        if (part.first) part.first->SetLayer(part.second);
        return true;
    });
}

}  // namespace game
