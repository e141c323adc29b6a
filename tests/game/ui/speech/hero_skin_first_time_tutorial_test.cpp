/*
 * Builds a small sheet by hand, with a panel, two labels and a button, and leads the tutorial
 * through all its lines with the Return key. A click on the button starts it; each line then takes
 * two taps, one to complete it and one to go on. The flag that it has been seen is cleared first
 * and must be set only at the end, after which the button no longer opens the panel.
 */
#include "game/ui/speech/hero_skin_first_time_tutorial.h"

#include <gtest/gtest.h>

#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "game/save/game_prefs.h"
#include "tests/game/app/played.h"

using namespace engine;

TEST(HeroSkinFirstTimeTutorial, IsTypedLineByLineAndOnlyOnce) {
    tests::Played game("Practice");
    game.Frame();
    game::HeroSkinFirstTimeTutorial::ResetSeenFlag();
    SceneObject& sheet = SceneObject::Create("Sheet");
    sheet.AddComponent<ui::Canvas>().Fit();
    SceneObject& panel = SceneObject::Create("Panel", &sheet);
    auto& open = SceneObject::Create("Open", &sheet).AddComponent<Button>();
    SceneObject& object = SceneObject::Create("Tutorial", &sheet);
    // The object stays inactive until its fields are filled, so the tutorial does not wake up
    // without its panel and button.
    object.SetActive(false);
    auto& tutorial = object.AddComponent<game::HeroSkinFirstTimeTutorial>();
    tutorial.panel = &panel;
    tutorial.text = &SceneObject::Create("Text", &panel).AddComponent<Label>();
    tutorial.tapContinue = &SceneObject::Create("Tap", &panel).AddComponent<Label>();
    tutorial.openButtons = {&open};
    object.SetActive(true);
    const SceneObject& prompt = tutorial.tapContinue->Owner();
    const auto tap = [&] {
        game.Tap(Key::Return);
        game.Run(0.05f);
    };

    open.Click();
    EXPECT_FALSE(panel.IsActive());  // a frame later
    game.Run(0.5f);
    open.Click();  // it runs already
    EXPECT_TRUE(panel.IsActive());
    // A second click must not start the typing over: the count still fits the half second since
    // the first.
    EXPECT_NEAR(tutorial.text->VisibleLetters(), 19, 2);
    EXPECT_FALSE(prompt.IsActive());
    tap();  // the rest of the line
    // A negative count means that no limit is set and the whole line is visible.
    EXPECT_LT(tutorial.text->VisibleLetters(), 0);
    EXPECT_TRUE(prompt.IsActive());
    tap();
    EXPECT_EQ(tutorial.text->Text().substr(0, 13), "You will need");
    // These complete the second line, bring the third and complete it; the sixth tap in all closes
    // the panel.
    for (int i = 0; i < 3; ++i) tap();
    EXPECT_TRUE(panel.IsActive());
    EXPECT_EQ(game::GamePrefs::GetInt("HasSeenHeroSkinTutorial"), 0);
    tap();
    EXPECT_FALSE(panel.IsActive());
    EXPECT_EQ(game::GamePrefs::GetInt("HasSeenHeroSkinTutorial"), 1);
    open.Click();
    game.Run(0.1f);
    EXPECT_FALSE(panel.IsActive());
}
