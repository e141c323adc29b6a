#include "game/ui/menu/menu_popup_coordinator.h"

#include <algorithm>

#include "engine/core/time.h"
#include "game/meta/gifts/daily_gift_manager.h"
#include "game/meta/heroes/free_hero_offer.h"
#include "game/meta/heroes/skin_hero_manager.h"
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
    if (FreeHeroOffer::instance && FreeHeroOffer::instance->HasPending()) FreeHeroOffer::instance->ShowPending();
}

}  // namespace game
