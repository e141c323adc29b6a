/*
 * Lays a dark halo on the floor of the object's own storey, wider and fainter the higher the
 * object rises above its standing height.
 */
#include "engine/render/figure/floor_patch.h"

#include <algorithm>

#include "engine/render/environment.h"
#include "engine/render/sight.h"

namespace engine {

float FloorPatch::Floor() const {
    const float height = Storeys::Current().height;
    return height > 0 ? std::floor(Owner().Position().y / height) * height : 0;
}

Bounds FloorPatch::WorldBounds() const {
    const Vec3 at = Owner().Position();
    return {Vec3(at.x, Floor(), at.z), Vec3(2, 0.1f, 1)};
}

void FloorPatch::AddTo(Sight& sight) {
    const Vec3 at = Owner().Position();
    const float floor = Floor(), size = std::abs(Owner().LossyScale().y);
    // Below the standing height nothing changes. One unit above it, with shadows on and fading at
    // 0.9, the cover is 0.4 / 1.9 = 0.21 and the patch 1.25 times as wide.
    const float above = std::max(at.y - floor - standing * size, 0.0f), lean = end ? end->Position().x - at.x : 0;
    const float cover = (sight.shadows ? 0.4f : 0.62f) / (1 + above * fading);
    const float half = (width * size + 0.32f * std::abs(lean)) * (1 + above * 0.25f);
    const Vec3 middle(at.x + lean * 0.25f, floor + 0.012f, at.z + depth * size / 4);
    sight.BeginBlended(Sight::floorOrder, middle);
    sight.Halo(middle, Right * half, Forward * (depth * size), Vec4(0, 0, 0, cover));
    sight.EndBlended();
}

}  // namespace engine
