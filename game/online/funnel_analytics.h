// How far players come: the events of a level's start and end, of adverts and gifts. Each says how old the player's
// game is.
#pragma once

#include <string>

#include "engine/core/per_program.h"
#include "engine/services/analytics.h"
#include "game/save/meta_records.h"

namespace game {

class FunnelAnalytics {
public:
    static constexpr const char* ResultWin = "win";
    static constexpr const char* ResultFail = "fail";
    static constexpr const char* ResultQuit = "quit";

    static void GameLaunch();
    static void LevelStart();
    static void Revive();
    static void LevelEnd(const std::string& result);
    static void DailyRewardClaimed(int day, const std::string& claim, TypeReward rewardType);
    static void DailyGiftAutoShown(int day);
    static void AdShown(const std::string& adType, const std::string& placement);

private:
    static void LogEvent(const std::string& name, std::vector<engine::Analytics::Parameter> parameters);

    inline static engine::PerProgram<int> _currentLevel{-1};  // that is being played; -1: none
    inline static engine::PerProgram<double> _levelStartTime;
    inline static engine::PerProgram<int> _revives;
    inline static engine::PerProgram<bool> _launchLogged;
};

}  // namespace game
