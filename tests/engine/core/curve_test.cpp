/*
 * Checks curves drawn through keys of time and value: first single points against worked results,
 * then a fine grid for staying within the keys' values.
 */
#include "engine/core/curve.h"

#include <gtest/gtest.h>

using engine::Curve;

TEST(Curve, Evaluate) {
    struct Case {
        const char* rule;
        Curve curve;
        float at, expected;
    };
    // With both slopes 0 the curve is 3t² - 2t³, which at 0.25 is 0.1875 - 0.03125 = 0.15625. Near
    // the summit, straight lines would give 0.99, outside the tolerance.
    const Case cases[] = {
        {"a straight line unless drawn otherwise", Curve(), 0.3f, 0.3f},
        {"held before its start", Curve(), -2, 0},
        {"held after its end", Curve(), 3, 1},
        {"a constant", Curve::Constant(0.7f), 5, 0.7f},
        {"smooth between two keys is straight", Curve{{1, 10}, {3, 30}}, 2, 20},
        {"flat at a summit", Curve{{0, 0}, {1, 1}, {2, 0}}, 0.99f, 1},
        {"given slopes", Curve({{0, 0, 0, 0}, {1, 1, 0, 0}}), 0.25f, 0.15625f},
        {"a jump takes the later value", Curve{{0, 0}, {1, 0}, {1, 5}, {2, 5}}, 1, 5},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        EXPECT_NEAR(c.curve.Evaluate(c.at), c.expected, 1e-3f);
    }
}

TEST(Curve, NeverSwingsBeyondItsKeys) {
    const Curve curve{{0, 0}, {0.1f, 0}, {0.2f, 1}, {0.9f, 1}, {1, 0.2f}, {1.5f, 0}};
    // The steep rise between two level stretches is where a smooth curve would most easily
    // overshoot.
    for (float t = 0; t < 1.5f; t += 0.001f) {
        ASSERT_GE(curve.Evaluate(t), -1e-6f) << t;
        ASSERT_LE(curve.Evaluate(t), 1 + 1e-6f) << t;
    }
}
