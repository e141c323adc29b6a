#include "game/save/game_clock.h"

#include <ctime>

namespace game {

using namespace std::chrono;

// Not the engine's clock, which is only set from frame to frame: none come while the game is in the background.
static const steady_clock::time_point programBegan = steady_clock::now();

LocalTime GameClock::ToLocal(UtcTime time) {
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
    return duration<double>(steady_clock::now() - programBegan + Offset).count();
}

}  // namespace game
