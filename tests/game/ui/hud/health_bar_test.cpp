/*
 * Feeds health values to the bar of player 0 and looks at its text, its flash and the two strips
 * that shrink after a loss. The cases build on each other, since whether the bar flashes depends
 * on the value before.
 */
#include "game/ui/hud/health_bar.h"

#include <gtest/gtest.h>

#include "tests/game/app/duel.h"

using namespace engine;

TEST(HealthBar, SaysHowTheHeroIs) {
    tests::Duel room;
    game::HealthBar& bars = *game::HealthBar::Instance();
    const SceneObject& bar = *bars.Owner().FindBelow("Health Bar 0");
    const SceneObject &fill = *bar.FindChild("Fill"), &lost = *bar.FindChild("Lost");
    const auto colour = [&] { return fill.GetComponent<ui::Image>()->GetColour(); };
    const Colour usual = colour(), white{1, 1, 1, 1};
    struct Case {
        const char* rule;
        float health;
        const char* text;
        bool flashes = false;
    };
    // Two fifths of 120 are 48: the fall from 87.9 to 36 flashes, the rise from 24 to 36 does not,
    // although it ends under 48.
    const Case cases[] = {
        {"whole numbers, rounded down", 87.9f, "87"}, {"a loss under two fifths flashes", 36, "36", true},
        {"and the next one again", 24, "24", true},   {"what heals does not", 36, "36"},
        {"nobody is below nothing", -5, "0", true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        bars.UpdateHealthBar(c.health, 120, 0);
        EXPECT_EQ(bar.FindChild("Health Text")->GetComponent<Label>()->Text(), c.text);
        EXPECT_EQ(colour() == white, c.flashes);
        room.Run(0.2f);
        EXPECT_EQ(colour(), usual);
    }

    bars.UpdateHealthBar(120, 120, 0);
    room.Run(2.1f);
    Time::SetScale(0);  // bars move on in a pause
    bars.UpdateHealthBar(60, 120, 0);
    room.Run(0.25f);
    // A quarter of the way from 1 to 0.5 after a quarter of a second.
    EXPECT_NEAR(fill.LocalScale().x, 0.875f, 0.01f);
    EXPECT_EQ(lost.LocalScale().x, 1);  // what was lost can still be seen
    room.Run(1.2f);
    EXPECT_EQ(fill.LocalScale().x, 0.5f);
    EXPECT_EQ(lost.LocalScale().x, 0.5f);
}
