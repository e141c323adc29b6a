#include "game/meta/types.h"

#include "game/meta/career/coin_count.h"
#include "game/meta/career/number_passive.h"
#include "game/meta/career/passive_new_manager.h"
#include "game/meta/career/passive_ui_new.h"
#include "game/meta/career/upgrade_first_time_tutorial.h"
#include "game/meta/missions/mission_first_time_tutorial.h"
#include "game/meta/missions/mission_manager.h"
#include "game/meta/missions/mission_ui.h"
#include "game/meta/office/building_manager.h"
#include "game/meta/office/building_ui.h"
#include "game/meta/office/objects_building.h"
#include "game/meta/office/office_manager.h"
#include "game/meta/office/office_ui.h"
#include "game/meta/office/set_obj_special.h"
#include "game/meta/gifts/bonus_reward_piles.h"
#include "game/meta/gifts/daily_gift_icons.h"
#include "game/meta/gifts/daily_gift_manager.h"
#include "game/meta/gifts/daily_gift_ui.h"
#include "game/meta/heroes/free_hero_offer.h"
#include "game/meta/heroes/reward_hero_anpha.h"
#include "game/meta/heroes/set_collider.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/meta/heroes/skin_hero_ui.h"
#include "game/meta/heroes/work_claim_countdown.h"
#include "game/meta/office_architype.h"
#include "game/meta/shop/shop_manager.h"
#include "game/meta/shop/shop_ui.h"
#include "game/meta/unlock_manager.h"
#include "game/ui/widgets/scroll_snap_rect.h"

namespace game {

void ListMetaTypes(Types& types) {
    types.Add<BuildingManager>();
    types.Add<BuildingUI>();
    types.Add<CoinCount>();
    types.Add<MissionFirstTimeTutorial>();
    types.Add<MissionManager>();
    types.Add<MissionUI>();
    types.Add<NumberPassive>();
    types.Add<ObjectsBuilding>();
    types.Add<OfficeArchitype>();
    types.Add<OfficeManager>();
    types.Add<OfficeUI>();
    types.Add<PassiveNewManager>();
    types.Add<PassiveUiNew>();
    types.Add<SetObjSpecial>();
    types.Add<ShopManager>();
    types.Add<ShopUI>();
    types.Add<BonusRewardPiles>();
    types.Add<DailyGiftIcons>();
    types.Add<DailyGiftManager>();
    types.Add<DailyGiftUI>();
    types.Add<FreeHeroOffer>();
    types.Add<OfficeArchitype>();
    types.Add<PartItemManager>();
    types.Add<RewardHeroAnpha>();
    types.Add<SetCollider>();
    types.Add<SkinHeroManager>();
    types.Add<SkinHeroUI>();
    types.Add<SwitchHeroControl>();
    types.Add<UnlockManager>();
    types.Add<WorkClaimCountdown>();
    types.Add<UpgradeFirstTimeTutorial>();
}

}  // namespace game
