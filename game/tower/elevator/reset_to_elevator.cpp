#include "game/tower/elevator/reset_to_elevator.h"

#include "engine/core/log.h"
#include "game/character/character_movement.h"
#include "game/character/unit.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_game.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/teleport_player_to_highest_elevator.h"
#include "game/tower/player_manager.h"
#include "game/ui/settings/pause_menu.h"

namespace game {

void ResetToElevator::ResetPlayer() {
    const PlayerManager* const players = PlayerManager::Find();
    if (!players || players->players.empty()) return;
    CharacterMovement* const character = players->players.front()->Movement();
    // Who waits in one for his partner is there already, and whoever has fallen lies where he can be found.
    if (character->Health()->IsAlive() && !P2PGame::LocalInsideElevator()) {
        TeleportPlayerToHighestElevator::ReleaseFromGrabs(*character);
        character->ExitState();  // his chair would pull him back
        Log::Info("Teleport back " + Owner().GetName());
        Elevator::TeleportToHighestElevator(character);
    }
    if (PauseMenu* const pause = PauseMenu::Find()) pause->TogglePauseMenu();
}

}  // namespace game
