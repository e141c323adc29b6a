/*
 * Adds the online types to the list that the caller hands in, in alphabetical order. Among them
 * are the advert manager, the record banner and the host that hides the banner behind windows.
 */
#include "game/online/types.h"

#include "game/online/ads_toast.h"
#include "game/online/app_open_manager.h"
#include "game/online/comeback_notifications.h"
#include "game/online/crash_context.h"
#include "game/online/firebase_init.h"
#include "game/online/house_advert.h"
#include "game/online/internet_time.h"
#include "game/online/leaderboard/player_profile_popup.h"
#include "game/online/leaderboard/weekly_board_build_button.h"
#include "game/online/leaderboard/weekly_board_poster.h"
#include "game/online/max_manager.h"
#include "game/online/modal_banner_guard.h"
#include "game/online/record_banner.h"

namespace game {

void ListOnlineTypes(Types& types) {
    types.Add<AdsToast>();
    types.Add<AppOpenManager>();
    types.Add<ComebackNotifications>();
    types.Add<CrashContext>();
    types.Add<FirebaseInit>();
    types.Add<HouseAdvert>();
    types.Add<InternetTime::Runner>();
    types.Add<MaxManager>();
    // Only the host is listed: ModalBannerGuard itself is no component and has nothing but static
    // functions and state.
    types.Add<ModalBannerGuardHost>();
    types.Add<PlayerProfilePopup>();
    types.Add<RecordBanner>();
    types.Add<WeeklyBoardBuildButton>();
    types.Add<WeeklyBoardPoster>();
}

}  // namespace game
