#include "game/tower/enemies/wait_until_player_arrives.h"

#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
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

void WaitUntilPlayerArrives::OnFrame() {
    if (!_unit) return;
    if (!_hasDisbled) {
        if (_unit->Movement()) _unit->Movement()->ForceCalculateFloor();  // it counts no floors while it is off
        SetAwake(false);
        _hasDisbled = true;
    }
    const Unit* const hero = UnitManager::FindHero();
    if (!hero || hero->Floor() != _unit->Floor() + offsetFloor) return;
    SetAwake(true);
    SetEnabled(false);
}

}  // namespace game
