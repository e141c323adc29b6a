/*
 * Waits until the menu is quiet, then opens at most one popup by rank. OnStart starts ShowWhenCalm
 * unless SuppressNextMenu was set, which that one visit uses up. The routine polls frame by frame
 * for the saved data, the end of isUpgrade, the gifts' clock and a calm menu, then calls ShowNext
 * once. GamePrefs holds the order in which sales were shown.
 */
#include "game/ui/menu/menu_popup_coordinator.h"

#include <algorithm>

#include "engine/core/time.h"
#include "game/meta/gifts/daily_gift_manager.h"
#include "game/meta/heroes/free_hero_offer.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/meta/shop/shop_manager.h"
#include "game/online/modal_banner_guard.h"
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
    while (!DataManager::Find()) co_await NextFrame();
    co_await RealSeconds(1);
    while (DataManager::Instance()->isUpgrade) co_await NextFrame();
    // If the gifts' clock is still not ready at the end, ShowNext passes over the gift and goes on
    // to the rest.
    for (float waited = 0; waited < TimeReadyTimeout; waited += Time::UnscaledDelta()) {
        if (!DailyGiftManager::Find() || DailyGiftManager::Instance()->TimeReady()) break;
        co_await NextFrame();
    }
    while (!IsCalm()) co_await NextFrame();
    ShowNext();
}

bool MenuPopupCoordinator::IsCalm() const {
    if (Time::Scale() <= 0 || MenuFreeRoam::IsActive()) return false;
    if (ModalBannerGuard::Depth() > 0) return false;  // a window that is no part of the menu
    if (SkinHeroManager::Find() && SkinHeroManager::Instance()->menu &&
        !SkinHeroManager::Instance()->menu->IsActiveInHierarchy())
        return false;
    // Empty references and hidden windows do not count, so an empty list blocks nothing.
    return std::none_of(blockers.begin(), blockers.end(),
                        [](const Ref<SceneObject>& window) { return window && window->IsActiveInHierarchy(); });
}

void MenuPopupCoordinator::ShowNext() {
    DailyGiftManager* const gifts = DailyGiftManager::Find();
    if (gifts && gifts->TimeReady() && gifts->ShouldAutoShow()) return gifts->AutoShow();
    if (FreeHeroOffer::Find() && FreeHeroOffer::Instance()->HasPending())
        return FreeHeroOffer::Instance()->ShowPending();
    if (DataManager::Instance()->showPopup <= 0) return;  // who comes for the first time is let in
    const Sale sales[] = {Sale::Shop};
    std::string longestAgo;
    Sale next = Sale::Shop;
    for (const Sale sale : sales) {
        const std::string key = SavedKeys::menuPopupLast + std::to_string(static_cast<int>(sale));
        if (!IsAvailable(sale)) continue;
        // The lowest stored number was shown longest ago; on equal numbers the earlier entry keeps
        // its place.
        if (!longestAgo.empty() && GamePrefs::GetInt(key) >= GamePrefs::GetInt(longestAgo)) continue;
        longestAgo = key;
        next = sale;
    }
    if (longestAgo.empty()) return;
    // If the sequence stands at 7, both it and the chosen sale get 8, which puts that sale last in
    // turn.
    const int shown = GamePrefs::GetInt(SavedKeys::menuPopupSequence) + 1;
    GamePrefs::SetInt(SavedKeys::menuPopupSequence, shown);
    GamePrefs::SetInt(longestAgo, shown);
    GamePrefs::Save();
    Show(next);
}

bool MenuPopupCoordinator::IsAvailable(Sale) {
    if (!ShopManager::Find()) return false;
    constexpr size_t heroForSale = 4;
    const std::vector<HeroData>& heroes = DataManager::Instance()->listHeroData;
    // Index 4 needs at least five heroes; with fewer there is no offer.
    return heroForSale < heroes.size() && heroes[heroForSale].Status() == 0;
}

void MenuPopupCoordinator::Show(Sale) {
    ShopManager::Instance()->ClickBtShop(0);
}

}  // namespace game
