/*
 * Checks how the second player's hero is told apart, by turning what is blue on him violet. The
 * first three tests give the parts hand-made input: a material, a picture and two small trees of
 * objects. The last one changes a whole hero in a duel, then sets off effects that colour him anew
 * and looks for blue after them. Each test creates a Duel first, even where it asks nothing more
 * of it.
 */
#include "game/coop/game/p2p_hero_visuals.h"

#include "engine/render/mesh_renderer.h"
#include "game/combat/effects/character_colors.h"
#include "game/coop/p2p_mode.h"
#include "game/maths/colour_spaces.h"
#include "game/meta/heroes/switch_hero_control.h"
#include "tests/game/app/duel.h"

using namespace game;

namespace {

constexpr float Violet = 0.75f, Strongest = 0.7f;

TEST(P2PHeroVisuals, TurnsBlueIntoVioletOnce) {
    tests::Duel program;
    Material blue, red;
    blue.colour = {0, 0, 1, 0.5f};
    blue.emission = {1, 0, 0, 1};
    red.colour = {1, 0, 0, 1};
    // Full saturation comes down to Strongest, 0.7, while brightness 1 and cover 0.5 stay. The
    // checks below compare objects, not colours: the same blue gives the same copy again, and a
    // violet or red material comes back itself.
    const Ref<Material> violet = P2PHeroVisuals::Shift(blue, Violet, Strongest);
    EXPECT_EQ(violet->colour, HSVColour(Violet, Strongest, 1, 0.5f).ToRGB());
    EXPECT_EQ(violet->emission, blue.emission);
    EXPECT_EQ(P2PHeroVisuals::Shift(blue, Violet, Strongest), violet);
    EXPECT_EQ(P2PHeroVisuals::Shift(violet, Violet, Strongest), violet) << "no copy of a copy";
    EXPECT_EQ(P2PHeroVisuals::Shift(red, Violet, Strongest), &red);
}

TEST(P2PHeroVisuals, RepaintsPicturesThatShowEnoughBlue) {
    tests::Duel program;
    constexpr uint32_t red = 0xFF0000FF, blue = 0x80FF0000;  // cover, blue, green, red
    // Of 200 dots, 2 are 1% and 3 are 1.5%, so the limit lies between the two.
    const auto paint = [&](size_t blueDots) {
        engine::Image image{{20, 10}, std::vector<uint32_t>(200, red)};
        std::fill_n(image.pixels.begin(), blueDots, blue);
        return Picture(image);
    };
    Picture few = paint(2), enough = paint(3);
    EXPECT_FALSE(P2PHeroVisuals::RecolorTexture(few, Violet, Strongest));
    const Ref<Picture> made = P2PHeroVisuals::RecolorTexture(enough, Violet, Strongest);
    ASSERT_TRUE(made);
    // Hue 0.75 is halfway from blue to magenta: blue stays 1 (FF), green is 1 - 0.7 = 0.3 (4D),
    // red is 1 - 0.7 * 0.5 = 0.65 (A6). The cover, 80, is kept.
    EXPECT_EQ(made->Pixels().pixels[0], 0x80FF4DA6u);
    EXPECT_EQ(made->Pixels().pixels[3], red);
}

TEST(P2PHeroVisuals, FindTheSamePartsOfTwoHeroes) {
    tests::Duel program;
    const auto build = [](const std::vector<std::string>& names) -> SceneObject& {  // each but "-x" below the root
        SceneObject& root = SceneObject::Create("root");
        SceneObject* last = &root;
        for (const std::string& name : names) last = &SceneObject::Create(name, name[0] == '-' ? last : &root);
        return root;
    };
    const SceneObject& source = build({"Arm", "Arm", "Body", "-Hat"});
    const SceneObject& target = build({"Arm", "Box", "-Body", "Arm", "Body", "-Belt"});
    // Equal names pair in their order, so the second Arm finds the second one past Box. Body goes
    // to the one below the root, not to the one below Box, and Hat has no counterpart.
    const P2PHeroVisuals::Matches matches = P2PHeroVisuals::MatchTransforms(source, target);
    EXPECT_EQ(matches.size(), 3u);
    EXPECT_EQ(matches.at(&source.Child(1)), &target.Child(2)) << "the second arm";
    EXPECT_EQ(matches.at(&source.Child(2)), &target.Child(3));
}

// All that he wears, and also after what makes him put on his colours again.
TEST(P2PHeroVisuals, LeaveNothingBlueOnTheSecondPlayer) {
    tests::Duel duel;
    SceneObject& hero = duel.Hero().Owner();
    const auto isBlue = [&] {
        for (const MeshRenderer* const each : hero.GetComponentsInChildren<MeshRenderer>(/*includeInactive*/ true))
            for (size_t i = 0; i < each->MaterialCount(); ++i)
                if (const Material* const worn = each->GetMaterial(i); worn && P2PHeroVisuals::HasBlueColor(*worn))
                    return true;
        return false;
    };
    EXPECT_TRUE(isBlue());
    P2PHeroVisuals::Apply(hero, 0);
    EXPECT_TRUE(isBlue()) << "the first player stays as he is";
    P2PHeroVisuals::Apply(hero, 1);
    EXPECT_FALSE(isBlue());
    CharacterColors& colours = *hero.GetComponent<CharacterColors>();
    EXPECT_EQ(colours.damageNumberColor, P2PMode::PlayerColor(1));
    colours.Flash();
    duel.Run(1);
    EXPECT_FALSE(isBlue()) << "after a hit";
    colours.Fade();
    duel.Run(1);
    colours.StopFading();
    colours.StartInvulnerableBlink(0.5f);
    duel.Run(1);
    EXPECT_FALSE(isBlue()) << "after a revival";
}

}  // namespace
