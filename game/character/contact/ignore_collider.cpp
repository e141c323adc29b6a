/*
 * Pairs its own colliders with those of another object and leaves the switching to
 * IgnoreColliderGroups. The flags choose whether this happens at creation, at start or in every
 * frame.
 */
#include "game/character/contact/ignore_collider.h"

#include "game/character/contact/ignore_collider_groups.h"

namespace game {

void IgnoreCollider::IgnoreColliders() {
    if (!colliderParentToIgnore) return;
    const std::vector<Collider*> own = GetComponentsInChildren<Collider>(true);
    // Remembered so that UnignoreColliders reaches the same colliders, even one that has since
    // been moved out from under this object.
    ignoredColliders.assign(own.begin(), own.end());
    IgnoreColliderGroups::IgnoreColliders(own, colliderParentToIgnore->GetComponentsInChildren<Collider>(true),
                                          ignoreCollidersOn);
}

void IgnoreCollider::IgnoreColliders(std::span<Collider* const> collidersToIgnore) {
    // Needs no colliderParentToIgnore, disregards ignoreCollidersOn and remembers nothing.
    IgnoreColliderGroups::IgnoreColliders(GetComponentsInChildren<Collider>(true), collidersToIgnore, true);
}

void IgnoreCollider::UnignoreColliders() {
    if (!colliderParentToIgnore) return;
    std::vector<Collider*> own;
    for (const Ref<Collider>& collider : ignoredColliders)
        if (collider) own.push_back(collider.Get());
    // Asks the remembered list, not own: if all that were remembered are destroyed, no new search
    // is made.
    if (ignoredColliders.empty()) own = GetComponentsInChildren<Collider>(true);
    IgnoreColliderGroups::IgnoreColliders(own, colliderParentToIgnore->GetComponentsInChildren<Collider>(true), false);
}

void IgnoreCollider::UnignoreColliders(std::span<Collider* const> collidersToUnignore) {
    IgnoreColliderGroups::IgnoreColliders(GetComponentsInChildren<Collider>(true), collidersToUnignore, false);
}

void IgnoreCollider::OnCreate() {
    if (ignoreOnAwake) IgnoreColliders();
}
void IgnoreCollider::OnStart() {
    if (ignoreOnStart) IgnoreColliders();
}
void IgnoreCollider::OnFrame() {
    // Repeating it takes in colliders added on either side since the last frame.
    if (ignoreOnUpdate) IgnoreColliders();
}

}  // namespace game
