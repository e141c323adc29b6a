/*
 * Registers the co-op components with the engine in a single call. P2PGameDiePanel is not among
 * them: it is an ordinary object that its own TryCreate makes and P2PGameUI owns, so it gets no
 * frame calls itself.
 */
#include "game/coop/types.h"

#include "game/audio/effect_sound_bank.h"
#include "game/coop/game/p2p_config.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/link/p2p_session.h"
#include "game/coop/ui/p2p_game_ui.h"
#include "game/coop/ui/p2p_look.h"
#include "game/coop/ui/p2p_menu_button.h"
#include "game/coop/ui/p2p_menu_panel.h"
#include "game/coop/ui/p2p_player_label.h"

namespace game {

void ListCoopTypes(Types& types) {
    types.Add<P2PConfig>();
    types.Add<P2PEnemyMarker>();
    types.Add<P2PGame>();
    types.Add<P2PGameUI>();
    types.Add<P2PLook>();
    types.Add<P2PMenuButton>();
    types.Add<P2PMenuPanel>();
    types.Add<P2PNetUnit>();
    types.Add<P2PPlayerLabel>();
    types.Add<P2PRevival>();
    types.Add<P2PSession>();
}

}  // namespace game
