#include "game/coop/game/p2p_game.h"
#include "game/coop/game/p2p_game_frames.h"
#include "game/coop/p2p_mode.h"

namespace game {

void P2PGame::RegisterFightHandlers() {}

void P2PGame::OnEnemySpawned(SceneObject&, const Template&) {}
void P2PGame::OnFloorCreated(FloorHolder&, int) {}
void P2PGame::OnEnemyUnitAwake(Unit&) {}
void P2PGame::OnAuthoritativeUnitDestroyed(P2PNetUnit&) {}
void P2PGame::OnPropBroken(BreakableProp&, Vec3) {}
bool P2PGame::TryForwardDamage(Health&, const Damage&) {
    return false;
}
int P2PGame::OnAuthoritativeDeath(Health&, const Damage&) {
    return -1;
}
bool P2PGame::IsLocalHeroDead() {
    return _instance && _instance->LocalDead();
}
void P2PGame::OnLocalHeroDied(Health&) {
    if (_instance) _instance->HandleLocalHeroDied();
}

}  // namespace game
