#include "game/combat/effects/character_colors.h"

#include <gtest/gtest.h>

#include "tests/game/app/duel.h"

using namespace engine;

// A second revival may come in a white moment: its colours must not be taken for the hero's own.
TEST(Colours, BlinkAndComeBack) {
    tests::Duel duel;
    game::CharacterColors& colours = *duel.Hero().GetComponent<game::CharacterColors>();
    const MeshRenderer& torso = *duel.Hero().Movement()->Torso()->GetComponentInChildren<MeshRenderer>();
    const Colour own = torso.GetMaterial()->colour;
    const Colour white{1, 1, 1, 1};
    ASSERT_NE(own, white);
    const auto after = [&](float seconds) {
        duel.Run(seconds);
        return torso.GetMaterial()->colour;
    };
    colours.StartInvulnerableBlink(0.6f);
    EXPECT_EQ(after(0.1f), white);
    EXPECT_EQ(after(0.25f), own);
    EXPECT_EQ(after(0.2f), white);
    colours.StartInvulnerableBlink(0.3f);
    EXPECT_EQ(after(0.1f), white);
    EXPECT_EQ(after(0.3f), own);
    EXPECT_EQ(after(0.5f), own);
}
