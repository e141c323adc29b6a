#include "game/ui/hud/climb_sign.h"

#include "engine/ui/text_in_world.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/hud/key_letter.h"

namespace game {

static std::string Button() {
    if (!DevicePlatform::IsDesktopMode() || KeyLetter::HaveControllers()) return "↑";
    return PauseMenuContoller::SeveralPlay() ? "W, ↑" : "W";
}

void ClimbSign::OnFrame() {
    const Unit* const hero = UnitManager::FindHero();
    const bool hasRidden = DataManager::Find() && DataManager::Instance()->HighLestFloor() > 0;
    _isKnown = _isKnown || hasRidden || (hero && hero->Movement()->IsClimbingLadder());
    if (_isKnown) return Owner().SetActive(false);
    TextInWorld& sign = *GetComponent<TextInWorld>();
    constexpr float untilNextFloor = 2;
    const bool isHere = hero && std::fabs(hero->Position().y - Owner().Position().y) < untilNextFloor;
    if (isHere == sign.IsEnabled()) return;
    sign.SetText("<color=#FFD23F>" + Button() + "</color>  CLIMB");
    sign.SetEnabled(isHere);
}

}  // namespace game
