/*
 * Holds the thresholds for adverts and lets values from outside replace the defaults one key at a
 * time. ApplyRemote reads, bounds and stores them, then tells the listeners of Applied.
 */
#include "game/online/ads_config.h"

#include <algorithm>

#include "engine/core/log.h"
#include "game/foundation/extensions/text_of.h"

namespace game {

// Either threshold is enough, and a negative one is left out. With day 1 and session 2, a first
// session on day 1 already passes.
bool AdsConfig::BannerAllowed(int sessionCount, int daysSinceInstall) {
    if (daysSinceInstall < 0) return true;  // nobody knows
    return (_values.bannerFromDay >= 0 && daysSinceInstall >= _values.bannerFromDay) ||
           (_values.bannerFromSession >= 0 && sessionCount >= _values.bannerFromSession);
}

void AdsConfig::ApplyRemote(const std::function<int(const char*)>& readInt,
                            const std::function<std::optional<int>(const char*)>& readSignedInt) {
    // A negative answer leaves the value as it was. Others are pulled into range: a cooldown of 5
    // becomes 10.
    const auto read = [&](const char* key, auto& value, int least, int most) {
        if (const int set = readInt(key); set >= 0)
            value = static_cast<std::remove_reference_t<decltype(value)>>(std::clamp(set, least, most));
    };
    read(AppOpenFromSessionKey, _values.appOpenFromSession, 1, 20);
    read(InterFirstSessionFreeKey, _values.interFirstSessionFree, 0, 1800);
    read(InterCooldownKey, _values.interCooldown, 10, 600);
    read(InterAfterRewardKey, _values.interAfterReward, 5, 300);
    // Here a negative number is a setting of its own: -5 is stored as -1, while an absent key
    // changes nothing.
    const auto readOrNever = [&](const char* key, int& value, int least, int most) {
        if (const std::optional<int> set = readSignedInt(key)) value = *set < 0 ? -1 : std::clamp(*set, least, most);
    };
    readOrNever(BannerFromSessionKey, _values.bannerFromSession, 1, 99);
    readOrNever(BannerFromDayKey, _values.bannerFromDay, 0, 365);
    engine::Log::Debug(
        "AdsConfig: appOpenFromSession=" + TextOf(_values.appOpenFromSession) +
        " interFirstSessionFree=" + TextOf(_values.interFirstSessionFree) +
        "s interCooldown=" + TextOf(_values.interCooldown) + "s interAfterReward=" + TextOf(_values.interAfterReward) +
        "s bannerFromSession=" + TextOf(_values.bannerFromSession) + " bannerFromDay=" + TextOf(_values.bannerFromDay));
    // Set before the event, so that a listener asking RemoteApplied already gets true.
    _remoteApplied = true;
    Applied().Raise();
}

engine::Event<>& AdsConfig::Applied() {
    static engine::PerProgram<engine::Event<>> applied;
    return applied;
}

}  // namespace game
