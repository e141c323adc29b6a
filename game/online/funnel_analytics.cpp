/*
 * Turns moments of play into named events and passes each of them through LogEvent to
 * FirebaseInit::RunAnalytics. A level is an interval: LevelStart notes its number and the clock
 * and clears the count of revives, Revive adds to that count, and LevelEnd reports what was
 * gathered and closes the interval. While none is open, Revive and LevelEnd do nothing.
 */
#include "game/online/funnel_analytics.h"

#include "engine/core/time.h"
#include "game/coop/p2p_mode.h"
#include "game/foundation/extensions/text_of.h"
#include "game/online/firebase_init.h"
#include "game/save/data_manager.h"
#include "game/tower/floors/level_balance_config.h"

namespace game {

static int64_t Level() {
    return DataManager::Find() ? DataManager::Instance()->CurrentLevel() : -1;
}
static int64_t Chapter() {
    return DataManager::Find() ? DataManager::Instance()->CurrentChap() : -1;
}

// An event without a DataManager is dropped, not kept for later, because the age of the install
// that goes with every event comes from there.
void FunnelAnalytics::LogEvent(const std::string& name, std::vector<Analytics::Parameter> parameters) {
    if (!DataManager::Find()) return;
    parameters.emplace_back("days_since_install", int64_t{DataManager::Instance()->DaysSinceInstall()});
    // Name and parameters are captured by value: the call may wait until the service is ready, and
    // must then still tell how things stood when the event happened.
    FirebaseInit::RunAnalytics([name, parameters] { Analytics::Get().Send(name, parameters); });
}

void FunnelAnalytics::GameLaunch() {
    if (!std::exchange(*_launchLogged, true)) LogEvent("game_launch", {{"level", Level()}, {"chapter", Chapter()}});
}

void FunnelAnalytics::LevelStart() {
    if (P2PMode::Active || !DataManager::Find()) return;
    _currentLevel = DataManager::Instance()->CurrentLevel();
    _levelStartTime = Time::RealNow();
    _revives = 0;
    LogEvent("level_start",
             {{"level", Level()}, {"chapter", Chapter()}, {"hero", int64_t{DataManager::Instance()->CurrentHero()}}});
}

void FunnelAnalytics::Revive() {
    if (_currentLevel >= 0) ++_revives;
}

void FunnelAnalytics::LevelEnd(const std::string& result) {
    if (P2PMode::Active || _currentLevel < 0) return;
    // Closes the level before anything is sent, so a second end sends nothing: after a win on
    // level 7, a "quit" finds -1 and returns above. The number sent is the one noted at the start,
    // whatever CurrentLevel says by now.
    const int64_t level = std::exchange(*_currentLevel, -1);
    LogEvent("level_end", {{"level", level},
                           {"chapter", Chapter()},
                           {"result", result},
                           {"duration_sec", int64_t{RoundToInt(static_cast<float>(Time::RealNow() - _levelStartTime))}},
                           {"revives", int64_t{_revives}},
                           {"balance_ver", int64_t{LevelBalanceConfig::Version()}}});
}

void FunnelAnalytics::DailyRewardClaimed(int day, const std::string& claim, TypeReward rewardType) {
    LogEvent("daily_reward_claimed", {{"day", int64_t{day}}, {"claim", claim}, {"reward_type", TextOf(rewardType)}});
}

void FunnelAnalytics::DailyGiftAutoShown(int day) {
    LogEvent("daily_gift_auto_show", {{"day", int64_t{day}}});
}

void FunnelAnalytics::AdShown(const std::string& adType, const std::string& placement) {
    LogEvent("ad_shown",
             {{"ad_type", adType}, {"placement", placement.empty() ? "unknown" : placement}, {"level", Level()}});
}

}  // namespace game
