/*
 * Looks each frame for ground at the object's position and makes its collider ignore what it
 * finds.
 */
#include "game/character/contact/ignore_ground_overlaps.h"

#include "engine/physics/physics.h"
#include "game/character/layer_masks.h"

namespace game {

void IgnoreGroundOverlaps::OnFrame() {
    if (!_collider) return;
    // With so small a radius it is the object's origin that counts, not its extent.
    for (Collider* const ground : Physics::OverlapSphere(Owner().Position(), 0.01f, LayerMasks::Ground)) {
        const Ref<Collider> found = ground;
        // Spares a repeated call for each frame spent in the same ground.
        if (std::find(_groundCollidersIgnored.begin(), _groundCollidersIgnored.end(), found) !=
            _groundCollidersIgnored.end())
            continue;
        _groundCollidersIgnored.push_back(found);
        Physics::IgnoreCollision(*_collider, *ground, true);
    }
}

}  // namespace game
