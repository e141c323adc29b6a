// What a report of a crash says about the time before it: where the player was, and a trail of what happened last. All
// of it waits until the reports may be written.
#pragma once

#include <deque>
#include <map>
#include <string>

#include "engine/core/per_program.h"
#include "game/names.h"

namespace game {

class CrashContext : public Component {
    DESIGNED(CrashContext)
public:
    static void Boot();
    static void Log(const std::string& message);
    static void SetKey(const std::string& key, const std::string& value);
    static void OnFirebaseReady();

    void OnAppPause(bool isPaused) override;

private:
    static constexpr size_t MaxPendingLogs = 40;

    static void OnSceneLoaded(Scene* scene);

    inline static PerProgram<std::deque<std::string>> PendingLogs;
    inline static PerProgram<std::map<std::string, std::string>> PendingKeys;
    inline static PerProgram<bool> _ready;
};

}  // namespace game
