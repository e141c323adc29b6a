#include "game/tower/camera/fight_framing.h"

#include "engine/core/time.h"
#include "game/character/unit_manager.h"
#include "game/foundation/device_platform.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

void FightFraming::OnStart() {
    _storeys = GetComponent<CameraFloorMovement>();
}

void FightFraming::OnFrame() {
    const Ref<Camera> eye = CameraManager::HasInstance() ? CameraManager::Instance()->MainCamera() : nullptr;
    if (!eye) return;
    if (eye->Aspect() != _aspect) FitScreen(eye->Aspect());
    Vec3 place = Owner().Position();
    const Seen seen = WhoIsSeen(place.x);
    LookCloser(*eye, seen);

    const float width = _share.value * _height * _aspect;
    const float half = width / 2 - _margin, room = std::max(0.0f, _edge - width / 2);
    // The nearest place from which all of them are seen.
    const float wanted = Clamp(place.x, seen.right - half, std::max(seen.left + half, seen.right - half));
    _x.value = place.x;
    _x.Follow(Clamp(wanted, -room, room), _smoothTime, Time::Delta());
    if (const Unit* const hero = UnitManager::FindHero())  // however fast he runs, he is never out of the picture
        _x.value = Clamp(_x.value, hero->X() - (width / 2 - 1), hero->X() + (width / 2 - 1));
    place.x = Clamp(_x.value, -room, room);  // a view that widens never shows what is beyond
    Owner().SetPosition(place);
}

void FightFraming::Glide::Follow(float target, float smoothTime, float seconds) {
    const float pull = 2 / smoothTime;
    const float change = value - target, momentum = (speed + pull * change) * seconds;
    const float decay = std::exp(-pull * seconds);
    speed = (speed - pull * momentum) * decay;
    value = target + (change + momentum) * decay;
}

void FightFraming::FitScreen(float aspect) {
    _aspect = aspect;
    _height = Clamp(_width / aspect, _leastHeight, _mostHeight);
    _foot = DevicePlatform::IsTouchDevice() && aspect > 1 ? _belowOnTouch : _below;
    const Unit* const hero = UnitManager::FindHero();
    const float foot = hero ? FloorHolder::StoreyHeight * static_cast<float>(hero->Floor()) : 0;
    const Vec3 place = Owner().Position();
    Owner().SetPosition({place.x, foot + (0.5f - _foot) * _height, place.z});  // at once: nobody has seen it before
}

// The fewer they are and the nearer they stand, the larger they are shown.
void FightFraming::LookCloser(Camera& eye, const Seen& seen) {
    const float scale = Time::Scale();
    const float needed = seen.spread > 0 ? (seen.spread + 2 * _margin) / (_height * _aspect) : 1;
    const float wanted = Clamp(needed, _closest, 1.0f) * (scale < 0.6f ? _close : 1);
    if (scale > 0.05f)  // not for a hit-stop, which is over at once
        _share.Follow(wanted, wanted > _share.value ? _backTime : _closerTime, Time::UnscaledDelta());
    const float height = _share.value * _height;
    eye.fieldOfView = 2 * std::atan(height / 2 / _distance) * RadToDeg;
    if (_storeys) _storeys->_cameraOffset = (0.5f - _foot) * _height - height / 2;  // the middle stays where it is
}

// The hero, and of the others those who fit into the widest picture together with him.
FightFraming::Seen FightFraming::WhoIsSeen(float x) const {
    const Unit* const hero = UnitManager::FindHero();
    if (!hero) return {x, x};
    float first = hero->X(), last = first;
    const float reach = _height * _aspect - 2 * _margin;
    Seen seen{hero->X(), hero->X()};
    for (const Ref<Unit>& unit : UnitManager::Instance()->allUnits) {
        if (!unit || !unit->IsAlive() || unit->Floor() != hero->Floor()) continue;
        first = std::min(first, unit->X());
        last = std::max(last, unit->X());
        const Seen both{std::min(seen.left, unit->X()), std::max(seen.right, unit->X())};
        if (both.right - both.left <= reach) seen = both;
    }
    seen.spread = last - first;
    return seen;
}

}  // namespace game
