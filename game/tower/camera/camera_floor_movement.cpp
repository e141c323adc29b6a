#include "game/tower/camera/camera_floor_movement.h"

#include <algorithm>
#include <cmath>

#include "engine/core/time.h"
#include "game/character/unit_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

static float MoveTowards(float from, float to, float most) {
    return from + std::clamp(to - from, -most, most);
}

void CameraFloorMovement::OnStart() {
    _startPosition = _targetPosition = Owner().Position();
}

void CameraFloorMovement::GoUpOneFloor() {
    if (_canMoveUp) _targetPosition.y += FloorHolder::StoreyHeight;
}

void CameraFloorMovement::OnFrame() {
    if (_gifMode) return Capture();
    if (_canFollowHero)
        FollowHero();
    else
        ClimbOnly();
    if (_canFollowHeroX) FollowSideways();
    if (bgStick) bgStick->SetPosition({0, Owner().Position().y - 2.5f, 0});
}

void CameraFloorMovement::MoveUpOrDown(float target, float speed) {
    Vec3 place = Owner().Position();
    place.y = MoveTowards(place.y, target, speed * Time::Delta());
    Owner().SetPosition(place);
}

void CameraFloorMovement::FollowHero() {
    const Unit* const hero = UnitManager::FindHero();
    if ((!_forceFollowTransform && !hero) || !CameraManager::HasInstance()) return;
    const Vec3 followed = _forceFollowTransform ? _forceFollowTransform->Position() : hero->Position();
    constexpr float storey = FloorHolder::StoreyHeight;
    const float half = CameraManager::Instance()->HalfHeight();
    float target = _cameraOffset + std::trunc(followed.y / storey) * storey + half;
    // It never goes back below the last elevator, whoever has fallen down there.
    if (const Ref<Elevator>& elevator = Elevator::HighestElevator())
        target = std::max(target, _cameraOffset + std::floor(elevator->Owner().Position().y / storey) * storey +
                                      elevator->VisibleCheckOffset() + half);

    const float height = Owner().Position().y, ahead = followed.y - height;
    float speed = _speed;
    if (target < height)
        speed *= ahead < -6 ? std::fabs(ahead) - 4 : 2;
    else if (ahead > 4)
        speed *= ahead + 1;
    else if (ahead > 0)
        speed *= 0.5f * ahead + 1;
    MoveUpOrDown(target, speed);
}

void CameraFloorMovement::ClimbOnly() {
    if (Owner().Position().y >= _targetPosition.y) return;
    Owner().SetPosition({_startPosition.x, Owner().Position().y, _startPosition.z});
    MoveUpOrDown(_targetPosition.y, _speed);
}

void CameraFloorMovement::Capture() {}

void CameraFloorMovement::FollowSideways() {
    const Unit* const hero = UnitManager::FindHero();
    if (!_forceFollowTransform && !hero) return;
    const float x = _forceFollowTransform ? _forceFollowTransform->Position().x : hero->X();
    Vec3 place = Owner().Position();
    const float target = std::fabs(x) < _heroXCenterZone ? 0 : std::clamp(x * _heroXFollowM, _minHeroX, _maxHeroX);
    place.x = MoveTowards(place.x, target, _xFollowSpeed * Time::Delta());
    Owner().SetPosition(place);
}

}  // namespace game
