// A time that players can't set: large web sites tell it with every answer. One answer serves for five minutes.
#pragma once

#include <functional>

#include "engine/core/routine.h"
#include "game/names.h"
#include "game/save/game_clock.h"

namespace game {

class InternetTime {
public:
    using OnUtc = std::function<void(UtcTime)>;
    using OnFail = std::function<void()>;

    // One of the two comes, once, perhaps before this returns. Either may be empty.
    static void Fetch(OnUtc onUtc, OnFail onFail);
    static bool TryParseDate(const std::string& header, UtcTime& utc);

    // Keeps asking while scenes come and go.
    class Runner : public Component {
        DESIGNED(Runner)
    public:
        void OnAppPause(bool paused) override;
    };

private:
    static constexpr float TimeoutSeconds = 6;
    static constexpr double CacheSeconds = 300, FailCooldownSeconds = 15;
    static Routine Request();
};

}  // namespace game
