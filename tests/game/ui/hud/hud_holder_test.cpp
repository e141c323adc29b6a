/*
 * Hides the bars in both ways at once, then goes twice through the screen shapes and expects the
 * bars to stay below the lower edge of the screen, at height 0, in each.
 */
#include "game/ui/hud/hud_holder.h"

#include <gtest/gtest.h>

#include "tests/game/app/pictures.h"

TEST(HUDHolder, StaysAwayWhenThePhoneIsTurned) {
    tests::Played game("BuildingScene");
    tests::ScreenShapes[0].Show();
    game.Run(0.2f);
    game::HUDHolder& bars = *game::HUDHolder::Instance();
    bars.QuickHide();
    bars.Hide();  // a victory does both
    for (int turn = 0; turn < 2; ++turn)
        for (const tests::ScreenShape& shape : tests::ScreenShapes) {
            shape.Show();
            game.Run(0.1f);
            EXPECT_LE(bars.Owner().Position().y + shape.safe.height / 2, 0)
                << shape.mark << turn << ": their upper edge";
        }
}
