/*
 * Shakes a number and measures how far it strays from its resting height of 7, and whether it
 * comes back there.
 */
#include "game/ui/hud/ui_shake.h"

#include <gtest/gtest.h>

#include "tests/headless.h"

using namespace engine;
using game::UIShake;

TEST(UIShake, ComesToRestWhereItIsThen) {
    tests::Headless world;
    auto& shake = tests::Add<UIShake>("Number");
    RectTransform& rect = RectTransform::Of(shake.Owner());
    shake.yDistance = 10;
    world.Frame();
    rect.SetAnchoredPosition({40, 7});  // the screen was turned since it began
    const auto reach = [&](float seconds) {
        float farthest = 0;
        for (float t = 0; t < seconds; t += 0.01f) {
            world.Frame();
            farthest = std::max(farthest, std::fabs(rect.AnchoredPosition().y - 7));
        }
        return farthest;
    };
    shake.ShakeY(0.1f, 1);  // never shorter than 0.3
    EXPECT_GT(reach(0.2f), 3);
    // Asked for 0.1 seconds, it still moves between 0.2 and 0.25, and is at rest by 0.45.
    EXPECT_GT(reach(0.05f), 0.01f);
    reach(0.2f);
    EXPECT_EQ(rect.AnchoredPosition(), Vec2(40, 7));
    // This is 27 to the right of the number; at 20 half the strength is left, and here nothing.
    shake.ShakeRumble(1, 1, 1, Vec3(67, 7, 0));  // too far away
    shake.ShakeY(0, 5);
    EXPECT_EQ(reach(0.3f), 0);
    EXPECT_FLOAT_EQ(UIShake::CalculateDistanceM({13, 0, 0}, Zero), 1);
    EXPECT_FLOAT_EQ(UIShake::CalculateDistanceM({20, 0, 0}, Zero), 0.5f);
}
