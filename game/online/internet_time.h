// A time that players can't set: large web sites tell it with every answer. One answer serves for five minutes.
#pragma once

#include <functional>
#include <vector>

#include "engine/core/per_program.h"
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

    struct State {
        std::vector<OnUtc> PendingOk;
        std::vector<OnFail> PendingFail;
        bool _fetching = false;
        bool _haveTime = false;
        UtcTime _utc;
        double _utcAt = 0;      // real seconds
        double _failUntil = -1;  // likewise; nobody is asked before
        Ref<Runner> _runner;
    };
    static Routine Request();
    inline static PerProgram<State> state;
};

}  // namespace game
