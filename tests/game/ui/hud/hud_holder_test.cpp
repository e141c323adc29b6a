#include "game/ui/hud/hud_holder.h"

#include <gtest/gtest.h>

#include "engine/window/screen.h"
#include "tests/game/app/played.h"

TEST(HUDHolder, StaysAwayWhenThePhoneIsTurned) {
    tests::Played game("BuildingScene");
    engine::Screen::SetSize({1920, 1080});
    game.Run(0.2f);
    game::HUDHolder& bars = *game::HUDHolder::Instance();
    const float shown = bars.Owner().Position().y;
    bars.QuickHide();
    for (const engine::Vec2Int& size : {engine::Vec2Int(1080, 1920), engine::Vec2Int(1920, 1080)}) {
        engine::Screen::SetSize(size);
        game.Run(0.2f);
        EXPECT_LE(bars.Owner().Position().y, shown - 1000) << size.x;
    }
}
