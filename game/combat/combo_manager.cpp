#include "game/combat/combo_manager.h"

#include "game/tower/player_manager.h"

namespace game {

void ComboManager::OnStart() {
    if (PlayerManager::HasInstance()) playerNumber = PlayerManager::Instance()->totalPlayers;
}

}  // namespace game
