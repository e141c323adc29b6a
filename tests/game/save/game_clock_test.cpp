/*
 * Checks that a UTC time turns into the local time of its season: with TZ one hour ahead, 22:30 is
 * 23:30 in January but 00:30 in July.
 */
#include "game/save/game_clock.h"

#include <gtest/gtest.h>

#include <cstdlib>

using namespace std::chrono;
using game::GameClock;

TEST(GameClock, LocalTimeFollowsTheClocksChange) {
    ::setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    ::tzset();
    const auto local = [](sys_days day) {
        return GameClock::ToLocal(day + 22h + 30min) - local_days(day.time_since_epoch());
    };
    EXPECT_EQ(local(2024y / 1 / 5), 23h + 30min);
    EXPECT_EQ(local(2024y / 7 / 5), 24h + 30min) << "already the next day";
    EXPECT_LT(GameClock::Now() - GameClock::ToLocal(GameClock::UtcNow()), 1s);
    ::unsetenv("TZ");
    ::tzset();
}
