/*
 * Reads the system clock and adds the shared offset once, in UtcNow; local time and the current
 * day derive from that.
 */
#include "game/save/game_clock.h"

#include <ctime>

#include "engine/core/time.h"
#include "engine/window/screen.h"

namespace game {

using namespace std::chrono;

LocalTime GameClock::ToLocal(UtcTime time) {
    // Only the zone lookup needs whole seconds; the milliseconds stay in the result, which takes
    // the offset valid at that moment.
    const std::time_t whole = floor<seconds>(time.time_since_epoch()).count();
    std::tm parts{};
    localtime_r(&whole, &parts);
    return LocalTime(time.time_since_epoch() + seconds(parts.tm_gmtoff));
}

UtcTime GameClock::UtcNow() {
    return Shift(floor<milliseconds>(system_clock::now()));
}
LocalTime GameClock::Now() {
    return ToLocal(UtcNow());
}
local_days GameClock::Today() {
    return floor<days>(Now());
}
double GameClock::RealtimeAsDouble() {
    return engine::Time::RealNow() + engine::Screen::PausedSeconds() + duration<double>(Offset).count();
}

}  // namespace game
