#include "game/meta/shop/shop_ui.h"

#include "game/online/max_manager.h"
#include "game/save/data_manager.h"

namespace game {

void ShopUI::WatchVideo() {
    if (index != 0 || !MaxManager::instansce) return;
    // The menu may be gone when the video ends: the player is paid all the same.
    const auto pay = [what = type] {
        DataManager* const profile = DataManager::instance.Get();
        if (!profile) return;
        what == ShopType::MONEY ? profile->BuyCoin(0) : profile->BuyHammer(0);
        GamePrefs::Save();
    };
    MaxManager::instansce->ShowRewardedVideo(pay, {}, "Shop");
}

}  // namespace game
