#include "game/tower/camera/camera_floor_movement.h"

#include <algorithm>
#include <cmath>

#include "engine/core/time.h"
#include "game/character/unit_manager.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

static float MoveTowards(float from, float to, float most) {
    return from + std::clamp(to - from, -most, most);
}

void CameraFloorMovement::OnFrame() {
    const Unit* const hero = UnitManager::FindHero();
    if (!_forceFollowTransform && !hero) return;
    const Vec3 followed = _forceFollowTransform ? _forceFollowTransform->Position() : hero->Position();
    FollowUpwards(followed);
    if (_canFollowHeroX) FollowSideways(followed.x);
}

void CameraFloorMovement::FollowUpwards(Vec3 followed) {
    if (!CameraManager::HasInstance()) return;
    constexpr float storey = FloorHolder::StoreyHeight;
    const float half = CameraManager::Instance()->HalfHeight();
    float target = _cameraOffset + std::trunc(followed.y / storey) * storey + half;
    // It never goes back below the last elevator, whoever has fallen down there.
    if (const Ref<Elevator>& elevator = Elevator::HighestElevator)
        target = std::max(target, _cameraOffset + std::floor(elevator->Owner().Position().y / storey) * storey + half);

    Vec3 place = Owner().Position();
    const float ahead = followed.y - place.y;
    float speed = _speed;
    if (target < place.y)
        speed *= ahead < -6 ? std::fabs(ahead) - 4 : 2;
    else if (ahead > 4)
        speed *= ahead + 1;
    else if (ahead > 0)
        speed *= 0.5f * ahead + 1;
    place.y = MoveTowards(place.y, target, speed * Time::Delta());
    Owner().SetPosition(place);
}

void CameraFloorMovement::FollowSideways(float x) {
    Vec3 place = Owner().Position();
    const float target = std::fabs(x) < _heroXCenterZone ? 0 : std::clamp(x * _heroXFollowM, _minHeroX, _maxHeroX);
    place.x = MoveTowards(place.x, target, _xFollowSpeed * Time::Delta());
    Owner().SetPosition(place);
}

}  // namespace game
