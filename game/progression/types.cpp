/*
 * Registers the component classes of the promotion system with the type list it is handed, one Add
 * call for each class. It keeps nothing itself: the list belongs to the caller, and no class here
 * depends on the one before it.
 */
#include "game/progression/types.h"

#include "game/audio/effect_sound_bank.h"
#include "game/progression/cards.h"
#include "game/progression/experience.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_list_object.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_settings.h"
#include "game/progression/move_ui.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/move_ui_placement.h"
#include "game/progression/mutate_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/passive_ui.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/player_promotion.h"
#include "game/progression/re_roll_button.h"
#include "game/progression/re_roll_card.h"
#include "game/progression/restart_scene.h"
#include "game/progression/upgrade_card.h"
#include "game/progression/upgrade_manager.h"

namespace game {

// The calls stand in alphabetical order, as the includes above do, which makes a class left out
// easy to spot. A new class needs both its line here and a header that declares it.
void ListProgressionTypes(Types& types) {
    types.Add<Cards>();
    types.Add<Experience>();
    types.Add<GameProgressManager>();
    types.Add<MoveListObject>();
    types.Add<MoveManager>();
    // No header of this name is included above; the declaration comes in through one of the
    // others.
    types.Add<MoveObject>();
    types.Add<MoveSettings>();
    types.Add<MoveUI>();
    types.Add<MoveUIManager>();
    types.Add<MoveUIPlacement>();
    types.Add<MutateManager>();
    types.Add<PassiveManager>();
    types.Add<PassiveUI>();
    types.Add<PauseMenuContoller>();
    types.Add<PlayerPromotion>();
    types.Add<ReRollButton>();
    types.Add<ReRollCard>();
    types.Add<RestartScene>();
    types.Add<UpgradeCard>();
    types.Add<UpgradeManager>();
}

}  // namespace game
