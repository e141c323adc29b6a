// The way to analytics and to the values that are set from outside. What is sent before the service is ready waits.
#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/per_program.h"
#include "game/foundation/known.h"
#include "game/names.h"

namespace game {

// Names of events and of their parameters.
struct KeyEvent {
    static constexpr const char* level_pass = "level_pass";
    static constexpr const char* level_ui = "level_ui";
    static constexpr const char* level_fail = "level_fail";
};
struct KeyParam {
    static constexpr const char* level_pass_ingame = "level_pass_ingame";
    static constexpr const char* level_pass_ui = "level_pass_ui";
    static constexpr const char* level_fail_ingame = "level_fail_ingame";
};

class FirebaseInit : public Component, public Known<FirebaseInit> {
    DESIGNED(FirebaseInit)
public:
    // ---- events; these may come at any time, also without an instance
    static void PostEventCustom(const std::string& content);
    static void LogEventParams(const std::string& EventName, const std::string& parameterName,
                               const std::string& parameterValue);
    static void LogEventParams(const std::string& EventName, const std::string& parameterName, double parameterValue);
    static void RunAnalytics(std::function<void()> log);

    // ---- values from outside
    static int ReadRemoteInt(const std::string& key);  // -1: not set; below 0 counts as 0
    static std::optional<int> ReadRemoteSignedInt(const std::string& key);
    static void ApplyLevelBalance();  // hands them to those that they are for

    void OnCreate() override;

private:
    static constexpr size_t MaxPendingAnalytics = 100;
    inline static PerProgram<std::deque<std::function<void()>>> PendingAnalytics;
    inline static PerProgram<bool> _analyticsReady;

    static void ApplyFetched();
};

}  // namespace game
