/*
 * Switches collision for every pair drawn from two groups. All calls end in the static overload
 * for spans; those given chosen colliders set them against this object's own and leave
 * colliderGroup1 and colliderGroup2 out.
 */
#include "game/character/contact/ignore_collider_groups.h"

#include "engine/physics/physics.h"

namespace game {

void IgnoreColliderGroups::IgnoreColliders(std::span<Collider* const> group1, std::span<Collider* const> group2,
                                           bool ignore) {
    // Groups of 4 and 5 colliders make up to 20 calls. The groups may overlap, hence the test that
    // keeps a collider from being paired with itself.
    for (Collider* const a : group1)
        for (Collider* const b : group2)
            if (a && b && a != b) Physics::IgnoreCollision(*a, *b, ignore);
}

void IgnoreColliderGroups::IgnoreColliders(const SceneObject& group1, const SceneObject& group2, bool ignore) {
    IgnoreColliders(group1.GetComponentsInChildren<Collider>(true), group2.GetComponentsInChildren<Collider>(true),
                    ignore);
}

void IgnoreColliderGroups::Set(bool ignore) {
    // Colliders are looked up anew at each call, so later additions need another call to be
    // included.
    for (const Ref<SceneObject>& a : colliderGroup1)
        for (const Ref<SceneObject>& b : colliderGroup2)
            if (a && b) IgnoreColliders(*a, *b, ignore);
}

void IgnoreColliderGroups::IgnoreColliders(std::span<Collider* const> collidersToIgnore) {
    IgnoreColliders(GetComponentsInChildren<Collider>(true), collidersToIgnore, setToIgnore);
}

void IgnoreColliderGroups::UnignoreColliders(std::span<Collider* const> collidersToUnignore) {
    IgnoreColliders(GetComponentsInChildren<Collider>(true), collidersToUnignore, false);
}

void IgnoreColliderGroups::OnCreate() {
    if (ignoreOnAwake) IgnoreColliders();
}
void IgnoreColliderGroups::OnStart() {
    if (ignoreOnStart) IgnoreColliders();
}

}  // namespace game
