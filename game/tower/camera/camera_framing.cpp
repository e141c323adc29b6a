#include <limits>

#include "engine/core/time.h"
#include "engine/render/environment.h"
#include "game/character/unit_manager.h"
#include "game/coop/p2p_mode.h"
#include "game/foundation/device_platform.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

static bool IsOnTablet() {
    return DataManager::Find() && DataManager::Instance()->scaleCamera > 1;
}

// At once, at the start and when the window changes: nobody has seen it before.
void CameraFloorMovement::FitScreen() {
    const CameraManager* const cameras = CameraManager::Find();
    const Ref<Camera> eye = cameras ? cameras->MainCamera() : nullptr;
    if (!eye || eye->Aspect() == _aspect) return;
    _aspect = eye->Aspect();
    const float before = _height > 0 ? _cameraOffset + _height / 2 : 0;
    _height = Clamp(_width / _aspect, _leastHeight, _mostHeight);
    constexpr float below = 0.268f;  // share of the picture
    const float share = DevicePlatform::IsTouchDevice() && _aspect > 1 ? _belowOnTouch : below;
    _cameraOffset = IsOnTablet() ? -5 : -share * _height;
    _seenHeight = 0;
    ZoomTo(_height);
    const Vec3 place = Owner().Position();
    Owner().SetPosition({place.x, place.y - before + _cameraOffset + _height / 2, place.z});
}

// Softly, but for the first time.
void CameraFloorMovement::ZoomTo(float height) {
    if (height <= 0 || height == _seenHeight) return;
    const float most = _seenHeight > 0 ? 1.2f * Time::Delta() : height;
    _seenHeight += Clamp(height - _seenHeight, -most, most);
    const Ref<Camera>& eye = CameraManager::Instance()->MainCamera();
    eye->fieldOfView = 2 * std::atan(_seenHeight / 2 / _distance) * RadToDeg;
}

// Two at this device may part. The picture grows until it shows both, up to two storeys apart; then it goes with the
// higher one.
float CameraFloorMovement::FootOfPlayers(float alone) {
    Storeys::Current().alsoLit = Storeys::Current().lit = Storeys::Nowhere;
    const auto show = [this](float foot, float height) {
        ZoomTo(height);
        return foot;
    };
    const std::vector<Ref<Unit>>& heroes = UnitManager::Instance()->AllHeroes();
    if (heroes.size() < 2) {
        Storeys::Current().alsoLit = alone;  // he is up there before the picture is
        return show(alone, _height);
    }
    constexpr float storey = FloorHolder::StoreyHeight;
    float lowest = std::numeric_limits<float>::max(), highest = -lowest;
    for (const Ref<Unit>& hero : heroes) {
        if (!hero || !hero->IsAlive()) return show(alone, _height);
        const float foot = storey * std::floor(hero->Position().y / storey);
        lowest = std::min(lowest, foot);
        highest = std::max(highest, foot);
    }
    constexpr float bars = 0.22f, head = 1.9f;  // a share of the picture, as that of the moves, and a height
    const float moves = MovesOfTwo();
    const float needed = (std::min(highest - lowest, 2 * storey) + head) / (1 - bars - moves) + 0.01f;
    const float height = std::max({_height, _heightOfTwo, needed}),
                both = std::min(highest, lowest - moves * height - _cameraOffset);
    const bool isRoomForBoth = both + _cameraOffset + (1 - bars) * height >= highest + head;
    if (isRoomForBoth && highest - lowest > storey) Storeys::Current().lit = lowest;  // nobody is in the middle
    Storeys::Current().alsoLit = Storeys::LitFoot() == highest ? lowest : highest;
    return show(isRoomForBoth ? both : highest, isRoomForBoth && lowest < highest ? height : _height);
}

void CameraFloorMovement::FollowSideways() {
    if (!_forceFollowTransform && !UnitManager::FindHero()) return;
    const Seen players = PlayersSeen(Owner().Position().x);
    const float x = _forceFollowTransform ? _forceFollowTransform->Position().x : (players.left + players.right) / 2;
    const float target = std::fabs(x) < _heroXCenterZone ? 0 : Clamp(x * _heroXFollowM, _minHeroX, _maxHeroX);
    Vec3 place = Owner().Position();
    const float most = _xFollowSpeed * Time::Delta();
    place.x = KeepHeroInPicture(place.x + Clamp(target - place.x, -most, most));
    Owner().SetPosition(place);
}

// Only moves when the fight comes near an edge, softly, and never beyond the tower.
void CameraFloorMovement::KeepFightInPicture() {
    Vec3 place = Owner().Position();
    const float width = _seenHeight * _aspect;
    const float half = width / 2 - _margin, room = std::max(0.0f, _edge - width / 2);
    const Seen seen = WhoIsSeen(place.x);
    const bool isTight = seen.right - seen.left > 2 * half;  // two players at both ends of the room
    const float nearest = isTight ? (seen.left + seen.right) / 2 : Clamp(place.x, seen.right - half, seen.left + half);
    const float target = Clamp(nearest, -room, room);

    const float pull = 2 / _smoothTime, seconds = Time::Delta();
    const float change = place.x - target, momentum = (_sideSpeed + pull * change) * seconds;
    const float decay = std::exp(-pull * seconds);
    _sideSpeed = (_sideSpeed - pull * momentum) * decay;
    place.x = Clamp(KeepHeroInPicture(target + (change + momentum) * decay), -room, room);
    Owner().SetPosition(place);
}

// However fast he runs.
float CameraFloorMovement::KeepHeroInPicture(float x) const {
    const Unit* const hero = Watched();
    const float most = _seenHeight * _aspect / 2 - 1;
    return hero ? Clamp(x, hero->X() - most, hero->X() + most) : x;
}

// Whoever has fallen for good looks after his partner on the other device.
const Unit* CameraFloorMovement::Watched() const {
    const Unit* const followed =
        P2PMode::Active && _forceFollowTransform ? _forceFollowTransform->GetComponentInParents<Unit>() : nullptr;
    return followed ? followed : UnitManager::FindHero();
}

void CameraFloorMovement::Seen::Include(const Unit& unit, float most) {
    const Seen both{std::min(left, unit.X()), std::max(right, unit.X())};
    if (both.right - both.left <= most) *this = both;
}

// The hero, and the other player while the picture has room for both.
CameraFloorMovement::Seen CameraFloorMovement::PlayersSeen(float x) const {
    const Unit* const hero = Watched();
    if (!hero) return {x, x};
    Seen seen{hero->X(), hero->X()};
    for (const Ref<Unit>& player : UnitManager::Instance()->AllHeroes())
        if (player && player->IsAlive()) seen.Include(*player, _seenHeight * _aspect - 1);
    return seen;
}

// The players, and of the others on their floor those who fit into the picture together with them.
CameraFloorMovement::Seen CameraFloorMovement::WhoIsSeen(float x) const {
    Seen seen = PlayersSeen(x);
    if (const Unit* const hero = Watched())
        for (const Ref<Unit>& unit : UnitManager::Instance()->allUnits)
            if (unit && unit->IsAlive() && unit->Floor() == hero->Floor())
                seen.Include(*unit, _seenHeight * _aspect - 2 * _margin);
    return seen;
}

}  // namespace game
