/*
 * Checks single values of the easing curves, how out-of-range times and unknown types are treated,
 * and blending between two values. The values sit where a mistake would show: at joins, at ends
 * and where a curve overshoots.
 */
#include "game/maths/easing.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

TEST(Easing, KnownValues) {
    struct Case {
        EasingType type;
        float t, expected;
    };
    // An OutIn curve runs the Out half first: at 0.25 the sine gives sin(45 degrees) / 2 = 0.3536.
    // The BounceOut time is where two of its arcs meet, both at 1. Times of 7 and -7 are held to 1
    // and 0, and an unknown type returns the time itself.
    const Case cases[] = {
        {EasingType::SineInOut, 0.5f, 0.5f},
        {EasingType::SineInOut, 0.25f, 0.14644661f},
        {EasingType::SineOutIn, 0.25f, 0.35355339f},
        {EasingType::ExponentialOutIn, 0.5f, 0.5f},
        {EasingType::BounceInOut, 0.5f, 0.5f},
        {EasingType::BounceOut, 2.5f / 2.75f, 1},
        {EasingType::BackIn, 0.42f, -0.1000f},
        {EasingType::ElasticIn, 0, -0.00048828f},  // not 0, unlike in the engine's tweens
        {EasingType::ElasticInOut, 0, 0.0000848f},
        {EasingType::QuadraticInOut, 0.75f, 0.875f},
        {EasingType::BackInOut, 0.25f, -0.09968f},
        {EasingType::CubicOut, 7, 1},
        {EasingType::CubicIn, -7, 0},
        {static_cast<EasingType>(41), 0.3f, 0.3f},
    };
    for (const Case& c : cases)
        EXPECT_NEAR(Easing::Ease(c.t, c.type), c.expected, 1e-5f) << static_cast<int>(c.type) << " at " << c.t;
    // BackOut overshoots its goal. Numbers may pass 10, but a colour channel stops at 1.
    EXPECT_GT(Easing::Ease(0.0f, 10.0f, 0.6f, EasingType::BackOut), 10);
    EXPECT_EQ(Easing::Ease(engine::Colour{0, 0, 0, 0}, {1, 1, 1, 1}, 0.6f, EasingType::BackOut).r, 1);
    // The peak is at 0.5 and the way back mirrors the way there, so 0.75 gives 5 again. Times
    // outside 0 to 1 give the start value.
    const std::pair<float, float> thereAndBack[] = {{0.25f, 5}, {0.5f, 10}, {0.75f, 5}, {1, 0}, {1.5f, 0}, {-1, 0}};
    for (const auto& [t, expected] : thereAndBack)
        EXPECT_FLOAT_EQ(Easing::EaseThereAndBack(0.0f, 10.0f, t, EasingType::Linear), expected) << t;
}

}  // namespace
