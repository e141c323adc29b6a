/*
 * Casts rays and gathers what they hit in a vector, either between two points or in a fan turned
 * about a normal. A ray of the fan adds at most one hit and a miss adds nothing, so an index in
 * the result does not tell which ray it came from.
 */
#include "game/maths/geometry/physics_utils.h"

namespace game::PhysicsUtils {

std::vector<engine::RayHit> RaycastAll(Vec3 from, Vec3 to, LayerMask layerMask) {
    const auto hits = engine::Physics::RaycastAll(from, to - from, engine::Distance(from, to), layerMask);
    return {hits.begin(), hits.end()};
}

std::vector<engine::RayHit> FanCast(Vec3 origin, Vec3 direction, Vec3 normal, float angle, float distance, int rays,
                                    LayerMask layerMask) {
    std::vector<engine::RayHit> hits;
    const engine::Quat base = engine::LookRotation(direction, normal);
    const float first = rays > 0 ? -angle * 0.5f : 0;  // a single ray goes straight on
    // An angle of 90 with 2 rays gives steps of 45: -45, 0 and 45.
    const float step = rays > 0 ? angle / static_cast<float>(rays) : 0;
    for (int i = 0; i <= rays; ++i) {
        const Vec3 towards = base * engine::Euler(0, first + step * static_cast<float>(i), 0) * engine::Forward;
        if (const engine::RayHit hit = engine::Physics::Raycast(origin, towards, distance, layerMask))
            hits.push_back(hit);
    }
    return hits;
}

}  // namespace game::PhysicsUtils
