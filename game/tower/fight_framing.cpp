#include "game/tower/fight_framing.h"

#include "engine/core/time.h"
#include "game/tower/camera_floor_movement.h"
#include "game/tower/camera_manager.h"
#include "game/tower/floor_holder.h"
#include "game/tower/unit_manager.h"

namespace game {

void FightFraming::OnStart() {
    _storeys = GetComponent<CameraFloorMovement>();
}

void FightFraming::OnFrame() {
    const Ref<Camera> eye = CameraManager::HasInstance() ? CameraManager::Instance()->MainCamera() : nullptr;
    if (!eye) return;
    if (eye->Aspect() != _aspect) FitScreen(eye->Aspect());
    LookCloser(*eye);

    const float width = _share * _height * _aspect;
    Vec3 place = Owner().Position();
    const float room = std::max(0.0f, _edge - width / 2);
    const float target = Clamp(WantedX(place.x, width), -room, room);
    // A spring that never swings beyond its target.
    const float step = Time::Delta(), pull = 2 / _smoothTime;
    const float change = place.x - target, momentum = (_speed + pull * change) * step;
    const float decay = std::exp(-pull * step);
    _speed = (_speed - pull * momentum) * decay;
    place.x = target + (change + momentum) * decay;
    Owner().SetPosition(place);
}

void FightFraming::FitScreen(float aspect) {
    _aspect = aspect;
    _height = Clamp(_width / aspect, _leastHeight, _mostHeight);
    const Unit* const hero = UnitManager::HasInstance() ? UnitManager::Instance()->GetHero() : nullptr;
    const float foot = hero ? FloorHolder::StoreyHeight * static_cast<float>(hero->Floor()) : 0;
    const Vec3 place = Owner().Position();
    Owner().SetPosition({place.x, foot + (0.5f - _below) * _height, place.z});  // at once: nobody has seen it before
}

void FightFraming::LookCloser(Camera& eye) {
    const float scale = Time::Scale();
    if (scale > 0.05f)  // not for a hit-stop, which is over at once
        _share = Lerp(_share, scale < 0.6f ? _close : 1, 4 * Time::UnscaledDelta());
    const float height = _share * _height;
    eye.fieldOfView = 2 * std::atan(height / 2 / _distance) * RadToDeg;
    if (_storeys) _storeys->_cameraOffset = (0.5f - _below) * _height - height / 2;  // the middle stays where it is
}

// The nearest place from which the hero is seen, and of the others those who fit into the picture together with him.
float FightFraming::WantedX(float x, float width) const {
    const Unit* const hero = UnitManager::HasInstance() ? UnitManager::Instance()->GetHero() : nullptr;
    if (!hero) return x;
    const float reach = width - 2 * _margin;
    float left = hero->X(), right = left;
    for (const Ref<Unit>& unit : UnitManager::Instance()->allUnits) {
        if (!unit || !unit->IsAlive() || unit->Floor() != hero->Floor()) continue;
        const float other = unit->X();
        if (std::max(right, other) - std::min(left, other) > reach) continue;
        left = std::min(left, other);
        right = std::max(right, other);
    }
    const float half = width / 2 - _margin;
    return Clamp(x, right - half, std::max(left + half, right - half));
}

}  // namespace game
