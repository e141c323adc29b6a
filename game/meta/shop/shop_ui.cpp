#include "game/meta/shop/shop_ui.h"

#include "game/online/max_manager.h"
#include "game/save/data_manager.h"

namespace game {

void ShopUI::OnStart() {
    const DataManager* const profile = DataManager::Find();
    if (!profile || !_amount) return;
    const auto& cards = type == ShopType::MONEY ? profile->listCoinShopData : profile->listHammerShopData;
    _amount->SetText("+" + std::to_string(cards.at(static_cast<size_t>(index)).value));
}

void ShopUI::WatchVideo() {
    if (index != 0 || !MaxManager::Find()) return;
    // The menu may be gone when the video ends: the player is paid all the same.
    const auto pay = [what = type] {
        DataManager* const profile = DataManager::Find();
        if (!profile) return;
        what == ShopType::MONEY ? profile->BuyCoin(0) : profile->BuyHammer(0);
        GamePrefs::Save();
    };
    MaxManager::Instance()->ShowRewardedVideo(pay, {}, "Shop");
}

}  // namespace game
