/*
 * Asks a list of web addresses in turn for their headers and takes the time from the first date it
 * can read. Fetch answers from the cache while that is fresh, refuses at once for a while after a
 * failure, and otherwise queues the callbacks. One Request at a time runs, on the Runner
 * component, and serves everybody who queued before it ended. All of this goes through one shared
 * state.
 */
#include "game/online/internet_time.h"

#include <ctime>
#include <memory>
#include <optional>
#include <sstream>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/assets/text_asset.h"
#include "engine/core/log.h"
#include "engine/core/per_program.h"
#include "engine/services/web.h"
#include "game/online/crash_context.h"

namespace game {

using namespace std::chrono;

struct InternetTimeState {
    std::vector<InternetTime::OnUtc> PendingOk;
    std::vector<InternetTime::OnFail> PendingFail;
    bool _fetching = false;
    bool _haveTime = false;
    UtcTime _utc;
    double _utcAt = 0;       // by GameClock::RealtimeAsDouble
    double _failUntil = -1;  // likewise; nobody is asked before
    Ref<InternetTime::Runner> _runner;
};
static PerProgram<InternetTimeState> state;

// One a line, asked in their order.
static std::vector<std::string> Urls() {
    std::vector<std::string> urls;
    if (const TextAsset* const file = Assets::Find<TextAsset>("InternetTimeUrls")) {
        std::istringstream lines(file->Text());
        for (std::string line; std::getline(lines, line);)
            if (!line.empty()) urls.push_back(line);
    }
    return urls;
}

// A callback that throws is logged here, so that those after it in the queue still get their
// answer.
template <class Call, class... Arguments>
static void Invoke(const Call& call, const Arguments&... arguments) {
    try {
        if (call) call(arguments...);
    } catch (const std::exception& error) {
        Log::Error(std::string("InternetTime: ") + error.what());
    }
}

void InternetTime::Fetch(OnUtc onUtc, OnFail onFail) {
    const double now = GameClock::RealtimeAsDouble();
    // The stored time is moved on by what the clock has run since. With an answer taken at 1000 s,
    // a call at 1120 s gets it plus 120 s; at 1300 s the age is no longer below 300, and a new
    // request starts.
    if (state._haveTime && now - state._utcAt < CacheSeconds) {
        if (onUtc) onUtc(state._utc + duration_cast<milliseconds>(duration<double>(now - state._utcAt)));
        return;
    }
    // A failure at 200 s turns away whoever asks before 215 s, without touching the network.
    if (!state._fetching && now < state._failUntil) {
        if (onFail) onFail();
        return;
    }
    if (onUtc) state.PendingOk.push_back(std::move(onUtc));
    if (onFail) state.PendingFail.push_back(std::move(onFail));
    // Tested only after the callbacks are queued: whoever comes during a request shares its answer
    // instead of starting another.
    if (state._fetching) return;
    if (!state._runner) {
        SceneObject& object = SceneObject::Create("Internet Time");
        object.SurviveSceneSwitch();
        state._runner = object.AddComponent<Runner>();
    }
    state._runner->StartRoutine(Request());
}

void InternetTime::Runner::OnAppPause(bool paused) {
    // A request under way is not touched; if it succeeds, it sets this flag again.
    if (paused) state._haveTime = false;  // the device may sleep, and its clock with it
}

Routine InternetTime::Request() {
    state._fetching = true;
    bool isOk = false;
    UtcTime utc;
    // With no list, or an empty one, the loop is skipped and the request counts as failed.
    for (const std::string& url : Urls()) {
        CrashContext::SetKey("net_inflight", url);
        CrashContext::Log("net HEAD " + url);
        // Routine and callback share the ownership of this slot, so the callback has somewhere to
        // write even if the routine is gone by then.
        const auto answer = std::make_shared<std::optional<WebAnswer>>();
        Web::Get().Send({.address = url, .onlyHeaders = true, .timeout = TimeoutSeconds},
                        [answer](const WebAnswer& come) { *answer = come; });
        while (!*answer) co_await NextFrame();
        const std::string result = (*answer)->failure.empty() ? "Success" : (*answer)->failure;
        CrashContext::SetKey("net_inflight", "-");
        CrashContext::Log("net done " + result + " " + std::to_string((*answer)->status));
        isOk = TryParseDate((*answer)->headers["date"], utc);  // an error page tells the time as well
        if (isOk) break;
        Log::Warning("InternetTime: " + url + " -> " + result);
    }
    // The state is settled before any callback runs: one that calls Fetch again is then served by
    // the cache or refused by the cooldown, and does not wait for a request that has just ended.
    state._fetching = false;
    state._haveTime = isOk;
    if (isOk) {
        state._utc = utc;
        state._utcAt = GameClock::RealtimeAsDouble();
    } else {
        state._failUntil = GameClock::RealtimeAsDouble() + FailCooldownSeconds;
    }
    // Both queues are emptied, also the one that is not called, or its callbacks would be left for
    // the next request and answer twice.
    const std::vector<OnUtc> ok = std::exchange(state.PendingOk, {});
    const std::vector<OnFail> failed = std::exchange(state.PendingFail, {});
    if (isOk)
        for (const OnUtc& call : ok) Invoke(call, utc);
    else
        for (const OnFail& call : failed) Invoke(call);
}

// As servers write it: "Tue, 15 Nov 1994 08:12:31 GMT". Older ones have two other forms.
bool InternetTime::TryParseDate(const std::string& header, UtcTime& utc) {
    for (const char* const format : {"%a, %d %b %Y %H:%M:%S", "%A, %d-%b-%y %H:%M:%S", "%a %b %d %H:%M:%S %Y"}) {
        std::tm parts{};
        const char* const end = ::strptime(header.c_str(), format, &parts);
        // Only the end of the text or " GMT" may follow. Another zone, such as " +0200", would
        // give a wrong UTC time and is refused.
        if (!end || (*end != 0 && std::string(end) != " GMT")) continue;
        // In std::tm years count from 1900 and months from 0: 94 and 10 mean November 1994.
        const year_month_day date(year(parts.tm_year + 1900), month(static_cast<unsigned>(parts.tm_mon + 1)),
                                  day(static_cast<unsigned>(parts.tm_mday)));
        // Refuses days that the month does not have, such as 31 February, which strptime lets
        // through.
        if (!date.ok()) continue;
        utc = sys_days(date) + hours(parts.tm_hour) + minutes(parts.tm_min) + seconds(parts.tm_sec);
        return true;
    }
    return false;
}

}  // namespace game
