// From when on, and how often, a player sees adverts. The values that come from outside are kept within bounds.
#pragma once

#include <functional>
#include <optional>

#include "engine/core/event.h"
#include "engine/core/per_program.h"

namespace game {

struct AdsThresholds {
    int appOpenFromSession = 2;
    float interFirstSessionFree = 180, interCooldown = 60, interAfterReward = 30;  // seconds
    int bannerFromSession = 2, bannerFromDay = 1;                                  // -1: never by that
};

class AdsConfig {
public:
    static constexpr const char* AppOpenFromSessionKey = "ad_appopen_from_session";
    static constexpr const char* InterFirstSessionFreeKey = "ad_inter_first_session_free_sec";
    static constexpr const char* InterCooldownKey = "ad_inter_cooldown_sec";
    static constexpr const char* InterAfterRewardKey = "ad_inter_after_reward_sec";
    static constexpr const char* BannerFromSessionKey = "ad_banner_from_session";
    static constexpr const char* BannerFromDayKey = "ad_banner_from_day";

    static int AppOpenFromSession() { return _values.appOpenFromSession; }
    static float InterFirstSessionFreeSec() { return _values.interFirstSessionFree; }
    static float InterCooldownSec() { return _values.interCooldown; }
    static float InterAfterRewardSec() { return _values.interAfterReward; }
    static int BannerFromSession() { return _values.bannerFromSession; }
    static int BannerFromDay() { return _values.bannerFromDay; }
    static bool BannerAllowed(int sessionCount, int daysSinceInstall);

    // The readers answer for a key: -1 or nothing when it was not set from outside.
    static void ApplyRemote(const std::function<int(const char*)>& readInt,
                            const std::function<std::optional<int>(const char*)>& readSignedInt);
    static bool RemoteApplied() { return _remoteApplied; }
    static engine::Event<>& Applied();

private:
    inline static engine::PerProgram<AdsThresholds> _values;
    inline static engine::PerProgram<bool> _remoteApplied;
};

}  // namespace game
