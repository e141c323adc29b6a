/*
 * Feeds raw input by hand and checks what a game sees after each BeginFrame. Presses and releases
 * of one switch that arrive between two frames are spread over the following frames, while typed
 * strokes keep their order within a single one. The state is shared by the whole of Input, so the
 * fixture resets it before and after each test. Keys, text, mouse, fingers and controllers are
 * tried separately and then through the questions about any key.
 */
#include "engine/input/input.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A fresh state whose frames begin by hand.
struct InputTest : testing::Test {
    InputTest() { Input::Reset(); }
    ~InputTest() override { Input::Reset(); }

    // What a switch shows in the next frames, a letter each: p pressed, h held on, r released, . nothing.
    template <class Held, class Pressed, class Released>
    static std::string Frames(int count, Held held, Pressed pressed, Released released) {
        // A frame begins before each letter is read, so the first letter already shows what was
        // fed before the call. Pressed and released are asked before held, which therefore shows
        // only in frames without a change.
        std::string shown;
        for (int i = 0; i < count; ++i) {
            Input::BeginFrame();
            EXPECT_FALSE(pressed() && released());
            shown += pressed() ? 'p' : released() ? 'r' : held() ? 'h' : '.';
        }
        return shown;
    }
    static std::string Frames(int count, Key key) {
        return Frames(
            count, [=] { return Input::IsHeld(key); }, [=] { return Input::WasPressed(key); },
            [=] { return Input::WasReleased(key); });
    }
    static std::string Frames(int count, const Controller& controller, ControllerButton button) {
        return Frames(
            count, [&] { return controller.IsHeld(button); }, [&] { return controller.WasPressed(button); },
            [&] { return controller.WasReleased(button); });
    }
};

TEST_F(InputTest, NoPressIsLost) {
    struct Case {
        const char* rule;
        std::vector<bool> fed;  // within one frame
        const char* frames;
    };
    // Each change of the key gets a frame of its own: down, up, down, up would fill four frames,
    // of which the three shown are prp. A repeated down is no new press, and an up without a down
    // is nothing.
    const Case cases[] = {
        {"held down", {true}, "phh"},
        {"a tap within a frame", {true, false}, "pr."},
        {"two taps within a frame", {true, false, true, false}, "prp"},
        {"repeating while held", {true, true, true}, "phh"},
        {"released without a press", {false}, "..."},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Input::Reset();
        for (const bool down : c.fed) Input::FeedKey(Key::Space, down);
        EXPECT_EQ(Frames(3, Key::Space), c.frames);
        EXPECT_EQ(Frames(1, Key::A), ".");
    }
}

TEST_F(InputTest, TypingKeepsItsOrder) {
    Input::FeedKey(Key::LeftShift, true);
    Input::FeedKey(Key::A, true);
    Input::FeedText("Ä");
    Input::FeedKey(Key::LeftShift, false);
    Input::FeedKey(Key::Backspace, true);
    Input::FeedKey(Key::Backspace, true);  // repeats
    Input::FeedKey(Key::RightControl, true);
    Input::FeedKey(Key::V, true);
    Input::BeginFrame();
    std::string all;
    // A stroke of text has no key and shows its text alone; releases give no stroke, but repeats
    // do. The modifiers are those of the moment, and a control key already counts for itself.
    for (const Stroke& stroke : Input::Typed()) {
        if (stroke.shift) all += "shift+";
        if (stroke.control) all += "control+";
        for (const auto& [name, key] : EnumNames<Key>())
            if (key == stroke.key && key != Key::None) all += name;
        all += stroke.text + " ";
    }
    EXPECT_EQ(all, "shift+LeftShift shift+A shift+Ä Backspace Backspace control+RightControl control+V ");
    Input::BeginFrame();
    EXPECT_TRUE(Input::Typed().empty());
}

TEST_F(InputTest, ACompositionLastsUntilItsText) {
    Input::FeedComposition("ni");
    // Two frames without news must not drop the composition.
    Input::BeginFrame();
    Input::BeginFrame();
    EXPECT_EQ(Input::Composition(), "ni");
    Input::FeedText("你");
    Input::BeginFrame();
    EXPECT_EQ(Input::Composition(), "");
    EXPECT_EQ(Input::Typed().at(0).text, "你");
}

TEST_F(InputTest, AQuickClickStaysWhereItWasMade) {
    Input::FeedMouse({10, 20});
    Input::BeginFrame();
    EXPECT_EQ(Input::Axis("Mouse X"), 0);  // the first position is no movement
    Input::FeedMouse({30, 20});
    Input::FeedMouseButton(0, true);
    Input::FeedMouse({90, 25});
    Input::FeedMouseButton(0, false);
    Input::FeedWheel(1);
    Input::FeedWheel(1);
    // The move after the press waits with the release for the next frame, so x goes from 10 to 30
    // here, which makes 20. The wheel does not wait: both notches add up to 2 although they were
    // fed last.
    Input::BeginFrame();
    EXPECT_TRUE(Input::WasMousePressed(0));
    EXPECT_TRUE(Input::Pointers().at(0).wasPressed);
    EXPECT_EQ(Input::Pointers().at(0).position, Vec2(30, 20));
    EXPECT_EQ(Input::Axis("Mouse X"), 20);
    EXPECT_EQ(Input::Axis("Mouse ScrollWheel"), 2);
    Input::BeginFrame();
    EXPECT_TRUE(Input::WasMouseReleased(0));
    EXPECT_EQ(Input::MousePosition(), Vec2(90, 25));
    EXPECT_EQ(Input::Axis("Mouse ScrollWheel"), 0);
    EXPECT_THROW(Input::Axis("Mouse Z"), std::exception);
}

