/*
 * Checks the helpers that read and place rectangles, from anchors and margins up to pixels on the
 * screen. The Panel fixture sets up a canvas, a panel in it and a rectangle on the panel; the
 * tests change the rectangle and compare it with numbers worked out from those sizes. The later
 * tests then change how the canvas is scaled or shown, and after a change of scaling Fit has to
 * run before sizes are read.
 */
#include <gtest/gtest.h>

#include "engine/ui/ui.h"
#include "game/foundation/extensions/canvas_extensions.h"
#include "game/foundation/extensions/game_object_extensions.h"
#include "game/foundation/extensions/rect_transform_extensions.h"
#include "tests/headless.h"

using namespace engine;
using tests::Add;

namespace game {

using namespace RectTransformExtensions;
using RectTransformExtensions::Canvas;

// Flag and Area do nothing; they only give the ordering test two components with names to compare.
struct Flag : Component {};
struct Area : Component {};

// A panel of 200 x 100 in the middle of an overlay of 1280 x 720, and a rectangle on it.
class Panel : public testing::Test {
protected:
    void SetUp() override {
        canvas.Fit();
        panel.SetSizeDelta({200, 100});
    }
    // Declared first because the members below are created inside this world, each as a child of
    // the one before it. Screen::Reset runs before any scene, so SetUp fits the canvas to the
    // screen as that leaves it.
    tests::Headless world{Program{.start = {{Program::Step::BeforeAnyScene, Screen::Reset}}}};
    Canvas& canvas = Add<Canvas>("canvas");
    RectTransform& panel = Add<RectTransform>("panel", &canvas.Owner());
    RectTransform& rect = Add<RectTransform>("rect", &panel.Owner());
};

TEST_F(Panel, WidthsAreReadAsTheyAre) {
    SetLocalWidth(rect, 50);
    EXPECT_EQ(GetLocalWidth(rect), 50);
    SetHorizontalAnchor(rect, RectTransformHorizontalAnchor::Stretch);
    // On a stretched axis the number is added to the parent's width, 200 + 50 = 250. The height is
    // not stretched, so there 30 stays 30.
    SetLocalWidth(rect, 50);
    EXPECT_EQ(GetLocalWidth(rect), 250) << "beyond the panel's 200";
    EXPECT_TRUE(IsStretchedHorizontally(rect));
    EXPECT_FALSE(IsStretchedVertically(rect));
    SetLocalHeight(rect, 30);
    EXPECT_EQ(GetLocalDimensions(rect), Vec2(250, 30));
}

TEST_F(Panel, AnchorsByName) {
    SetAnchors(rect, RectTransformHorizontalAnchor::Right, RectTransformVerticalAnchor::Top);
    EXPECT_EQ(rect.AnchorMin(), Vec2(1, 1));
    EXPECT_EQ(rect.AnchorMax(), Vec2(1, 1));
    // 7 is no named anchor. It must leave the horizontal anchor at 1, as set before.
    SetHorizontalAnchor(rect, static_cast<RectTransformHorizontalAnchor>(7));
    SetVerticalAnchor(rect, 0.25f, 0.5f);
    EXPECT_EQ(rect.AnchorMin(), Vec2(1, 0.25f));
    EXPECT_EQ(rect.AnchorMax(), Vec2(1, 0.5f));
}

TEST_F(Panel, MarginsGoInwards) {
    SetAnchors(rect, RectTransformHorizontalAnchor::Stretch, RectTransformVerticalAnchor::Stretch);
    // The order is left, right, top, bottom: 200 - 10 - 20 = 170 wide and 100 - 30 - 40 = 30 high.
    SetMargins(rect, 10, 20, 30, 40);
    EXPECT_EQ(GetLocalDimensions(rect), Vec2(170, 30));
    SetRightMargin(rect, 5);
    SetBottomMargin(rect, 0);
    EXPECT_EQ(GetMargins(rect), Vec4(10, 5, 30, 0));
    // This is the lower left corner: -100 + 10 = -90 across and -50 + 0 = -50 up.
    EXPECT_EQ(GetLocalPosition(rect), Vec2(-90, -50)) << "as seen from the panel's middle";
}

TEST_F(Panel, ComponentsInOrder) {
    const Flag& flag = panel.Owner().AddComponent<Flag>();
    const Area& area = panel.Owner().AddComponent<Area>();
    // Flag is added before Area but sorted after it, so the order of adding does not decide. Names
    // alone do not either, or Area would come before Canvas.
    const Component* const sorted[] = {&canvas, &area, &flag, &panel};
    for (size_t i = 0; i < 3; ++i) {
        EXPECT_LT(GameObjectExtensions::DefaultComponentComparison(*sorted[i], *sorted[i + 1]), 0) << i;
        EXPECT_GT(GameObjectExtensions::DefaultComponentComparison(*sorted[i + 1], *sorted[i]), 0) << i;
    }
}

TEST_F(Panel, OnTheScreen) {
    rect.SetSizeDelta({100, 50});
    SetLocalOffset(rect, {40, 0});
    // The centre is at 640 + 40 = 680 and 360, so the corner is at 680 - 50 = 630 and 360 - 25 =
    // 335. That corner belongs to the rectangle; the right edge at 730 does not.
    EXPECT_EQ(GetScreenSpaceRect(rect, canvas), (Rect{630, 335, 100, 50}));
    EXPECT_TRUE(ContainsScreenSpacePoint(rect, canvas, {630, 335}));
    EXPECT_FALSE(ContainsScreenSpacePoint(rect, canvas, {730, 350}));
    // (680 - 630) / 100 = 0.5 and (435 - 335) / 50 = 2: points outside are not clamped to 1.
    EXPECT_EQ(GetNormalizedPositionOfScreenSpacePoint(rect, canvas, {680, 435}), Vec2(0.5f, 2));

    canvas.scaling = Canvas::Scaling::Match;
    // Half of 1280 x 720 gives a scale of 2, so 50 pixels are 25 units, and the canvas width is
    // still told in pixels.
    canvas.reference = {640, 360};
    canvas.Fit();
    EXPECT_EQ(GetScreenSpaceDimensions(rect, canvas), Vec2(200, 100));
    SetScreenSpaceWidth(rect, canvas, 50);
    EXPECT_FLOAT_EQ(GetLocalWidth(rect), 25);
    EXPECT_FLOAT_EQ(CanvasExtensions::CanvasUnitsToPixels(canvas, 10), 20);
    EXPECT_FLOAT_EQ(CanvasExtensions::GetWidth(canvas), 1280);
}

TEST_F(Panel, OtherCanvasesAreSeenByACamera) {
    Camera& camera = Add<Camera>("eye");
    camera.isMain = camera.orthographic = true;
    // The view is 7.2 units high on 720 pixels, which makes 100 pixels to a unit. Hence x = 1 ends
    // up at 640 + 100 = 740 below.
    camera.size = 3.6f;
    EXPECT_EQ(CanvasExtensions::ScreenSpaceToWorldSpace(canvas, {3, 4}), Vec3(3, 4, 0));
    canvas.mode = Canvas::Mode::Camera;
    canvas.planeDistance = 7;
    const Canvas& within = Add<Canvas>("within", &canvas.Owner());
    // The nested canvas sets no mode or distance of its own and must give the same point as the
    // outer one. The as_const makes both pointers the same type, which the braced list needs.
    for (const Canvas* const each : {&std::as_const(canvas), &within})
        EXPECT_LT(Distance(CanvasExtensions::ScreenSpaceToWorldSpace(*each, {640, 720}), Vec3(0, 3.6f, 7)), 1e-4f);
    canvas.mode = Canvas::Mode::World;
    EXPECT_LT(Distance(CanvasExtensions::WorldSpaceToScreenSpace(canvas, {1, 0, 5}), Vec2(740, 360)), 1e-2f);
}

}  // namespace game
