/*
 * Enters the component types of the game's meta screens, such as career, gifts, missions, office
 * and shop, in the registry it is handed. It touches nothing but that argument, so no manager has
 * to exist when it runs. Each type is passed as a template argument and so must be declared by one
 * of the headers above: a new component needs its line here and its header there.
 */
#include "game/meta/types.h"

#include "game/audio/effect_sound_bank.h"
#include "game/meta/archetypes/archetype_card.h"
#include "game/meta/archetypes/archetype_manager.h"
#include "game/meta/archetypes/archetype_screen_transition.h"
#include "game/meta/archetypes/office_architype.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/meta/archetypes/unlock_screen.h"
#include "game/meta/career/coin_count.h"
#include "game/meta/career/friends_name_text.h"
#include "game/meta/career/job_card.h"
#include "game/meta/career/job_input_field.h"
#include "game/meta/career/job_story.h"
#include "game/meta/career/number_passive.h"
#include "game/meta/career/passive_new_manager.h"
#include "game/meta/career/passive_ui_new.h"
#include "game/meta/career/salary_screen.h"
#include "game/meta/career/upgrade_first_time_tutorial.h"
#include "game/meta/challenge/daily_challenge_board.h"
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
#include "game/meta/missions/mission_first_time_tutorial.h"
#include "game/meta/missions/mission_manager.h"
#include "game/meta/missions/mission_ui.h"
#include "game/meta/office/building_manager.h"
#include "game/meta/office/building_ui.h"
#include "game/meta/office/objects_building.h"
#include "game/meta/office/office_manager.h"
#include "game/meta/office/office_ui.h"
#include "game/meta/office/set_obj_special.h"
#include "game/meta/shop/shop_manager.h"
#include "game/meta/shop/shop_ui.h"
#include "game/ui/widgets/scroll_snap_rect.h"

namespace game {

// The names run alphabetically as far as ShopUI; after that they do not, so look through the whole
// list before adding one. OfficeObj is absent although it has a DESIGNED list: it is a plain
// struct and no Component.
void ListMetaTypes(Types& types) {
    types.Add<ArchetypeCard>();
    types.Add<ArchetypeManager>();
    types.Add<ArchetypeScreenTransition>();
    // Has no header of its own name above; its declaration comes in through one of the others. The
    // same goes for PartItemManager, SalaryCard, UnlockArchitypeUI and SwitchHeroControl.
    types.Add<ArchetypeUnlockCheck>();
    types.Add<BonusRewardPiles>();
    types.Add<BuildingManager>();
    types.Add<BuildingUI>();
    types.Add<CoinCount>();
    types.Add<DailyChallengeBoard>();
    types.Add<DailyGiftIcons>();
    types.Add<DailyGiftManager>();
    types.Add<DailyGiftUI>();
    types.Add<FreeHeroOffer>();
    types.Add<FriendsNameText>();
    types.Add<JobCard>();
    types.Add<JobInputField>();
    types.Add<JobStory>();
    types.Add<MissionFirstTimeTutorial>();
    types.Add<MissionManager>();
    types.Add<MissionUI>();
    types.Add<NumberPassive>();
    types.Add<ObjectsBuilding>();
    types.Add<OfficeArchitype>();
    types.Add<OfficeManager>();
    types.Add<OfficeUI>();
    types.Add<PartItemManager>();
    types.Add<PassiveNewManager>();
    types.Add<PassiveUiNew>();
    types.Add<RewardHeroAnpha>();
    types.Add<SalaryCard>();
    types.Add<SalaryScreen>();
    types.Add<SetCollider>();
    // Defined wholly in its header, with no .cpp beside it, unlike OfficeUI, ShopManager and
    // ShopUI.
    types.Add<SetObjSpecial>();
    types.Add<ShopManager>();
    types.Add<ShopUI>();
    types.Add<UnlockArchitypeUI>();
    types.Add<UnlockManager>();
    types.Add<UnlockScreen>();
    types.Add<SkinHeroManager>();
    types.Add<SkinHeroUI>();
    types.Add<SwitchHeroControl>();
    types.Add<UpgradeFirstTimeTutorial>();
    types.Add<WorkClaimCountdown>();
}

}  // namespace game
