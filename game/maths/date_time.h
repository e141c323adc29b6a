// A moment as byte streams keep it: steps of 100 nanoseconds since the first of January of the year 1, and what clock
// they count on.
#pragma once

#include <chrono>
#include <cstdint>
#include <optional>

namespace game {

struct DateTime {
    enum class Kind { Unspecified, Universal, Local };
    int64_t ticks = 0;
    Kind kind = Kind::Unspecified;

    bool operator==(const DateTime&) const = default;

    // 64 bits. Local times are kept as universal ones: the zone of the device that reads decides what comes back.
    int64_t ToBinary() const;
    static DateTime FromBinary(int64_t binary);

    static DateTime Now();  // local
};

// The same steps, for clocks that count universal time. None before the year 1 and from the year 10000 on: a damaged
// file.
int64_t ToTicks(std::chrono::sys_time<std::chrono::milliseconds> time);
std::optional<std::chrono::sys_time<std::chrono::milliseconds>> FromTicks(int64_t ticks);

}  // namespace game
