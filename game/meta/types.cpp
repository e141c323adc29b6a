#include "game/meta/types.h"

#include "game/meta/career/coin_count.h"
#include "game/meta/career/number_passive.h"
#include "game/meta/career/passive_new_manager.h"
#include "game/meta/career/passive_ui_new.h"
#include "game/meta/office_architype.h"
#include "game/meta/unlock_manager.h"

namespace game {

void ListMetaTypes(Types& types) {
    types.Add<CoinCount>();
    types.Add<NumberPassive>();
    types.Add<OfficeArchitype>();
    types.Add<PassiveNewManager>();
    types.Add<PassiveUiNew>();
    types.Add<UnlockManager>();
}

}  // namespace game
