/*
 * Registers the component classes of custom games and of their editor in the one Types list that
 * the caller passes in.
 */
#include "game/customgame/types.h"

#include "game/customgame/custom_game_company_sign.h"
#include "game/customgame/custom_game_floor.h"
#include "game/customgame/custom_game_manager.h"
#include "game/customgame/editor/choose_moves_screen.h"
#include "game/customgame/editor/choose_passives_screen.h"
#include "game/customgame/editor/custom_game_enemy_card.h"
#include "game/customgame/editor/custom_game_floor_card.h"
#include "game/customgame/editor/custom_game_menu_screen.h"
#include "game/customgame/editor/custom_game_scene_transition.h"
#include "game/customgame/editor/custom_game_setup_ui.h"
#include "game/customgame/editor/floor_builder_screen.h"
#include "game/customgame/editor/play_screen.h"
#include "game/customgame/editor/settings_screen.h"
#include "game/customgame/lunch_break_timer.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/waves/delayed_spawn_enemies.h"

namespace game {

// Add takes the class as a template argument, not by name in a string, so a class listed here
// needs its header above. Some share one: CustomGameSalaryCard comes with settings_screen.h. The
// list is alphabetical, which makes a forgotten class easier to spot.
void ListCustomGameTypes(Types& types) {
    types.Add<ChooseMovesScreen>();
    types.Add<ChoosePassivesScreen>();
    types.Add<CustomGameCompanySign>();
    types.Add<CustomGameEnemyCard>();
    types.Add<CustomGameFloor>();
    types.Add<CustomGameFloorCard>();
    types.Add<CustomGameManager>();
    types.Add<CustomGameMenuScreen>();
    types.Add<CustomGameMoveCard>();
    types.Add<CustomGamePassiveCard>();
    types.Add<CustomGameSalaryCard>();
    types.Add<CustomGameSceneTransition>();
    // The base of the screens is listed as well as those derived from it; fields such as
    // _enemySelectMenu are declared with this type.
    types.Add<CustomGameScreen>();
    types.Add<CustomGameSetupUI>();
    types.Add<FloorBuilderScreen>();
    types.Add<LunchBreakTimer>();
    types.Add<PlayScreen>();
    types.Add<SettingsScreen>();
}

}  // namespace game
