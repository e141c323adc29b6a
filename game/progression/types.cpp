#include "game/progression/types.h"

#include "game/progression/experience.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_list_object.h"
#include "game/progression/passive_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/upgrade_manager.h"

namespace game {

void ListProgressionTypes(Types& types) {
    types.Add<Experience>();
    types.Add<GameProgressManager>();
    types.Add<MoveListObject>();
    types.Add<MoveObject>();
    types.Add<PassiveManager>();
    types.Add<PauseMenuContoller>();
    types.Add<UpgradeManager>();
}

}  // namespace game
