/*
 * Slides its object at a steady speed between the place where it started and one shifted along x.
 */
#include "game/tower/camera/camera_xz_follow.h"

#include "engine/core/time.h"

namespace game {

void CameraXZFollow::OnStart() {
    _originPosition = Owner().Position();
}

void CameraXZFollow::OnFrame() {
    if (!_trackingTransform) return;
    const bool isBeside = _trackingTransform->Position().x > _triggerMaxX;
    _targetPosition = _originPosition + (isBeside ? Right * _shiftX : Zero);
    constexpr float speed = 8;
    const Vec3 way = _targetPosition - Owner().Position();
    const float most = speed * Time::Delta();
    // The last step lands exactly on the target, so a way of length 0 is never normalized.
    Owner().SetPosition(Length(way) <= most ? _targetPosition : Owner().Position() + Normalized(way) * most);
}

}  // namespace game
