/*
 * Takes the player count from the player manager at the start, if there is one.
 */
#include "game/combat/combo_manager.h"

#include "game/tower/player_manager.h"

namespace game {

void ComboManager::OnStart() {
    if (const PlayerManager* const players = PlayerManager::Find()) playerNumber = players->totalPlayers;
}

}  // namespace game
