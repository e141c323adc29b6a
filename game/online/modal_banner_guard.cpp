/*
 * Counts the windows that cover the menu: the first Push hides the banner, and the last Pop shows
 * it again if it was visible then or came up in between.
 */
#include "game/online/modal_banner_guard.h"

#include "game/online/ads_toast.h"
#include "game/online/max_manager.h"

namespace game {

// The listener is made once, so Remove gets the very one that Add got. The argument of later calls
// is ignored.
static const Event<>::Listener& BannerListener(void (*call)()) {
    static const Event<>::Listener listener{std::function<void()>(call)};
    return listener;
}

void ModalBannerGuard::HideAgain() {
    if (!AdsToast::IsBannerShown()) return;
    _bannerWasVisible = true;
    if (MaxManager::Find()) MaxManager::Instance()->HideBanner();
}

void ModalBannerGuard::Push() {
    if (++_depth > 1) return;
    _bannerWasVisible = AdsToast::IsBannerShown();
    AdsToast::BannerChanged().Add(BannerListener(HideAgain));
    if (MaxManager::Find()) MaxManager::Instance()->HideBanner();
}

void ModalBannerGuard::Pop() {
    // A Pop without a Push changes nothing.
    if (_depth == 0 || --_depth > 0) return;
    AdsToast::BannerChanged().Remove(BannerListener(HideAgain));
    if (std::exchange(*_bannerWasVisible, false) && MaxManager::Find()) MaxManager::Instance()->ShowBanner();
}

void ModalBannerGuardHost::OnEnable() {
    _pushed = true;
    ModalBannerGuard::Push();
}

void ModalBannerGuardHost::OnDisable() {
    if (std::exchange(_pushed, false)) ModalBannerGuard::Pop();
}

}  // namespace game
