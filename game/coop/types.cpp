#include "game/coop/types.h"

#include "game/coop/link/p2p_session.h"

namespace game {

void ListCoopTypes(Types& types) {
    types.Add<P2PSession>();
}

}  // namespace game
