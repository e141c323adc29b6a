/*
 * Converts moments, counted in ticks of a ten-millionth of a second, to and from a 64-bit form and
 * chrono times. The 64-bit form has the ticks in its lower 62 bits and the kind in the upper two.
 * Local times are stored as universal ones and get the zone's offset back on reading, so they
 * follow the zone of the device that reads them.
 */
#include "game/maths/date_time.h"

#include <ctime>

namespace game {

static constexpr int64_t TicksASecond = 10000000;
static constexpr int64_t TicksOf1970 = 621355968000000000;
static constexpr uint64_t TicksMask = (uint64_t{1} << 62) - 1;

// What the device's zone adds to universal time.
static int64_t OffsetAt(int64_t universalTicks) {
    const std::time_t seconds = (universalTicks - TicksOf1970) / TicksASecond;
    std::tm local{};
    localtime_r(&seconds, &local);
    return static_cast<int64_t>(local.tm_gmtoff) * TicksASecond;
}

int64_t DateTime::ToBinary() const {
    int64_t stored = ticks;
    // OffsetAt wants universal ticks but these are local. The inner call gives a first guess, and
    // the outer one asks again at the corrected moment, which matters near a clock change.
    if (kind == Kind::Local)
        stored -= OffsetAt(ticks - OffsetAt(ticks));  // the offset of the moment meant, nearly always
    return static_cast<int64_t>((static_cast<uint64_t>(stored) & TicksMask) | static_cast<uint64_t>(kind) << 62);
}

DateTime DateTime::FromBinary(int64_t binary) {
    // Unsigned, so that the shift for the kind brings in no sign bits.
    const uint64_t bits = static_cast<uint64_t>(binary);
    DateTime time{static_cast<int64_t>(bits & TicksMask), static_cast<Kind>(bits >> 62 & 3)};
    if (time.kind != Kind::Unspecified && time.kind != Kind::Universal) {  // both upper values mean local
        time.kind = Kind::Local;
        // Taking off an offset can make very early times negative, and the mask wraps them to the
        // top of the range: -1 is stored as 2^62 - 1 and becomes -1 again here.
        if (time.ticks > static_cast<int64_t>(TicksMask / 2)) time.ticks -= static_cast<int64_t>(TicksMask) + 1;
        time.ticks += OffsetAt(time.ticks);
    }
    return time;
}

using Ticks = std::chrono::duration<int64_t, std::ratio<1, TicksASecond>>;

int64_t ToTicks(std::chrono::sys_time<std::chrono::milliseconds> time) {
    // Exact, since a millisecond is 10000 ticks.
    return TicksOf1970 + Ticks(time.time_since_epoch()).count();
}

std::optional<std::chrono::sys_time<std::chrono::milliseconds>> FromTicks(int64_t ticks) {
    using namespace std::chrono;
    // Accepts ticks from 0 up to, but not including, the start of the year 10000.
    if (ticks < 0 || ticks >= ToTicks(sys_days(year(10000) / 1 / 1))) return std::nullopt;
    // Rounds to the earlier millisecond before 1970 too: one tick before it gives -1, where a
    // plain cast would give 0.
    return sys_time<milliseconds>(floor<milliseconds>(Ticks(ticks - TicksOf1970)));
}

DateTime DateTime::Now() {
    // The clock may count in finer steps than a tick, so the cast cuts off the rest.
    const auto since1970 = std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch());
    const int64_t universal = TicksOf1970 + since1970.count();
    return {universal + OffsetAt(universal), Kind::Local};
}

}  // namespace game
