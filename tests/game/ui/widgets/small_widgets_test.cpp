// Widgets that designers hang on things, each with one thing to do.
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/ui/event_system.h"
#include "game/audio/effect_sound_bank.h"
#include "game/ui/widgets/animated_sprite.h"
#include "game/ui/widgets/appear_after_time.h"
#include "game/ui/widgets/blur_in_text.h"
#include "game/ui/widgets/bounce_in.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {
// Plays one frame of the Practice scene before a widget is made, so each test starts in a running
// scene.
struct Stage : tests::Played {
    Stage() : Played("Practice") { Frame(); }
    static SceneObject& Make(const std::string& components, const std::string& children = "") {
        // The added assets last until Make returns, so the template is still there when it is
        // looked up and copied. The next call can use the name Widget again.
        const AddedAssets assets(R"({ "type": "Template", "name": "Widget", "components": {)" + components +
                                     R"(}, "children": [)" + children + "] }",
                                 "Widget.json");
        return Assets::Get<Template>("Widget").Copy();
    }
};
}  // namespace

TEST(SmallWidgets, AFlipBookIsShownOnceAndGone) {
    Stage stage;
    // A Ref turns false once its object is destroyed, which the last check relies on; a plain
    // reference would dangle there.
    const Ref<SceneObject> puff = &Stage::Make(
        R"("SpriteRenderer": {}, "AnimatedSprite": { "_frameRate": 0.1, "_sprites": ["dust puff 1", "dust puff 2", "dust puff 3"] })");
    const auto shown = [&] { return puff->GetComponent<SpriteRenderer>()->picture->Name(); };
    EXPECT_EQ(shown(), "dust puff 1");
    // At 0.1 seconds a picture, 0.15 falls within the second one, and 0.35 in all is past the end
    // of the third at 0.3.
    stage.Run(0.15f);
    EXPECT_EQ(shown(), "dust puff 2");
    stage.Run(0.2f);
    EXPECT_FALSE(puff);
}

TEST(SmallWidgets, SomethingAppearsAndIsSelected) {
    Stage stage;
    const SceneObject& screen =
        Stage::Make(R"("AppearAfterTime": { "time": 0.5, "holder": "Next", "_makeSelected": true })",
                    R"({ "name": "Next", "active": false, "components": { "Button": {} } })");
    // The two runs stop at 0.4 and 0.6 seconds, on either side of the 0.5 set in the template.
    stage.Run(0.4f);
    EXPECT_FALSE(screen.Child(0).IsActive());
    stage.Run(0.2f);
    EXPECT_TRUE(screen.Child(0).IsActive());
    EXPECT_EQ(EventSystem::Selected(), &screen.Child(0));
}

TEST(SmallWidgets, WritingComesOutOfTheDark) {
    Stage stage;
    const SceneObject& title = Stage::Make(R"("Label": { "colour": "#FF0000" }, "BlurInText": {})");
    const auto red = [&] { return title.GetComponent<Label>()->GetColour().r; };
    EXPECT_FLOAT_EQ(red(), 0.3f);
    stage.Run(0.4f);
    // After 0.4 seconds a quarter of the way from 0.3 to 1 is done, about 0.475. The tolerance
    // leaves room for a frame more or less.
    EXPECT_NEAR(red(), 0.3f + 0.7f * 0.25f, 0.02f);
    stage.Run(0.5f);
    EXPECT_EQ(red(), 1);
}

TEST(SmallWidgets, WhatFallsInComesToRest) {
    Stage stage;
    const SceneObject& sign = Stage::Make(R"("BounceIn": {})");
    EXPECT_FLOAT_EQ(sign.Position().y, 800);
    stage.Run(0.3f);
    // From 800 it has covered over three quarters of the way by 0.3 seconds, and it lies still at
    // 0 by 0.7.
    EXPECT_LT(sign.Position().y, 200);
    stage.Run(0.4f);
    EXPECT_NEAR(sign.Position().y, 0, 0.01f);
}

TEST(SmallWidgets, AButtonIsHeardUnlessItIsDisabled) {
    Stage stage;
    const game::EffectSoundBank& click = Assets::Get<game::EffectSoundBank>("Click");
    SceneObject& button = Assets::Get<Template>("Button").Copy(&Assets::Get<Template>("Screen Canvas").Copy());
    stage.Frame();
    button.GetComponent<Button>()->SetInteractable(false);
    EventSystem::Click(button);
    // Infinity stands for a sound not played yet, so the disabled click has to be tried first:
    // after the second click the time is finite.
    EXPECT_EQ(click.TimeSinceLastPlayed(), Infinity);
    button.GetComponent<Button>()->SetInteractable(true);
    EventSystem::Click(button);
    EXPECT_LT(click.TimeSinceLastPlayed(), 1);
}
