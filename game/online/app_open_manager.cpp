/*
 * Keeps an advert for the opening of the game in supply and shows it when the profile, the session
 * count and its age allow. Closing it, or failing to show it, brings the menu's banner back and
 * starts the next load.
 */
#include "game/online/app_open_manager.h"

#include "engine/core/log.h"
#include "engine/services/adverts.h"
#include "game/online/ads_config.h"
#include "game/online/crash_context.h"
#include "game/online/max_manager.h"
#include "game/save/data_manager.h"

namespace game {

void AppOpenManager::LoadAd() {
    if (!MaxManager::Find() || !MaxManager::Instance()->CanRequestAds()) return;
    // An earlier supply routine is stopped first, so that two never run side by side.
    _supply.Stop();
    _supply = StartRoutine(Load());
}

Routine AppOpenManager::Load() {
    co_await MaxManager::Supply(Advert::AppOpen);
    // The age counts from the moment the supply is done, not from the request.
    _expireTime = GameClock::UtcNow() + TIMEOUT;
}

void AppOpenManager::ShowAdIfAvailable(const std::string& where) {
    CrashContext::Log("ad appopen request " + where);
    const DataManager* const profile = DataManager::Find();
    if (!profile) return;
    if (profile->RemoveADS() == 1) return Log::Debug("[OPENADS] RemoveADS is ON - skipping ad display");
    const int session = profile->SessionCount(), first = AdsConfig::AppOpenFromSession();
    if (session < first)
        return Log::Debug("[OPENADS] Phien " + std::to_string(session) + " < " + std::to_string(first) +
                          " - skipping app open ad");
    if (!Adverts::Get().IsReady(Advert::AppOpen) || GameClock::UtcNow() >= _expireTime) {
        Log::Debug("[OPENADS] ❌ CANNOT SHOW - Ad not ready");
        return;
    }
    if (MaxManager::Find() && profile->currentScence == CurrentScence::Menu) MaxManager::Instance()->HideBanner();
    // The manager may be gone by the time the advert ends, hence the check of self.
    const std::function<void()> end = [self = Ref(this)] {
        if (self) self->OnClosed();
    };
    // Both outcomes take the same way, or a failed show would leave the banner hidden.
    Adverts::Get().Show(Advert::AppOpen, where, end, [end](bool /*wasShown*/) { end(); });
}

void AppOpenManager::OnClosed() {
    const DataManager* const profile = DataManager::Find();
    if (MaxManager::Find() && profile && profile->currentScence == CurrentScence::Menu)
        MaxManager::Instance()->ShowBanner();
    LoadAd();
}

}  // namespace game
