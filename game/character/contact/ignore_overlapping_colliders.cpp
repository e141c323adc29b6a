/*
 * Makes the object's collider ignore whatever its box overlaps, at creation and then in each
 * physics step until ignoreTime has run out.
 */
#include "game/character/contact/ignore_overlapping_colliders.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/layer_masks.h"

namespace game {

void IgnoreOverlappingColliders::OnCreate() {
    thisCollider = GetComponentInChildren<Collider>();
    thisBoxCollider = GetComponentInChildren<BoxCollider>();
    IgnoreWhatOverlaps();
}

void IgnoreOverlappingColliders::OnPhysicsStep() {
    if (ignoreTime <= 0) return;
    ignoreTime -= Time::Delta();
    IgnoreWhatOverlaps();
}

void IgnoreOverlappingColliders::IgnoreWhatOverlaps() {
    if (!thisCollider) return;
    const Vec3 size = thisBoxCollider ? thisBoxCollider->Size() : Owner().LossyScale();
    // The box is given by half its size: a side of 2 becomes 1.08, which spans 2.16. The mask
    // takes in all layers, so the collider can find itself and must be left out.
    for (Collider* const other : Physics::OverlapBox(Owner().Position(), size * (ignoreSize * 0.5f), Owner().Rotation(),
                                                     LayerMasks::ALL_LAYERS))
        if (other != thisCollider.Get()) Physics::IgnoreCollision(*thisCollider, *other, true);
}

}  // namespace game
