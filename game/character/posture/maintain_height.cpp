#include "game/character/posture/maintain_height.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/layer_masks.h"
#include "game/character/unit.h"

namespace game {

void MaintainHeight::OnCreate() {
    originalMaintainHeight = height;
    const Unit* const unit = GetComponentInParents<Unit>();
    _layerMask =
        unit && unit->Faction() == FactionType::Hero ? LayerMasks::Ground | LayerMasks::Enemy : LayerMasks::Ground;
}

void MaintainHeight::OnStart() {
    rigidbody = GetComponent<RigidBody>();
    const SceneObject* const root = Owner().Parent();
    if (!root || root->LocalScale().x == 1) return;
    // Enlarged figures stand taller, but their weight pulls them down by no more than the others: were that scaled too,
    // the large would hover.
    float mass = 0;
    for (const RigidBody* const body : root->GetComponentsInChildren<RigidBody>(/*includeInactive*/ true))
        mass += body->Mass();
    const float sag = force1 > 0 ? mass * -Physics::Gravity().y / force1 : 0;
    const float more = (originalMaintainHeight - sag) * (root->LocalScale().x - 1);
    height += more;
    originalMaintainHeight += more;
}

void MaintainHeight::FindGround() {
    const Vec3 ahead = Owner().ForwardAxis();
    const Vec3 from = Owner().Position() + Vec3(ahead.x, 0, ahead.z) * 0.4f;
    RayHit hit = Physics::SphereCast(from, 0.2f, -Up, 500, _layerMask);
    // Only an enemy well below is something to stand on: one beside the hero would throw him up over its head.
    if (hit && hit.collider->Owner().Layer() == Layers::Enemy && hit.point.y > Owner().Position().y - 0.6f)
        hit = Physics::SphereCast(from, 0.2f, -Up, 500, LayerMasks::Ground);
    if (hit) groundHeight = hit.point.y;
}

void MaintainHeight::OnPhysicsStep() {
    if (!rigidbody) return;
    FindGround();
    const float y = Owner().Position().y;
    const float target = groundHeight + height;
    if (target < y - 0.2f) return;  // in free fall
    rigidbody->AddForce(Up * (Time::Delta() * (target - y) * force1), ForceMode::Impulse);
}

}  // namespace game
