// Days that were saved, by this version and by older ones, and the time that can be trusted.
#include <ctime>
#include <optional>

#include "engine/core/log.h"
#include "game/save/data_manager.h"

namespace game {

using namespace std::chrono;

std::string DataManager::DateText(local_days day) {
    const year_month_day date(day);
    char text[32];
    std::snprintf(text, sizeof text, "%04d-%02u-%02u", int(date.year()), unsigned(date.month()), unsigned(date.day()));
    return text;
}

// The whole text must match the format. Leftover characters or an impossible date give nullopt,
// which lets ParseSavedDate try one format after another.
static std::optional<LocalTime> Parse(const std::string& text, std::string_view format) {
    std::tm parts{};
    const char* const end = ::strptime(text.c_str(), format.data(), &parts);
    // Of 2024-05-01T10:00:00 the plain date format reads ten characters and stops at the T, so the
    // text is left for a longer format.
    if (!end || *end != 0) return std::nullopt;
    // tm counts years from 1900 and months from 0. A day such as 31 February may get past
    // strptime, and ok() refuses it.
    const year_month_day date(year(parts.tm_year + 1900), month(static_cast<unsigned>(parts.tm_mon + 1)),
                              day(static_cast<unsigned>(parts.tm_mday)));
    if (!date.ok()) return std::nullopt;
    const auto sinceMidnight = hours(parts.tm_hour) + minutes(parts.tm_min) + seconds(parts.tm_sec);
    // A text with its own zone is converted: 10:00 at +07:00 is 03:00 UTC, then local time. The
    // others count as local already.
    if (format.ends_with("%z")) return GameClock::ToLocal(sys_days(date) + sinceMidnight - seconds(parts.tm_gmtoff));
    return local_days(date) + sinceMidnight;
}

// The first format that fits wins: 05/04/2024 is 4 May, while 25/04/2024 fails as a month and
// becomes 25 April.
LocalTime DataManager::ParseSavedDate(const std::string& text, LocalTime fallback) {
    if (text.empty()) return fallback;
    std::string plain = text;
    // strptime has no field for a fraction. From 10:00:00.123+07:00 the .123 goes and the zone
    // stays; if only digits follow, npos makes erase take the rest.
    if (plain.size() > 19 && plain[19] == '.')  // parts of a second
        plain.erase(19, plain.find_first_not_of("0123456789", 20) - 19);
    if (plain.ends_with(" SA")) plain.replace(plain.size() - 2, 2, "AM");  // Vietnamese
    if (plain.ends_with(" CH")) plain.replace(plain.size() - 2, 2, "PM");
    // As this version writes them, and as older ones did in the language of the device: month first, then day first.
    for (const char* const format :
         {"%Y-%m-%d", "%Y-%m-%dT%H:%M:%S", "%Y-%m-%dT%H:%M:%S%z", "%Y-%m-%d %H:%M:%S", "%m/%d/%Y", "%m/%d/%Y %H:%M:%S",
          "%m/%d/%Y %I:%M:%S %p", "%d/%m/%Y", "%d/%m/%Y %H:%M:%S", "%d/%m/%Y %I:%M:%S %p"})
        if (const std::optional<LocalTime> time = Parse(plain, format)) return *time;
    Log::Warning("DataManager: cannot parse saved date '" + text + "', using fallback.");
    return fallback;
}

int DataManager::DaysSinceInstall() const {
    const std::string date = GamePrefs::GetString(SavedKeys::installDate);
    const std::optional<LocalTime> installed = date.size() == 10 ? Parse(date, "%Y-%m-%d") : std::nullopt;
    if (!installed) return -1;
    // An install day after today, as when the clock was set back, counts as 0, so that -1 keeps
    // meaning an unknown date.
    return std::max(0, static_cast<int>((GameClock::Today() - floor<days>(*installed)).count()));
}

void DataManager::LoadTimeDailyGift() {
    dateLastTimeGift = ParseSavedDate(GamePrefs::GetString(SavedKeys::timeGift), LocalTime());
}

Routine DataManager::GetInternetTime(std::function<void()> done, std::function<void()> failed) {
    struct Result {
        std::optional<UtcTime> time;
        bool hasFailed = false;
    };
    const auto result = std::make_shared<Result>();  // the answer may come when nobody waits any more
    if (fetchInternetTime)
        fetchInternetTime([result](UtcTime time) { result->time = time; }, [result] { result->hasFailed = true; });
    else
        result->hasFailed = true;
    while (!result->time && !result->hasFailed) co_await NextFrame();
    if (result->time) {
        // Both fields are set before done runs, so it can read them. After a failure they keep
        // what they held.
        DateTimeNow = GameClock::Shift(GameClock::ToLocal(*result->time));
        DateTimeNowIsDeviceClock = false;
        if (done) done();
    } else {
        Log::Warning("DataManager: cannot get internet time.");
        if (failed) failed();
    }
}

}  // namespace game
