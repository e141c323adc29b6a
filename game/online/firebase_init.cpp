#include "game/online/firebase_init.h"

#include <charconv>
#include <limits>

#include "engine/core/log.h"
#include "engine/services/analytics.h"
#include "engine/services/remote_configuration.h"
#include "game/foundation/event_dispatcher.h"
#include "game/meta/gifts/daily_gift_config.h"
#include "game/meta/gifts/daily_gift_manager.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/online/ads_config.h"
#include "game/save/data_manager.h"

namespace game {

void FirebaseInit::OnCreate() {
    if (instance) return Destroy(&Owner());
    instance = this;
    Analytics::Get().Start([](bool available) {
        if (!available) return Log::Error("FirebaseInit: analytics is not available.");
        RemoteConfiguration::Get().Fetch([](bool fetched) {
            if (instance && fetched)
                instance->ApplyFetched();
            else
                ApplyLevelBalance();  // with what an earlier start has fetched
        });
        Analytics::Get().Send("app_open");
        _analyticsReady = true;
        while (!PendingAnalytics.empty()) {
            const std::function<void()> log = std::move(PendingAnalytics.front());
            PendingAnalytics.pop_front();
            RunAnalytics(log);
        }
    });
}

// What the days give, and the hero in the menu, who may have come with another device.
static void ApplyDailyGifts() {
    try {
        DailyGiftConfig::ApplyRemote(RemoteConfiguration::Get().Find(DailyGiftConfig::RewardsKey).value_or(""));
        if (DailyGiftManager::instance)
            EventDispatcherExtension::PostEvent(DailyGiftManager::instance.Get(), EventID::SetupDailyGift);
    } catch (const std::exception& error) {
        Log::Warning(std::string("FirebaseInit: failed to apply daily gift Remote Config. ") + error.what());
    }
    if (SkinHeroManager::instance && SkinHeroManager::instance->heroMain && DataManager::instance)
        SkinHeroManager::instance->heroMain->SetHeroNew(DataManager::instance->CurrentHero());
}

void FirebaseInit::ApplyFetched() {
    ApplyLevelBalance();
    ApplyDailyGifts();
}

void FirebaseInit::ApplyLevelBalance() {
    AdsConfig::ApplyRemote([](const char* key) { return ReadRemoteInt(key); },
                           [](const char* key) { return ReadRemoteSignedInt(key); });
}

// ---- events

void FirebaseInit::RunAnalytics(std::function<void()> log) {
    if (!_analyticsReady) {
        if (PendingAnalytics.size() == MaxPendingAnalytics) PendingAnalytics.pop_front();
        PendingAnalytics.push_back(std::move(log));
        return;
    }
    try {
        log();
    } catch (const std::exception& error) {
        Log::Warning(std::string("FirebaseInit: analytics event failed. ") + error.what());
    }
}

void FirebaseInit::PostEventCustom(const std::string& content) {
    RunAnalytics([content] { Analytics::Get().Send(content); });
}

void FirebaseInit::LogEventParams(const std::string& EventName, const std::string& parameterName,
                                  const std::string& parameterValue) {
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
    if (error != std::errc() || stop != end) return std::nullopt;
    return number;
}

int FirebaseInit::ReadRemoteInt(const std::string& key) {
    const std::optional<int64_t> number = ReadWhole(key);
    return number ? static_cast<int>(std::clamp<int64_t>(*number, 0, std::numeric_limits<int>::max())) : -1;
}

std::optional<int> FirebaseInit::ReadRemoteSignedInt(const std::string& key) {
    const std::optional<int64_t> number = ReadWhole(key);
    if (!number) return std::nullopt;
    return static_cast<int>(
        std::clamp<int64_t>(*number, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

}  // namespace game
