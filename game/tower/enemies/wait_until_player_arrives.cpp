#include "game/tower/enemies/wait_until_player_arrives.h"

#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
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

bool WaitUntilPlayerArrives::HasHeroArrived() const {
    const int floor = _unit->Floor() + offsetFloor;
    if (P2PMode::Active) return P2PMode::AnyHeroOnFloor(floor);
    const Unit* const hero = UnitManager::FindHero();
    return hero && hero->Floor() == floor;
}

void WaitUntilPlayerArrives::OnFrame() {
    if (!_unit) return;
    if (!_hasDisbled) {
        if (_unit->Movement()) _unit->Movement()->ForceCalculateFloor();  // it counts no floors while it is off
        SetAwake(false);
        _hasDisbled = true;
    }
    if (!HasHeroArrived()) return;
    SetAwake(true);
    SetEnabled(false);
}

}  // namespace game
