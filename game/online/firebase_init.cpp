/*
 * Starts analytics, fetches the remote configuration and spreads its values over the game's
 * settings. Events sent before analytics is ready wait in a bounded queue, which is drained once
 * the start succeeds. A successful fetch applies everything, a failed one only the part in
 * ApplyLevelBalance. The readers at the end turn text into bounded whole numbers and keep an
 * absent value apart from a real one.
 */
#include "game/online/firebase_init.h"

#include <charconv>
#include <limits>

#include "engine/assets/json.h"
#include "engine/core/log.h"
#include "engine/services/analytics.h"
#include "engine/services/remote_configuration.h"
#include "game/coop/link/p2p_coop_access.h"
#include "game/foundation/event_dispatcher.h"
#include "game/meta/gifts/daily_gift_config.h"
#include "game/meta/gifts/daily_gift_manager.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/online/ads_config.h"
#include "game/online/crash_context.h"
#include "game/online/guarded.h"
#include "game/save/data_manager.h"
#include "game/tower/floors/level_balance_config.h"
#include "game/tower/floors/level_design_data_provider.h"

namespace game {

void FirebaseInit::OnCreate() {
    // A second component destroys its owner and leaves the first in charge, so analytics is
    // started only once.
    if (instance) return Destroy(&Owner());
    instance = this;
    Analytics::Get().Start([](bool available) {
        // The ready flag stays off in this case, so events keep going into the queue and the
        // oldest fall out when it is full.
        if (!available) return Log::Error("FirebaseInit: analytics is not available.");
        CrashContext::OnFirebaseReady();
        Log::Debug("Fetching data...");
        RemoteConfiguration::Get().Fetch([](bool fetched) {
            if (fetched) return ApplyFetched();
            Log::Debug("Fetch Failed");
            ApplyLevelBalance();  // with what an earlier start has fetched
        });
        Analytics::Get().Send("app_open");
        // Must be on before the queue is drained: RunAnalytics would otherwise put each event
        // back, and the loop would never end.
        _analyticsReady = true;
        while (!PendingAnalytics.empty()) {
            // Moved out before the pop, which destroys the entry in the queue.
            const std::function<void()> log = std::move(PendingAnalytics.front());
            PendingAnalytics.pop_front();
            RunAnalytics(log);
        }
    });
}

// An absent key reads as empty text, so the callers treat both alike.
static std::string TextOf(const char* key) {
    return RemoteConfiguration::Get().Find(key).value_or("");
}

// Only after a fetch: what an earlier start knew of these is as old as what the game brings along.
void FirebaseInit::ApplyFetched() {
    if (const std::string text = TextOf("LevelDesignData"); !text.empty()) try {
            // Parsed and sanitized in a local first, so a text that fails halfway never becomes
            // the design in use.
            LevelDesignData design;
            FromJson(text, design);
            LevelDesignDataProvider::Sanitize(design);
            LevelDesignDataProvider::RemoteLevelDesign = std::move(design);
        } catch (const std::exception& error) {
            Log::Warning(
                std::string("FirebaseInit: failed to parse LevelDesignData, falling back to offline default. ") +
                error.what());
            // Also drops a remote design that was set before, so that none is left after a
            // failure.
            LevelDesignDataProvider::RemoteLevelDesign.reset();
        }
    Guarded("FirebaseInit: failed to apply co-op Remote Config", [] {
        P2PCoopAccess::ApplyRemoteConfig(ReadRemoteInt(P2PCoopAccess::RemoteUnlockLevelKey),
                                         ReadRemoteInt(P2PCoopAccess::RemoteDailyHostsKey));
    });
    ApplyLevelBalance();
    // Done last, with the fetched values in place, and only if both managers and a main hero
    // exist.
    if (SkinHeroManager::Find() && SkinHeroManager::Instance()->heroMain && DataManager::Find())
        SkinHeroManager::Instance()->heroMain->SetHeroNew(DataManager::Instance()->CurrentHero());
}

// One that fails keeps nothing from the others.
void FirebaseInit::ApplyLevelBalance() {
    Guarded("FirebaseInit: failed to apply ads Remote Config", [] {
        AdsConfig::ApplyRemote([](const char* key) { return ReadRemoteInt(key); },
                               [](const char* key) { return ReadRemoteSignedInt(key); });
    });
    Guarded("FirebaseInit: failed to read Remote Config 'level_design_use_json'", [] {
        // Just "true" and "1" switch it on. Any other text, even "True", switches it off, while an
        // empty one leaves the setting alone.
        if (const std::string text = TextOf(LevelDesignDataProvider::RemoteEnabledKey); !text.empty())
            LevelDesignDataProvider::Enabled = text == "true" || text == "1";
    });
    Guarded("FirebaseInit: failed to read Remote Config 'level_balance'",
            [] { LevelBalanceConfig::Apply(TextOf(LevelBalanceConfig::RemoteKey)); });
    Guarded("FirebaseInit: failed to apply daily gift Remote Config", [] {
        DailyGiftConfig::ApplyRemote(TextOf(DailyGiftConfig::RewardsKey));
        // Posted after the rewards are applied, so that listeners find the new ones.
        if (DailyGiftManager::Find())
            EventDispatcherExtension::PostEvent(DailyGiftManager::Find(), EventID::SetupDailyGift);
    });
}

// ---- events

void FirebaseInit::RunAnalytics(std::function<void()> log) {
    if (!_analyticsReady) {
        // When the queue is full the oldest event is lost, not the new one.
        if (PendingAnalytics.size() == MaxPendingAnalytics) PendingAnalytics.pop_front();
        PendingAnalytics.push_back(std::move(log));
        return;
    }
    Guarded("FirebaseInit: analytics event failed", log);
}

void FirebaseInit::PostEventCustom(const std::string& content) {
    RunAnalytics([content] { Analytics::Get().Send(content); });
}

void FirebaseInit::LogEventParams(const std::string& EventName, const std::string& parameterName,
                                  const std::string& parameterValue) {
    // Captured by value, since the event may run long after the caller's strings are gone.
    RunAnalytics([=] { Analytics::Get().Send(EventName, {{parameterName, parameterValue}}); });
}

void FirebaseInit::LogEventParams(const std::string& EventName, const std::string& parameterName,
                                  double parameterValue) {
    RunAnalytics([=] { Analytics::Get().Send(EventName, {{parameterName, parameterValue}}); });
}

// ---- values from outside

static std::optional<int64_t> ReadWhole(const std::string& key) {
    const std::optional<std::string> text = RemoteConfiguration::Get().Find(key);
    int64_t number = 0;
    if (!text) return std::nullopt;
    const char* const end = text->data() + text->size();
    const auto [stop, error] = std::from_chars(text->data(), end, number);
    // The whole text must be a number: "12" passes, while "12s", an empty text and a number too
    // large for 64 bits count as not set.
    if (error != std::errc() || stop != end) return std::nullopt;
    return number;
}

int FirebaseInit::ReadRemoteInt(const std::string& key) {
    const std::optional<int64_t> number = ReadWhole(key);
    // Negative numbers become 0, because -1 is the answer for "not set". A remote -5 thus counts
    // as a set 0, which AdsConfig then raises to its own least value.
    return number ? static_cast<int>(std::clamp<int64_t>(*number, 0, std::numeric_limits<int>::max())) : -1;
}

// Keeps the sign, which the banner thresholds need: there a negative number means never, and only
// an empty optional means not set.
std::optional<int> FirebaseInit::ReadRemoteSignedInt(const std::string& key) {
    const std::optional<int64_t> number = ReadWhole(key);
    if (!number) return std::nullopt;
    return static_cast<int>(
        std::clamp<int64_t>(*number, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

}  // namespace game
