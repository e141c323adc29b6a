#include "game/ui/story/speed_run_timer.h"

#include <gtest/gtest.h>

TEST(SpeedRunTimer, WritesMinutesSecondsAndThousandths) {
    const std::pair<float, const char*> cases[] = {
        {0, "00:00:000"}, {125.4567f, "02:05:457"}, {59.9996f, "00:59:999"}, {3600, "60:00:000"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(game::SpeedRunTimer::Format(seconds), text);
}
