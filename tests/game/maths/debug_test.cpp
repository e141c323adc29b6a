/*
 * Checks the developer aids: key and mouse queries, assertions, list logging and debug labels.
 * Input is fed by hand and becomes visible at the next frame, so each step of the input tests is a
 * feed, a frame and then questions about it. Input and the log listener are global, which is why
 * the tests put them back when done. Labels and mouse rays need a running headless world.
 */
#include <gtest/gtest.h>

#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "game/maths/debug/debug_label.h"
#include "game/maths/debug/debug_utils.h"
#include "game/maths/debug/keyboard.h"
#include "game/maths/debug/mouse.h"
#include "tests/headless.h"

using namespace game;
using engine::Input;
using engine::Key;
using engine::LayerMask;
using engine::SceneObject;
using engine::Vec3;

namespace {

// ---- keyboard and mouse

struct Press {
    Key key;
    bool down;
};
void Feed(std::initializer_list<Press> presses) {
    for (const Press& press : presses) Input::FeedKey(press.key, press.down);
    // One call is one frame: the fed keys count from here on, and an empty list just lets a frame
    // pass.
    Input::BeginFrame();
}

TEST(Keyboard, CombinationsEndWithTheirFirstKey) {
    using namespace Keyboard;
    Input::Reset();
    Feed({{Key::RightShift, true}});
    EXPECT_TRUE(GetModifierDown(ModifierKey::Shift));
    EXPECT_TRUE(GetAnyModifier());
    EXPECT_FALSE(GetModifier(ModifierKey::ControlOrCommand));
    // The right-hand keys count like the left ones, and Command alone satisfies ControlOrCommand.
    Feed({{Key::RightShift, false}, {Key::RightCommand, true}});
    EXPECT_TRUE(GetModifier(ModifierKey::ControlOrCommand));
    Feed({{Key::S, true}});
    EXPECT_TRUE(GetCombinationDown(ModifierKey::Command, Key::S));
    Feed({});
    // Down holds only in the frame that completed the combination; the next line shows it is still
    // held.
    EXPECT_FALSE(GetCombinationDown(ModifierKey::Command, Key::S));
    EXPECT_TRUE(GetCombination(ModifierKey::Command, Key::S));
    // S is still pressed here. Letting go of the modifier is enough to end the combination.
    Feed({{Key::RightCommand, false}});
    EXPECT_TRUE(GetCombinationUp(ModifierKey::Command, Key::S));
    EXPECT_THROW(GetModifier(static_cast<ModifierKey>(6)), engine::ArgumentOutOfRangeError);
    Input::Reset();
}

TEST(Mouse, PointsIntoTheWorld) {
    tests::Headless world({.systems = {engine::MakePhysics}});
    Input::Reset();
    // Without a main camera there is nothing to turn the pointer into a place, so the query
    // throws.
    EXPECT_THROW(Mouse::WorldPosition(), engine::NullReferenceError);
    engine::Camera& camera = tests::Add<engine::Camera>("camera");
    camera.isMain = true;
    camera.Owner().SetPosition({0, 0, -10});
    SceneObject& wall = SceneObject::Create("wall");
    wall.AddComponent<engine::BoxCollider>();
    // Half the pixel size is the middle of the picture, so the ray runs straight along z from the
    // camera.
    Input::FeedMouse(engine::Vec2(camera.PixelSize()) * 0.5f);
    Input::BeginFrame();
    engine::RayHit hit;
    EXPECT_TRUE(Mouse::Raycast(hit, LayerMask::All()));
    // The wall is one unit thick around the origin, so its near face is at -0.5. That is more than
    // 9 units from the camera, and the ray of length 3 below misses it.
    EXPECT_NEAR(hit.point.z, -0.5f, 1e-3f);
    EXPECT_FALSE(Mouse::Raycast(hit, 3, LayerMask::All()));
    Vec3 point;
    // The plane lies behind the wall and is still hit: colliders do not matter here.
    EXPECT_TRUE(Mouse::PlaneRaycast(engine::Plane(engine::Forward, {0, 0, 5}), point));
    EXPECT_NEAR(point.z, 5, 1e-3f);
    Input::Reset();
}

// ---- messages for developers

std::string MessageOf(const std::function<void()>& check) {
    try {
        check();
        // No exception means an empty message, which the tests read as a passed assertion.
        // Exceptions of other types are not caught and fail the test.
        return "";
    } catch (const engine::Error& error) {
        return error.what();
    }
}

TEST(DebugUtils, Asserts) {
    using namespace DebugUtils;
    const std::vector<int> none;
    EXPECT_EQ(MessageOf([] { AssertNormalized(1.5f); }), "Assert failed, value not normalized: 1.5");
    EXPECT_EQ(MessageOf([] { AssertNormalized(1); }), "");
    // Comparisons with NaN are false, so a check for "below 0 or above 1" would let it pass.
    EXPECT_NE(MessageOf([] { AssertNormalized(std::nanf("")); }), "");
    // Both ends belong to the range.
    EXPECT_EQ(MessageOf([] { AssertInRange(5, 0, 5); }), "");
    EXPECT_EQ(MessageOf([] { AssertInRange(6, 0, 5); }), "Assert failed, value not in range: 6");
    EXPECT_EQ(MessageOf([&] { AssertNotEmpty(none, "no floors"); }), "Assert failed: no floors");
    EXPECT_EQ(MessageOf([&] { AssertValidIndex(0, none); }), "Assert failed, index is invalid: 0");
}

TEST(DebugUtils, LogsLists) {
    std::vector<std::string> lines;
    // The listener refers to a local list, so the former one must be back before the test returns.
    const auto before =
        engine::Log::SetListener([&](engine::LogLevel, const std::string& line) { lines.push_back(line); });
    // True joins the items into one line, false writes a line for each. An empty list is still
    // reported.
    DebugUtils::LogCollection(std::vector<int>{1, 2, 3}, true);
    DebugUtils::LogCollection(std::vector<int>{1, 2}, false);
    DebugUtils::LogCollection(std::vector<int>(), false);
    engine::Log::SetListener(before);
    EXPECT_EQ(lines, (std::vector<std::string>{"1, 2, 3", "1", "2", "Empty collection."}));
}

TEST(DebugLabel, ForgetsAtTheEndOfTheFrame) {
    tests::Headless world;
    DebugLabel::Draw("a");
    DebugLabel::Draw(Vec3(1, 2, 3), 4.5f);
    DebugLabel::DrawForever("b", {1, 0, 0, 1});
    DebugLabel::DrawForever(Vec3(1, 2, 3), "c");
    EXPECT_EQ(DebugLabel::Instance()->ScreenLabels().size(), 1u);
    EXPECT_EQ(DebugLabel::Instance()->WorldLabels().at(0).text, "4.5");
    // The end of the frame clears the labels drawn once and leaves the permanent ones.
    world.Frame();
    EXPECT_TRUE(DebugLabel::Instance()->ScreenLabels().empty());
    EXPECT_TRUE(DebugLabel::Instance()->WorldLabels().empty());
    EXPECT_EQ(DebugLabel::Instance()->PermanentScreenLabels().size(), 1u);
    EXPECT_EQ(DebugLabel::Instance()->PermanentWorldLabels().size(), 1u);
}

}  // namespace
