#include "game/coop/ui/p2p_player_label.h"

namespace game {

P2PPlayerLabel* P2PPlayerLabel::Create(Unit*, int) {
    return nullptr;
}

}  // namespace game
