/*
 * Walks each easing type from 0 to 1 in 10000 steps: exactly 0 at the start, about 1 at the end,
 * and no single step reaching 0.02.
 */
#include "engine/core/easing.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Easing, EveryTypeLeadsFromStartToEndWithoutAJump) {
    for (const auto& [name, type] : EnumNames<EasingType>()) {
        SCOPED_TRACE(name);
        EXPECT_EQ(Ease(type, 0), 0);
        EXPECT_FLOAT_EQ(Ease(type, 1), 1);
        float last = 0;
        for (int i = 1; i <= 10000; ++i) {
            const float now = Ease(type, static_cast<float>(i) / 10000);
            ASSERT_LT(std::fabs(now - last), 0.02f) << i;
            last = now;
        }
    }
}
