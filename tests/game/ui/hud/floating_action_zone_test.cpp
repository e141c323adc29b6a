/*
 * Calls the zone's press and release directly, with pointer numbers of its own, and follows the
 * fist and the attack press through them. The finger that came first owns the fist until it is
 * lifted, the zone is disabled or the game goes over to keys. In each of these cases the strike
 * must end too.
 */
#include "game/ui/hud/floating_action_zone.h"

#include <gtest/gtest.h>

#include "game/character/character_input.h"
#include "game/character/control_hero.h"
#include "game/foundation/device_platform.h"
#include "tests/game/app/in_tower.h"

using namespace game;

TEST(FloatingActionZone, BringsTheFistToTheThumb) {
    tests::InTower game;
    DevicePlatform::SetIsDesktopMode(false);
    game.Run(0.2f);
    FloatingActionZone& zone = *Scenes::Find<FloatingActionZone>();
    const RectTransform& fist = *zone.Owner().Parent()->FindChild("Button attack")->GetComponent<RectTransform>();
    const Vec2 home = fist.AnchoredPosition();
    // A reference, so each check below reads the value of that moment.
    const int& strike = ControlHero::Instance()->attackPress;  // 1 when the fist goes down, -1 when it comes up

    const Vec2 thumb = Vec2(fist.Owner().Position()) - Vec2(90, 0);
    zone.OnPress({.pointer = 0, .position = thumb});
    EXPECT_EQ(strike, 1);
    EXPECT_NEAR(fist.Owner().Position().x, thumb.x, 1);
    EXPECT_EQ(FloatingActionZone::GetHome(fist), home);
    zone.OnPress({.pointer = 1, .position = thumb - Vec2(50, 0)});
    EXPECT_NEAR(fist.Owner().Position().x, thumb.x, 1) << "a second finger moves nothing";
    zone.OnRelease({.pointer = 1, .position = thumb});
    EXPECT_EQ(strike, 1);
    zone.OnRelease({.pointer = 0, .position = thumb});
    EXPECT_EQ(strike, -1);
    EXPECT_EQ(fist.AnchoredPosition(), home);

    // Disabled in the middle of a press, the zone has to end the strike itself, as no OnRelease
    // follows.
    zone.OnPress({.pointer = 0, .position = thumb});
    zone.SetEnabled(false);
    EXPECT_EQ(strike, -1) << "nobody would hear of the finger's end";

    zone.SetEnabled(true);
    zone.OnPress({.pointer = 0, .position = thumb});
    // A frame carries the press from the controls to the hero's input.
    game.Frame();
    const CharacterInput& hero = *game.Hero().Movement()->Input();
    EXPECT_TRUE(hero.primary);
    DevicePlatform::SetIsDesktopMode(true);  // another finger has found the settings
    game.Run(0.1f);
    EXPECT_FALSE(hero.primary) << "he would hit for ever";
    zone.OnPress({.pointer = 0, .position = thumb});
    EXPECT_EQ(fist.AnchoredPosition(), home) << "not where keys are used";
}
