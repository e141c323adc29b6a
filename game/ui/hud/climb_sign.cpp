/*
 * Shows how to climb beside a ladder while the hero is on its floor, or an arrow when the ladder
 * is out of the picture. Each frame it first settles whether climbing is known, which holds for
 * all signs at once. If not, it works out how far the sign must be pushed to be seen, and takes
 * both its place and its text from that.
 */
#include "game/ui/hud/climb_sign.h"

#include "engine/render/camera.h"
#include "engine/window/screen.h"
#include "game/character/character_movement.h"
#include "game/character/hands.h"
#include "game/character/unit_manager.h"
#include "game/foundation/device_platform.h"
#include "game/save/data_manager.h"

namespace game {

static std::string Button() {
    return DevicePlatform::IsTouchDevice() ? "↑" : Hands::Press("W", "↑", "↑", ", ");
}

// Beside the ladder, where there is more room.
void ClimbSign::OnCreate() {
    _place = Owner().LocalPosition();
    if (Owner().Parent()->Position().x > 0) _place.x = -_place.x;
}

static constexpr float untilNextFloor = 2;

bool ClimbSign::IsOnFloorOf(const Unit& hero) const {
    return std::fabs(hero.Position().y - Owner().Position().y) < untilNextFloor;
}

// Who only brushes a ladder as he jumps in a fight has learnt nothing yet.
bool ClimbSign::HasClimbedHere(const Unit& hero) const {
    // Two units above the sign is also where IsOnFloorOf ends, so he must have left this floor
    // upwards while on the ladder.
    return hero.Movement()->IsClimbingLadder() && hero.Position().y > Owner().Position().y + untilNextFloor;
}

float ClimbSign::WayIntoPicture() const {
    const Camera* const eye = Camera::Main();
    if (!eye) return 0;
    constexpr float halfOfWriting = 1;
    const Vec3 home = Owner().Parent()->ToWorld(_place);
    // Projecting a second point one unit to the right gives the pixels per world unit, by which
    // the result is turned back into world units.
    const float x = eye->WorldToScreen(home).x, unit = eye->WorldToScreen(home + Right).x - x;
    const engine::Rect seen = engine::Screen::SafeArea();
    // With the sign at pixel -50, 100 pixels per unit and a safe area from 0, the nearest place is
    // 100, so the way is 150 / 100 = 1.5 to the right.
    return (Clamp(x, seen.x + halfOfWriting * unit, seen.XMax() - halfOfWriting * unit) - x) / unit;
}

void ClimbSign::OnAfterFrame() {
    const Unit* const hero = UnitManager::FindHero();
    const bool hasRidden = DataManager::Find() && DataManager::Instance()->HighLestFloor() > 0;
    _isKnown = _isKnown || hasRidden || (hero && HasClimbedHere(*hero));
    if (_isKnown) return Owner().SetActive(false);

    const bool isHere = hero && IsOnFloorOf(*hero);
    const float way = isHere ? WayIntoPicture() : 0;
    const bool isLadderSeen = std::fabs(way) < 0.25f;  // else it is beyond the edge
    const bool isFight = isHere && UnitManager::Instance()->CountAliveOnFloor(hero->Floor(), FactionType::Enemy) > 0;
    TextInWorld& sign = *GetComponent<TextInWorld>();
    sign.SetEnabled(isHere && (isLadderSeen || !isFight));
    if (!sign.IsEnabled()) return;
    Owner().SetLocalPosition(_place + Right * way);
    // A sign pushed to the right has its ladder beyond the left edge, so the arrow points against
    // the push.
    const std::string says = isLadderSeen ? Button() : way > 0 ? "←" : "→";
    if (std::exchange(_says, says) != says) sign.SetText("<color=#FFD23F>" + says + "</color>  CLIMB");
}

}  // namespace game