TEST_F(InputTest, FingersArePointersOfTheirOwn) {
    Input::FeedTouch(4, {10, 10}, true);
    Input::FeedTouch(7, {50, 50}, true);
    Input::BeginFrame();
    Input::FeedTouch(7, {60, 50}, true);
    Input::FeedTouch(4, {10, 10}, false);
    Input::BeginFrame();
    ASSERT_EQ(Input::Pointers().size(), 2u);
    // Finger 4 is still the first although finger 7 was fed before it; its release shows for one
    // frame, and then it leaves the list.
    EXPECT_TRUE(Input::Pointers()[0].wasReleased);
    EXPECT_TRUE(Input::Pointers()[1].isHeld);
    EXPECT_EQ(Input::Pointers()[1].position - Input::Pointers()[1].previous, Vec2(10, 0));
    EXPECT_FALSE(Input::IsMouseHeld(0));
    // From here on the finger that is left also answers as mouse button 0 and gives the mouse
    // position.
    Input::SetTouchesCountAsMouse(true);
    Input::BeginFrame();
    ASSERT_EQ(Input::Pointers().size(), 1u);
    EXPECT_TRUE(Input::IsMouseHeld(0));
    EXPECT_EQ(Input::MousePosition(), Vec2(60, 50));
}

TEST_F(InputTest, AControllerStaysWithItsPlayer) {
    Input::PlugController(10, "Red", "red");
    Input::PlugController(11, "Blue", "blue");
    Input::FeedController(10, ControllerButton::Action1, true);
    Input::FeedController(10, ControllerButton::PadLeft, true);
    Input::FeedController(10, ControllerStick::Left, {0.5f, 1});
    Input::BeginFrame();
    ASSERT_EQ(Input::ConnectedControllers().size(), 2u);
    // Kept across the unplugging, to see that the same object serves again later.
    const std::shared_ptr<const Controller> red = Input::ConnectedControllers()[0];
    EXPECT_EQ(red->Name(), "Red");
    EXPECT_EQ(Input::LastController(), red);
    EXPECT_EQ(red->Pad().value, Vec2(-1, 0));

    Input::UnplugController(10);
    // Unplugging lets go of whatever was held: a release for one frame, and the stick at rest.
    // Blue has not been used, so there is no last controller.
    EXPECT_EQ(Frames(2, *red, ControllerButton::Action1), "r.");
    EXPECT_EQ(red->LeftStick().value, Vec2(0, 0));
    ASSERT_EQ(Input::ConnectedControllers().size(), 1u);
    EXPECT_EQ(Input::LastController(), nullptr);

    Input::PlugController(12, "Red", "red");  // back under another number
    Input::FeedController(12, ControllerButton::Action1, true);
    // The old object takes up the input that now comes under number 12.
    EXPECT_EQ(Frames(2, *red, ControllerButton::Action1), "ph");
    EXPECT_EQ(Input::ConnectedControllers()[0], red);
}

TEST_F(InputTest, APressCountsOnWhicheverControllerItWasMade) {
    Input::PlugController(10, "Red", "red");
    Input::PlugController(11, "Blue", "blue");
    Input::FeedController(11, ControllerButton::Start, true);
    Input::BeginFrame();
    EXPECT_TRUE(Input::WasPressed(ControllerButton::Start));
    EXPECT_FALSE(Input::WasPressed(ControllerButton::Action1));
    Input::BeginFrame();  // held, no longer pressed
    EXPECT_FALSE(Input::WasPressed(ControllerButton::Start));
}

TEST_F(InputTest, AnythingCountsAsAnyKey) {
    const std::pair<const char*, void (*)(bool)> things[] = {
        {"a key without a name", [](bool down) { Input::FeedKey(Key::Other, down); }},
        {"a mouse button", [](bool down) { Input::FeedMouseButton(2, down); }},
        {"a finger",
         [](bool down) {
             Input::FeedTouch(0, {0, 0}, down);
         }},
        {"a controller", [](bool down) { Input::FeedController(1, ControllerButton::Start, down); }},
    };
    // The last case feeds a button of controller 1, so it is plugged in first.
    Input::PlugController(1);
    for (const auto& [name, feed] : things) {
        SCOPED_TRACE(name);
        feed(true);
        // No release is asked for here, so letting go shows as dots.
        EXPECT_EQ(Frames(2, Input::AnyHeld, Input::AnyPressed, [] { return false; }), "ph");
        feed(false);
        EXPECT_EQ(Frames(2, Input::AnyHeld, Input::AnyPressed, [] { return false; }), "..");
    }
}

}  // namespace
