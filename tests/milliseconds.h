// The time on one of the system's clocks. CLOCK_THREAD_CPUTIME_ID counts what this thread has worked, whatever else
// the machine has to do.
#pragma once

#include <ctime>

namespace tests {

inline double Milliseconds(clockid_t clock = CLOCK_THREAD_CPUTIME_ID) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

}  // namespace tests
