/*
 * Turns the pointer into a point or a ray of the main camera, which is looked up anew on each
 * call, and asks a plane or the physics what that ray meets.
 */
#include "game/maths/debug/mouse.h"

#include "game/foundation/extensions/misc_extensions_camera.h"
#include "game/foundation/scene_utils.h"
#include "game/maths/geometry/frustum.h"

namespace game::Mouse {

Vec3 WorldPosition() {
    return SceneUtils::MainCamera()->ScreenToWorld(Vec3(Position(), 0));
}

bool PlaneRaycast(const engine::Plane& plane, Vec3& point) {
    return MiscExtensions::Raycast(plane, MiscExtensions::GetMouseRay(*SceneUtils::MainCamera()), point);
}

bool Raycast(engine::RayHit& hit, float maxDistance, engine::LayerMask layerMask,
             engine::Triggers queryTriggerInteraction) {
    const engine::Ray ray = MiscExtensions::GetMouseRay(*SceneUtils::MainCamera());
    // Overwritten on a miss too, so whatever the caller had in it is gone.
    hit = engine::Physics::Raycast(ray.origin, ray.direction, maxDistance, layerMask, queryTriggerInteraction);
    return static_cast<bool>(hit);
}

}  // namespace game::Mouse
