// The one source of "now" for everything that counts days: challenges, gifts, work, notifications. One offset could
// move them all.
#pragma once

#include <chrono>

#include "engine/core/per_program.h"

namespace game {

using LocalTime = std::chrono::local_time<std::chrono::milliseconds>;  // LocalTime() stands for none
using UtcTime = std::chrono::sys_time<std::chrono::milliseconds>;

class GameClock {
public:
    inline static engine::PerProgram<std::chrono::milliseconds> Offset;  // zero in every game that is played

    static LocalTime Now();
    static UtcTime UtcNow();
    static std::chrono::local_days Today();
    // Puts a trusted time from elsewhere on this clock.
    static LocalTime Shift(LocalTime time) { return time + Offset; }
    static UtcTime Shift(UtcTime time) { return time + Offset; }
    static float Realtime() { return static_cast<float>(RealtimeAsDouble()); }  // since the program began; never pauses
    static double RealtimeAsDouble();

    static LocalTime ToLocal(UtcTime time);
};

}  // namespace game
