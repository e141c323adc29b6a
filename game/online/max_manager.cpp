#include "game/online/max_manager.h"

#include <limits>

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/services/adverts.h"
#include "engine/services/consent.h"
#include "game/coop/p2p_mode.h"
#include "game/foundation/extensions/text_of.h"
#include "game/online/ads_config.h"
#include "game/online/ads_toast.h"
#include "game/online/crash_context.h"
#include "game/online/funnel_analytics.h"
#include "game/save/data_manager.h"

namespace game {

static void Call(const MaxManager::Callback& callback) {
    if (callback) callback();
}

static bool AdsRemoved() {
    return DataManager::instance && DataManager::instance->RemoveADS() != 0;
}

void MaxManager::OnCreate() {
    instansce = this;
    _lastInterClosedTime = _lastRewardClosedTime = -std::numeric_limits<double>::infinity();
    AdsConfig::Applied().Add(this, [this] {
        if (!DataManager::instance || !_adsLoadedOnce) return;
        if (BannerAllowed() && _bannerShown && !P2PMode::Active)
            ShowBanner();
        else if (!BannerAllowed() && _bannerLoaded)
            Adverts::Get().ShowBanner(false);
        UpdateBannerVisibility();
    });
    Consent::Get().Request([self = Ref(this)](bool allowed) {
        if (!self) return;
        self->_canRequestAds = allowed;
        if (allowed) self->LoadAll();
    });
}

void MaxManager::OnDestroy() {
    if (instansce == this) instansce = nullptr;
}

void MaxManager::LoadAll() {
    if (std::exchange(_adsLoadedOnce, true)) return;
    Adverts::Get().Load(Advert::Interstitial, [](bool) {});
    Adverts::Get().Load(Advert::RewardedVideo, [](bool) {});
    if (_bannerShown) ShowBanner();
}

// ---- over the whole screen

bool MaxManager::IsRefusedInCoop() const {
    return P2PMode::Active && !AllowInP2P;
}

bool MaxManager::IsInterstitialOnCooldown(std::string& reason) const {
    const double now = Time::RealNow();
    if (DataManager::instance && DataManager::instance->SessionCount() == 1 &&
        now < AdsConfig::InterFirstSessionFreeSec()) {
        reason = "Phien dau tien - chua toi " + TextOf(AdsConfig::InterFirstSessionFreeSec()) + "s";
        return true;
    }
    if (now - _lastInterClosedTime < AdsConfig::InterCooldownSec()) {
        reason = "Inter truoc moi dong cach day " + TextOf(static_cast<int>(now - _lastInterClosedTime)) + "s";
        return true;
    }
    if (now - _lastRewardClosedTime < AdsConfig::InterAfterRewardSec()) {
        reason = "Reward moi dong cach day " + TextOf(static_cast<int>(now - _lastRewardClosedTime)) + "s";
        return true;
    }
    return false;
}

bool MaxManager::ShowInterstitial(Callback _callBackComplete, const std::string& where) {
    CrashContext::Log("ad inter request " + where);
    std::string reason;
    if (IsInterstitialOnCooldown(reason)) Log::Debug("[INTER] ⏳ Bo qua Inter tu '" + where + "' - " + reason);
    if (IsRefusedInCoop() || !reason.empty() || AdsRemoved() || !Adverts::Get().IsReady(Advert::Interstitial)) {
        Call(_callBackComplete);
        return false;
    }
    FunnelAnalytics::AdShown("inter", where);
    const Callback closed = [self = Ref(this), _callBackComplete] {
        if (self) self->_lastInterClosedTime = Time::RealNow();
        Adverts::Get().Load(Advert::Interstitial, [](bool) {});
        Call(_callBackComplete);
    };
    Adverts::Get().Show(Advert::Interstitial, where, closed, closed);
    return true;
}

void MaxManager::ShowRewardedVideo(Callback _callBackOnComplete, Callback _callBackFaild, const std::string& where) {
    CrashContext::Log("ad reward request " + where);
    if (IsRefusedInCoop()) return Call(_callBackFaild);
    if (!Adverts::Get().IsReady(Advert::RewardedVideo)) {
        AdsToast::ShowNoRewardVideo();
        Call(_callBackFaild);
        Adverts::Get().Load(Advert::RewardedVideo, [](bool) {});
        return;
    }
    FunnelAnalytics::AdShown("rewarded", where);
    const auto closed = [self = Ref(this)](const Callback& answer) {
        if (self) self->_lastRewardClosedTime = Time::RealNow();
        Call(answer);
        Adverts::Get().Load(Advert::RewardedVideo, [](bool) {});
    };
    Adverts::Get().Show(
        Advert::RewardedVideo, where, [closed, _callBackOnComplete] { closed(_callBackOnComplete); },
        [closed, _callBackFaild] { closed(_callBackFaild); });
}

// ---- at the top

bool MaxManager::BannerAllowed() {
    if (_bannerUnlocked) return true;
    const bool isSandboxed = GamePrefs::IsSandboxed();
    if (!isSandboxed && GamePrefs::GetInt(BANNER_UNLOCKED_KEY) == 1) return _bannerUnlocked = true;
    if (!DataManager::instance ||
        !AdsConfig::BannerAllowed(DataManager::instance->SessionCount(), DataManager::instance->DaysSinceInstall()))
        return false;
    if (!isSandboxed && AdsConfig::RemoteApplied()) {  // once reached, it stays
        GamePrefs::SetInt(BANNER_UNLOCKED_KEY, 1);
        GamePrefs::Save();
        _bannerUnlocked = true;
    }
    return true;
}

void MaxManager::ShowBanner() {
    if (P2PMode::Active) return;
    _bannerShown = !AdsRemoved();
    if (_bannerShown && _adsLoadedOnce && BannerAllowed()) Adverts::Get().ShowBanner(true);
    UpdateBannerVisibility();
}

void MaxManager::HideBanner() {
    if (!AdsRemoved()) Adverts::Get().ShowBanner(false);
    _bannerShown = false;
    UpdateBannerVisibility();
}

void MaxManager::UpdateBannerVisibility() {
    AdsToast::SetBannerVisible(_bannerLoaded && _bannerShown && BannerAllowed() && !AdsRemoved());
}

// ---- what adverts may know

bool MaxManager::IsPrivacyOptionsRequired() const {
    return Consent::Get().HasPrivacyOptions();
}

void MaxManager::ShowPrivacyOptionsForm(Callback onDone) {
    if (!IsPrivacyOptionsRequired()) return Call(onDone);
    Consent::Get().ShowPrivacyOptions([onDone] { Call(onDone); });
}

}  // namespace game
