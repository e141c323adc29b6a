#include "game/ui/menu/menu_popup_coordinator.h"

#include <algorithm>

#include "engine/core/time.h"
#include "game/meta/gifts/daily_gift_manager.h"
#include "game/meta/heroes/free_hero_offer.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/meta/shop/shop_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/menu/menu_free_roam.h"

namespace game {

void MenuPopupCoordinator::OnStart() {
    if (SuppressNextMenu)
        SuppressNextMenu = false;
    else
        StartRoutine(ShowWhenCalm());
}

Routine MenuPopupCoordinator::ShowWhenCalm() {
    while (!DataManager::instance) co_await NextFrame();
    co_await RealSeconds(1);
    while (DataManager::instance->isUpgrade) co_await NextFrame();
    for (float waited = 0; waited < TimeReadyTimeout; waited += Time::UnscaledDelta()) {
        if (!DailyGiftManager::instance || DailyGiftManager::instance->TimeReady()) break;
        co_await NextFrame();
    }
    while (!IsCalm()) co_await NextFrame();
    ShowNext();
}

bool MenuPopupCoordinator::IsCalm() const {
    if (Time::Scale() <= 0 || MenuFreeRoam::IsActive()) return false;
    if (SkinHeroManager::instance && SkinHeroManager::instance->menu &&
        !SkinHeroManager::instance->menu->IsActiveInHierarchy())
        return false;
    return std::none_of(blockers.begin(), blockers.end(), [](const Ref<SceneObject>& window) {
        return window && window->IsActiveInHierarchy();
    });
}

void MenuPopupCoordinator::ShowNext() {
    DailyGiftManager* const gifts = DailyGiftManager::instance.Get();
    if (gifts && gifts->TimeReady() && gifts->ShouldAutoShow()) return gifts->AutoShow();
    if (FreeHeroOffer::instance && FreeHeroOffer::instance->HasPending()) return FreeHeroOffer::instance->ShowPending();
    if (DataManager::instance->showPopup <= 0) return;  // he hasn't played yet, or has just seen the end
    if (const std::optional<Sale> sale = LongestUnseen()) ShowSale(*sale);
}

// ---- what is for sale

static std::string LastKey(MenuPopupCoordinator::Sale sale) {
    return SavedKeys::menuPopupLast + std::to_string(static_cast<int>(sale));
}

bool MenuPopupCoordinator::IsAvailable(Sale sale) {
    constexpr size_t fromTheShop = 4;  // once this hero is hired, nobody has to be shown the way there
    const std::vector<HeroData>& heroes = DataManager::instance->listHeroData;
    return sale == Sale::Shop && ShopManager::instance && heroes.size() > fromTheShop &&
           heroes[fromTheShop].Status() == 0;
}

std::optional<MenuPopupCoordinator::Sale> MenuPopupCoordinator::LongestUnseen() {
    std::optional<Sale> next;
    for (const Sale sale : Sales)
        if (IsAvailable(sale) && (!next || GamePrefs::GetInt(LastKey(sale)) < GamePrefs::GetInt(LastKey(*next))))
            next = sale;
    return next;
}

void MenuPopupCoordinator::ShowSale(Sale sale) {
    const int shown = GamePrefs::GetInt(SavedKeys::menuPopupSequence) + 1;
    GamePrefs::SetInt(SavedKeys::menuPopupSequence, shown);
    GamePrefs::SetInt(LastKey(sale), shown);
    GamePrefs::Save();
    switch (sale) {
        case Sale::Shop:
            return ShopManager::instance->ClickBtShop(0);
    }
}

}  // namespace game
