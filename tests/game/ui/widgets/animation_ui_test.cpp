/*
 * Builds small animated panels on an empty canvas and follows them through time. A sliding panel
 * must block presses until it has arrived or has been broken off, a delayed one must wait longer
 * with each further showing, and a caption must change its text by the game's clock. The first
 * needs real time and the last game time, so both are also tested with the time scale at 0.
 */
#include "game/ui/widgets/animation_ui.h"

#include <gtest/gtest.h>

#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/save/data_manager.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {
struct Panels : tests::Played {
    Panels() : Played("Practice") {
        Frame();
        sheet = &SceneObject::Create("Sheet");
        sheet->AddComponent<ui::Canvas>().Fit();
    }
    game::AnimationUI& Make(game::TypeAnimUI type, const std::function<void(game::AnimationUI&)>& set) {
        SceneObject& object = SceneObject::Create("Panel", sheet);
        // Switched off while it is being set up, so that the animation starts with the settings
        // given and not with the defaults.
        object.SetActive(false);
        object.AddComponent<ui::Image>();
        auto& made = object.AddComponent<game::AnimationUI>();
        made.type = type;
        set(made);
        object.SetActive(true);
        return made;
    }
    // Runs a frame first, so that a cover that has just come or gone is taken into account, and
    // then asks what lies foremost at one point. No hit at all counts as not locked.
    bool IsLocked() {
        Frame();
        const std::vector<EventSystem::Hit> hits = EventSystem::HitsAt({5, 5});
        return !hits.empty() && hits.front().graphic->Owner().GetName() == "Cover";
    }
    SceneObject* sheet;
};
}  // namespace

TEST(AnimationUI, NothingCanBePressedWhileAPanelSlidesIn) {
    Panels panels;
    const auto slide = [&]() -> SceneObject& {
        return panels
            .Make(game::TypeAnimUI::Type1,
                  [](game::AnimationUI& panel) {
                      panel.posFirst = {0, 60};
                      panel.timeMove = 0.3f;
                  })
            .Owner();
    };
    const SceneObject& panel = slide();
    EXPECT_FLOAT_EQ(panel.LocalPosition().y, 60);
    Time::SetScale(0);  // a pause stops no panel
    EXPECT_TRUE(panels.IsLocked());
    panels.Run(0.4f);
    EXPECT_NEAR(panel.LocalPosition().y, 0, 0.01f);
    EXPECT_FALSE(panels.IsLocked());

    // Three ways to break off a slide: switching the panel off, destroying it and stopping its
    // tween. None lets the slide reach its end, so the break itself has to lift the cover, or
    // nothing could be pressed any more.
    slide().SetActive(false);  // closed halfway
    EXPECT_FALSE(panels.IsLocked());
    Destroy(&slide());
    EXPECT_FALSE(panels.IsLocked());
    Tween::Stop(slide());
    EXPECT_FALSE(panels.IsLocked());
}

TEST(AnimationUI, ShowsItselfLaterEachTime) {
    Panels panels;
    // Each round makes a new panel, so the waits are counted across panels and stay at 15 from the
    // fifth on. The panel is looked at 0.1 seconds before its wait is over and 0.4 seconds after
    // it.
    for (const float wait : {1.0f, 3.0f, 5.0f, 10.0f, 15.0f, 15.0f}) {
        SCOPED_TRACE(wait);
        const SceneObject& button = panels.Make(game::TypeAnimUI::DelayShow, [](game::AnimationUI&) {}).Owner();
        panels.Run(wait - 0.1f);
        EXPECT_EQ(button.LocalScale(), Zero);
        panels.Run(0.5f);
        EXPECT_NEAR(button.LocalScale().x, 1, 0.001f);
    }
}

TEST(AnimationUI, TextsTakeTurnsInGameTime) {
    Panels panels;
    Label* label = nullptr;
    panels.Make(game::TypeAnimUI::SwitchText, [&](game::AnimationUI& caption) {
        label = &caption.Owner().AddComponent<Label>();
        caption.text = {"a", "b", "c"};
        caption.timeMove = 0.5f;
    });
    std::string shown;
    // Each step is a little longer than the 0.5 seconds a text stays, so the readings find a, b, c
    // and then a again.
    for (int i = 0; i < 4; ++i, panels.Run(0.51f)) shown += label->Text();
    EXPECT_EQ(shown, "abca");
    // With time standing still, a second that would be enough for two changes must bring none.
    Time::SetScale(0);
    shown = label->Text();
    panels.Run(1);
    EXPECT_EQ(label->Text(), shown);
}
