/*
 * Chooses each frame one of three ways to move the camera's rig up and down: close behind one
 * hero, by the storey of this device's hero at a speed set by the highest one, or only upward, to
 * a height that GoUpOneFloor raises storey by storey. Each works out a target and a speed and
 * leaves the step itself to MoveUpOrDown. OnStart has to run first, since it records the place
 * from which the climbing counts.
 */
#include "game/tower/camera/camera_floor_movement.h"

#include <cmath>

#include "engine/core/time.h"
#include "engine/render/environment.h"
#include "game/character/unit_manager.h"
#include "game/coop/p2p_mode.h"
#include "game/progression/experience.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/level_generator.h"

namespace game {

static constexpr float Storey = FloorHolder::StoreyHeight;

void CameraFloorMovement::OnStart() {
    // Taken before the rig is lifted, so both keep the height that the scene gave it.
    _startPosition = _targetPosition = Owner().Position();
    if (!DataManager::Find() || DataManager::Instance()->currentScence != CurrentScence::GamePlay) return;
    // Three storeys make a level: at level 2 the rig starts six storeys up.
    constexpr float level = 3 * Storey;
    const float foot = level * static_cast<float>(DataManager::Instance()->CurrentLevel());
    Owner().SetPosition({_startPosition.x, foot, _startPosition.z});
    if (DataManager::Instance()->scaleCamera > 1) _cameraOffset = -5;
}

void CameraFloorMovement::GoUpOneFloor() {
    if (_canMoveUp) _targetPosition.y += Storey;
}

void CameraFloorMovement::OnFrame() {
    if (_gifMode) return Capture();
    if (_fitsScreen) FitScreen();
    if (_canFollowHero)
        FollowHero();
    else
        ClimbOnly();
    if (_canFollowHeroX)
        FollowSideways();
    else if (_fitsScreen)
        KeepFightInPicture();
    if (bgStick) bgStick->SetPosition({0, Owner().Position().y - 2.5f, 0});
}

// Softly into its place: it would jerk if it stopped at full speed.
void CameraFloorMovement::MoveUpOrDown(float target, float speed) {
    Vec3 place = Owner().Position();
    const float way = target - place.y;
    constexpr float soft = 6, least = 0.3f;
    // With a speed of 1.5 the slowing begins 0.2 from the target; at 0.1 it goes 0.9 a second. The
    // 0.3 lets it arrive, and the Clamp keeps a long frame from overshooting.
    const float most = std::min(speed, soft * std::fabs(way) + least) * Time::Delta();
    place.y += Clamp(way, -most, most);
    Owner().SetPosition(place);
}

// In shares of _speed: how fast it goes depends on how far ahead of the rig the hero is.
static float FollowingSpeed(bool isDown, float ahead) {
    if (isDown) return ahead < -6 ? -ahead - 4 : 2;
    // At 6 ahead that is 7 shares, or 10.5 a second with a _speed of 1.5; at 3 ahead it is 2.5
    // shares.
    if (ahead > 4) return ahead + 1;
    return ahead > 0 ? 0.5f * ahead + 1 : 1;
}
static float CapturingSpeed(bool isDown, float ahead) {
    if (isDown) return ahead < -6 ? -ahead - 4 : 4;
    if (ahead > 4) return ahead + 3;
    return ahead > 0 ? ahead + 2 : 1;
}

void CameraFloorMovement::FollowHero() {
    UnitManager* const units = UnitManager::Find();
    const CameraManager* const cameras = CameraManager::Find();
    if (!units || !cameras) return;
    const Unit* const highest = units->GetHighestHero();
    const Unit* const hero = units->GetHero();
    if (!_forceFollowTransform && (!highest || !hero)) return;
    const float reference = _forceFollowTransform ? _forceFollowTransform->Position().y : highest->Position().y;
    // The tenth forgives a height just under a floor: 2.95 storeys count as floor 3, 2.85 still as
    // floor 2.
    const int number = _forceFollowTransform ? FloorToInt(reference / Storey + 0.1f) : highest->Floor();
    const LevelGenerator* const tower = LevelGenerator::Find();
    const FloorHolder* const floor = tower ? tower->GetFloor(number) : nullptr;

    // The speed goes by who is highest, the height by the hero of this device.
    float foot = Storey * static_cast<float>(number);
    // After the first second whole storeys count, so a jump from 3.2 to 3.7 storeys leaves the
    // foot at 3.
    if (floor && Time::SinceSceneLoad() <= 1)
        foot = floor->Base();
    else if (floor)
        foot =
            Storey *
            std::trunc(((P2PMode::Active && _forceFollowTransform) || !hero ? reference : hero->Position().y) / Storey);

    // In the first second they still wait below the tower.
    if (Time::SinceSceneLoad() > 1 && !P2PMode::Active && !_forceFollowTransform) foot = FootOfPlayers(foot);

    const float half = cameras->HalfHeight();
    // The rig stands in the middle of the picture: foot 10, half 5 and offset -2.25 give 12.75,
    // with the lower edge at 7.75.
    float target = _cameraOffset + foot + half;
    // It never shows the run below the last elevator, whoever has fallen down there.
    if (const Ref<Elevator>& elevator = Elevator::HighestElevator()) {
        const float elevatorFoot = std::floor(elevator->Owner().Position().y / Storey) * Storey;
        // In a picture 16 high on an upright screen the moves cover 4, so the edge may lie 4 below
        // instead of 2.25.
        const float below = std::min(_cameraOffset, -MovesOfTwo() * _seenHeight);  // or feet are behind the moves
        target = std::max(target, below + elevatorFoot + elevator->VisibleCheckOffset() + half);
    }
    const float height = Owner().Position().y;
    MoveUpOrDown(target, _speed * FollowingSpeed(target < height, reference - height));
}

void CameraFloorMovement::OnDisable() {
    // These marks are not the rig's own; without this the last ones would stay after it is
    // switched off.
    Storeys::Current().alsoLit = Storeys::Current().lit = Storeys::Nowhere;
}

void CameraFloorMovement::ClimbOnly() {
    const Experience* const run = Experience::Find();
    if (run && (run->AnyPromotionDoorsActive() || run->IsLevelExitActive())) return;  // he is to see the way out
    // A rig at or above the target is left alone, so it never sinks here.
    if (Owner().Position().y >= _targetPosition.y) return;
    Owner().SetPosition({_startPosition.x, Owner().Position().y, _startPosition.z});
    MoveUpOrDown(_targetPosition.y, _speed);
}

void CameraFloorMovement::Capture() {
    const Unit* const hero = UnitManager::FindHero();
    if (!hero) return;
    const float target = hero->Position().y + 1.5f;
    const float followed = _forceFollowTransform ? _forceFollowTransform->Position().y : hero->Position().y;
    const float height = Owner().Position().y;
    MoveUpOrDown(target, _speed * CapturingSpeed(target < height, followed - height));
    // Read again after the move, or the old height would be put back.
    const Vec3 place = Owner().Position();
    Owner().SetPosition({hero->X(), place.y, place.z});
}

}  // namespace game
