#include "game/customgame/types.h"

#include "game/customgame/custom_game_floor.h"
#include "game/customgame/custom_game_manager.h"
#include "game/customgame/custom_game_setup_ui.h"

namespace game {

void ListCustomGameTypes(Types& types) {
    types.Add<CustomGameFloor>();
    types.Add<CustomGameManager>();
    types.Add<CustomGameSetupUI>();
}

}  // namespace game
