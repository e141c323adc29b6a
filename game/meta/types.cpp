#include "game/meta/types.h"

#include "game/meta/career/coin_count.h"
#include "game/meta/career/number_passive.h"
#include "game/meta/career/passive_new_manager.h"
#include "game/meta/career/passive_ui_new.h"
#include "game/meta/missions/mission_first_time_tutorial.h"
#include "game/meta/missions/mission_manager.h"
#include "game/meta/missions/mission_ui.h"
#include "game/meta/office/building_manager.h"
#include "game/meta/office/building_ui.h"
#include "game/meta/office/objects_building.h"
#include "game/meta/office/office_manager.h"
#include "game/meta/office/office_ui.h"
#include "game/meta/office/set_obj_special.h"
#include "game/meta/office_architype.h"
#include "game/meta/shop/shop_manager.h"
#include "game/meta/shop/shop_ui.h"
#include "game/meta/unlock_manager.h"

namespace game {

void ListMetaTypes(Types& types) {
    types.Add<CoinCount>();
    types.Add<NumberPassive>();
    types.Add<OfficeArchitype>();
    types.Add<PassiveNewManager>();
    types.Add<PassiveUiNew>();
    types.Add<BuildingManager>();
    types.Add<BuildingUI>();
    types.Add<MissionFirstTimeTutorial>();
    types.Add<MissionManager>();
    types.Add<MissionUI>();
    types.Add<ObjectsBuilding>();
    types.Add<OfficeArchitype>();
    types.Add<OfficeManager>();
    types.Add<OfficeUI>();
    types.Add<SetObjSpecial>();
    types.Add<ShopManager>();
    types.Add<ShopUI>();
    types.Add<UnlockManager>();
}

}  // namespace game
