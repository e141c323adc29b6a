#include "game/tower/enemies/wait_until_player_arrives.h"

#include "game/character/character_movement.h"
#include "game/character/unit.h"
#include "game/coop/p2p_mode.h"
#include "game/tower/enemies/enemy_ai.h"

namespace game {

bool WaitUntilPlayerArrives::WaitIsOver() const {
    return !IsEnabled() || (_ai && _ai->IsEnabled());
}

void WaitUntilPlayerArrives::OnStart() {
    _ai = GetComponent<EnemyAI>();
    _unit = GetComponent<Unit>();
}

void WaitUntilPlayerArrives::SetAwake(bool awake) const {
    if (_unit->Movement()) _unit->Movement()->SetEnabled(awake);
    if (_ai) _ai->SetEnabled(awake);
}

// Of two players either, or the first one there would strike at statues.
bool WaitUntilPlayerArrives::HasHeroArrived() const {
    return P2PMode::AnyHeroOnFloor(_unit->Floor() + offsetFloor);
}

void WaitUntilPlayerArrives::OnFrame() {
    if (!_unit) return;
    if (!std::exchange(_hasDisbled, true)) SetAwake(false);
    // His controller counts no floors while it is off, but he may fall through a hatch, down to the hero.
    if (_unit->Movement()) _unit->Movement()->ForceCalculateFloor();
    if (!HasHeroArrived()) return;
    SetAwake(true);
    SetEnabled(false);
}

}  // namespace game
