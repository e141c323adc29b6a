/*
 * Loads an interstitial and a rewarded video ahead of time, shows them on request, and keeps the
 * banner in step with its conditions. Loading first starts in the answer to the consent request
 * made in OnCreate; after that the end of a show, or a request that finds nothing ready, starts it
 * again through Load. The closing times written when an advert ends are what the interstitial
 * cooldown reads. Showing or hiding the banner, a newly applied config and a finished banner load
 * all lead to UpdateBanner, which decides whether to show, hide or load.
 */
#include "game/online/max_manager.h"

#include <cmath>
#include <limits>
#include <memory>
#include <optional>

#include "engine/core/log.h"
#include "engine/services/adverts.h"
#include "engine/services/attribution.h"
#include "engine/services/consent.h"
#include "game/coop/p2p_mode.h"
#include "game/foundation/extensions/text_of.h"
#include "game/online/ads_config.h"
#include "game/online/ads_toast.h"
#include "game/online/app_open_manager.h"
#include "game/online/crash_context.h"
#include "game/online/funnel_analytics.h"
#include "game/save/data_manager.h"

namespace game {

// An empty std::function throws when called, so optional callbacks go through here.
static void Call(const MaxManager::Callback& callback) {
    if (callback) callback();
}

// Without a DataManager the adverts count as not removed.
static bool AdsRemoved() {
    return DataManager::Find() && DataManager::Instance()->RemoveADS() != 0;
}

void MaxManager::OnCreate() {
    instansce = this;
    // Minus infinity makes the time since the last close infinite, so no cooldown holds back the
    // first interstitial.
    _lastInterClosedTime = _lastRewardClosedTime = -std::numeric_limits<double>::infinity();
    AdsConfig::Applied().Add(this, &MaxManager::UpdateBanner);
    Adverts::Opened().Add(this, &MaxManager::OnOpened);
    // The answer may come after this component is gone, hence the checked Ref. TakeConsent goes
    // first, so that the loads below are made with the consent already passed on.
    Consent::Get().Request([self = Ref(this)](bool allowed) {
        if (!self) return;
        self->TakeConsent(allowed);
        self->Load(Advert::Interstitial);
        self->Load(Advert::RewardedVideo);
        self->UpdateBanner();
        if (AppOpenManager::Find()) AppOpenManager::Instance()->LoadAd();
    });
}

void MaxManager::OnAppPause(bool isPaused) {
    Adverts::Get().Pause(isPaused);
}

void MaxManager::OnDestroy() {
    // A manager that a newer one has replaced must not clear the newer one's entry.
    if (instansce == this) instansce = nullptr;
}

// ---- a supply of each kind

float MaxManager::SecondsToRetry(int failures) {
    return std::exp2(static_cast<float>(std::min(failures, 6)));  // 2, 4, and so on up to 64
}

static void TellRetry(const std::string& kind, int failures) {
    Log::Debug("[" + kind + "] Retry attempt " + std::to_string(failures) + ", delaying " +
               TextOf(MaxManager::SecondsToRetry(failures)) + " seconds");
}

// Ends only on success or when its handle is stopped. It is static and uses nothing of a manager.
Routine MaxManager::Supply(Advert kind) {
    for (int failures = 1;; ++failures) {
        // The callback shares ownership of the answer, so one that comes after the routine was
        // stopped still writes to live memory.
        const auto answer = std::make_shared<std::optional<bool>>();
        Adverts::Get().Load(kind, [answer](bool loaded) { *answer = loaded; });
        while (!*answer) co_await NextFrame();
        if (**answer) co_return;
        TellRetry(kind == Advert::Interstitial    ? "INTER"
                  : kind == Advert::RewardedVideo ? "REWARD"
                                                  : "OPENADS",
                  failures);
        co_await RealSeconds(SecondsToRetry(failures));
    }
}

void MaxManager::Load(Advert kind) {
    // There are two slots, and at() throws for a kind whose value is beyond them. Stopping the old
    // routine first means that one supply runs per kind, and that a request made during a 64
    // second wait asks again at once, with the count of failures back at 1.
    RoutineHandle& supply = _supplies.at(static_cast<size_t>(kind));
    supply.Stop();
    supply = StartRoutine(Supply(kind));
}

// ---- over the whole screen

static void TellOne(const char* event) {
    Attribution::Get().Send(event, {{"af_quantity", "1"}});
}

void MaxManager::OnOpened(Advert kind, std::string where) {
    // A replaced manager stays silent, so one opening is not reported twice.
    if (instansce != this) return;
    // Indexed by the value of the kind, so the order must follow that of Advert.
    constexpr const char* names[] = {"inter", "rewarded", "app_open"};
    FunnelAnalytics::AdShown(names[static_cast<int>(kind)], where);
    if (kind == Advert::Interstitial) TellOne("af_inters_show");
}

bool MaxManager::IsRefusedInCoop() const {
    return P2PMode::Active && !AllowInP2P;
}

// With one decimal.
static std::string Seconds(double time) {
    char text[32];
    std::snprintf(text, sizeof text, "%.1fs", time);
    return text;
}

// Fills the reason only when it returns true. Times are real seconds: with a cooldown of 60, an
// interstitial closed at 100 holds back one at 130, since 30 is less than 60, and no longer one at
// 160.
bool MaxManager::IsInterstitialOnCooldown(std::string& reason) const {
    const double now = GameClock::RealtimeAsDouble();
    const auto isSoonAfter = [&](const char* what, double closed, float cooldown) {
        if (now - closed >= cooldown) return false;
        // The inner brackets make a std::string first; two bare character pointers could not be
        // added.
        reason = what + (" moi dong cach day " + Seconds(now - closed)) + " (can " + TextOf(cooldown) + "s)";
        return true;
    };
    const float free = AdsConfig::InterFirstSessionFreeSec();
    if (DataManager::Find() && DataManager::Instance()->SessionCount() == 1 && now < free) {
        reason = "Phien dau tien - chua toi " + TextOf(free) + "s (hien " + Seconds(now) + ")";
        return true;
    }
    return isSoonAfter("Inter truoc", _lastInterClosedTime, AdsConfig::InterCooldownSec()) ||
           isSoonAfter("Reward", _lastRewardClosedTime, AdsConfig::InterAfterRewardSec());
}

// Every refusal runs the callback before this returns false, so the caller must be ready for it to
// come inside the call.
bool MaxManager::ShowInterstitial(Callback _callBackComplete, const std::string& where) {
    Log::Debug("[INTER] ========== ShowInterstitial() called from: " + where + " ==========");
    CrashContext::Log("ad inter request " + where);
    const auto refuse = [&](const std::string& why) {
        if (!why.empty()) Log::Debug("[INTER] " + why);
        Call(_callBackComplete);
        return false;
    };
    if (IsRefusedInCoop()) return refuse("");
    if (std::string reason; IsInterstitialOnCooldown(reason))
        return refuse("⏳ Bo qua Inter tu '" + where + "' - " + reason);
    if (AdsRemoved()) return refuse("RemoveADS is ON - Skipping interstitial ad");
    if (!Adverts::Get().IsReady(Advert::Interstitial)) {
        Load(Advert::Interstitial);
        return refuse("❌ Ad not ready - Loading interstitial");
    }
    // The callback comes even if the manager is gone by then; only the bookkeeping is skipped. A
    // show that failed leaves the closing time alone and so starts no cooldown.
    const auto end = [self = Ref(this), _callBackComplete](bool wasShown) {
        if (self && wasShown) self->_lastInterClosedTime = GameClock::RealtimeAsDouble();
        if (self) self->Load(Advert::Interstitial);
        Call(_callBackComplete);
    };
    Adverts::Get().Show(
        Advert::Interstitial, where, [end] { end(true); }, end);
    return true;
}

// Unlike an interstitial, this is held back neither by a cooldown nor by removed adverts: only
// co-op and an empty supply refuse it.
void MaxManager::ShowRewardedVideo(Callback _callBackOnComplete, Callback _callBackFaild, const std::string& where) {
    Log::Debug("[REWARD] ========== ShowRewardedVideo() called from: " + where + " ==========");
    CrashContext::Log("ad reward request " + where);
    if (IsRefusedInCoop()) return Call(_callBackFaild);
    if (!Adverts::Get().IsReady(Advert::RewardedVideo)) {
        Log::Debug("[REWARD] ❌ Ad not available - Calling fail callback");
        AdsToast::ShowNoRewardVideo();
        Load(Advert::RewardedVideo);
        return Call(_callBackFaild);
    }
    // A video that was shown without a granted reward brings no toast, yet its closing time still
    // delays the next interstitial.
    const auto end = [self = Ref(this)](bool wasShown, const Callback& answer) {
        if (!wasShown) AdsToast::ShowNoRewardVideo();
        if (self && wasShown) self->_lastRewardClosedTime = GameClock::RealtimeAsDouble();
        if (self) self->Load(Advert::RewardedVideo);
        Call(answer);
    };
    Adverts::Get().Show(
        Advert::RewardedVideo, where,
        [end, _callBackOnComplete] {
            Log::Debug("[REWARD] ✓ REWARD DELIVERED - isReward is true");
            TellOne("af_rewarded_displayed");
            end(true, _callBackOnComplete);
        },
        [end, _callBackFaild](bool wasShown) {
            Log::Debug("[REWARD] ❌ REWARD NOT DELIVERED - isReward is false");
            end(wasShown, _callBackFaild);
        });
}

// ---- at the top

bool MaxManager::BannerAllowed() {
    if (_bannerUnlocked) return true;
    // In a sandbox the stored unlock is neither read nor written.
    const bool isSandboxed = GamePrefs::IsSandboxed();
    if (!isSandboxed && GamePrefs::GetInt(BANNER_UNLOCKED_KEY) == 1) return _bannerUnlocked = true;
    if (!DataManager::Find() ||
        !AdsConfig::BannerAllowed(DataManager::Instance()->SessionCount(), DataManager::Instance()->DaysSinceInstall()))
        return false;
    // Before the remote config is applied, a yes holds for this call only and is worked out anew
    // next time.
    if (!isSandboxed && AdsConfig::RemoteApplied()) {  // once reached, it stays
        GamePrefs::SetInt(BANNER_UNLOCKED_KEY, 1);
        GamePrefs::Save();
        Log::Debug("[BANNER] Nguoi choi da dat dieu kien hien banner - chot luon hien (bannerUnlocked)");
        _bannerUnlocked = true;
    }
    return true;
}

// The two checks on removed adverts and on permission only log. The wish is recorded all the same,
// so the banner can appear once a later UpdateBanner finds it allowed. In co-op the wish stays as
// it was.
void MaxManager::ShowBanner() {
    if (P2PMode::Active) return;
    if (AdsRemoved())
        Log::Debug("[BANNER] Skipping banner show - ads removed or cheat mode");
    else if (!BannerAllowed())
        Log::Debug("[BANNER] Skipping banner show - chua toi phien/ngay hien banner");
    _bannerShown = true;
    UpdateBanner();
}

void MaxManager::HideBanner() {
    _bannerShown = false;
    UpdateBanner();
}

void MaxManager::UpdateBanner() {
    // BannerAllowed stands last because it may save the unlock: while the banner is hidden or
    // adverts are removed, it is not reached.
    const bool isWanted = _bannerShown && !P2PMode::Active && !AdsRemoved() && BannerAllowed();
    // A loaded banner is only switched on or off. The IsRunning check keeps a second loader from
    // starting beside one that is still retrying.
    if (_bannerLoaded)
        Adverts::Get().ShowBanner(isWanted);
    else if (isWanted && _hasAsked && !_bannerSupply.IsRunning())
        _bannerSupply = StartRoutine(LoadBanner());
    AdsToast::SetBannerVisible(_bannerLoaded && isWanted);
}

Routine MaxManager::LoadBanner() {
    for (int failures = 1; !_bannerLoaded; ++failures) {
        // The outer optional is empty until an answer comes; the inner one is empty when the load
        // failed.
        const auto answer = std::make_shared<std::optional<std::optional<float>>>();
        Adverts::Get().LoadBanner([answer](std::optional<float> height) { *answer = height; });
        while (!*answer) co_await NextFrame();
        if (const std::optional<float> height = **answer) {
            // Set before UpdateBanner, which would otherwise see nothing to show.
            _bannerLoaded = true;
            AdsToast::SetBannerHeightDp(*height);
            UpdateBanner();  // perhaps nobody wants it any more
        } else {
            TellRetry("BANNER", failures);
            co_await RealSeconds(SecondsToRetry(failures));
        }
    }
}

// ---- what adverts may know

bool MaxManager::IsPrivacyOptionsRequired() const {
    return Consent::Get().HasPrivacyOptions();
}

void MaxManager::TakeConsent(bool allowed) {
    Log::Debug(std::string("[CMP] CanRequestAds: ") + (allowed ? "True" : "False"));
    _canRequestAds = allowed;
    // Set after a refusal too: it says that an answer came, which is all the banner waits for.
    _hasAsked = true;
    Adverts::Get().SetConsent(allowed);  // who allows nothing sees adverts that know nothing of him
}

void MaxManager::ResetConsentForTesting() {
    Consent::Get().Reset();
    Log::Info("[CMP] Consent da duoc reset (chi dung de test)");
}

// Where no form is required the callback comes at once, otherwise after the form and a fresh
// consent request.
void MaxManager::ShowPrivacyOptionsForm(Callback onDone) {
    if (!IsPrivacyOptionsRequired()) return Call(onDone);
    Consent::Get().ShowPrivacyOptions([self = Ref(this), onDone] {
        Consent::Get().Request([self, onDone](bool allowed) {  // he may have changed his mind, and that counts at once
            if (self) self->TakeConsent(allowed);
            Call(onDone);
        });
    });
}

}  // namespace game
