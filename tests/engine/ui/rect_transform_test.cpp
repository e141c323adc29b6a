/*
 * Checks that rectangles end up in the right place and size however these are decided: by anchors,
 * pivot, size delta and offsets, by a parent that changes, by the canvas's scaling or by a Layout.
 * Much of it is tables whose numbers follow from the size of the parent or screen.
 * WorldCorners()[0] is the lower left corner and [2] the upper right, and the difference between a
 * child's corner and its parent's does not depend on where the parent lies.
 */
#include "engine/ui/rect_transform.h"

#include <gtest/gtest.h>

#include "engine/core/tween.h"
#include "engine/ui/layout.h"
#include "engine/ui/screen_shape.h"
#include "tests/engine/ui/sheet.h"

using namespace engine;
using tests::Sheet;

namespace {

struct Child {
    SceneObject& parent;
    RectTransform& rect;

    // `parent` is declared first and so made first. The comma then gives it its rectangle before
    // the child is made, so the child finds one above it from the start.
    explicit Child(Sheet& sheet, Vec2 size = {200, 100}, Vec2 parentPivot = {0.5f, 0.5f})
        : parent(SceneObject::Create("parent", &sheet.canvas)),
          rect((Shape(parent, size, parentPivot),
                SceneObject::Create("child", &parent).AddComponent<RectTransform>())) {}
    static void Shape(SceneObject& object, Vec2 size, Vec2 pivot) {
        RectTransform& rect = object.AddComponent<RectTransform>();
        rect.SetPivot(pivot);
        rect.SetSizeDelta(size);
    }
    RectTransform& Parent() { return *parent.GetComponent<RectTransform>(); }
};

TEST(RectTransform, AllViewsAreOneState) {
    struct Case {
        const char* rule;
        std::function<void(RectTransform&)> change;
        Vec2 place, size;  // of the lower left corner, from that of a parent of 200 x 100
        // A new rectangle is 100 x 100 about the parent's middle, so its corner is at 100 - 50 =
        // 50 and 50 - 50 = 0.
        Vec2 anchored{0, 0}, delta{100, 100};
    };
    const Case cases[] = {
        {"hangs in the middle at first", [](RectTransform&) {}, {50, 0}, {100, 100}},
        {"a fixed size",
         [](RectTransform& r) {
             r.SetSizeDelta({20, 10});
         },
         {90, 45},
         {20, 10},
         {0, 0},
         {20, 10}},
        {"stretched, the size is what there is beyond the space between the anchors",
         [](RectTransform& r) {
             r.SetAnchors({{0, 0}, {1, 1}});
             // The anchors are 200 x 100 apart, so the size is 250 x 80. The middle stays, which
             // puts the corner at (200 - 250) / 2 = -25 and (100 - 80) / 2 = 10.
             r.SetSizeDelta({50, -20});
         },
         {-25, 10},
         {250, 80},
         {0, 0},
         {50, -20}},
        {"an offset moves one corner only",
         [](RectTransform& r) {
             r.SetSizeDelta({20, 10});
             // The upper right corner stays 10 and 5 from the anchor, so the size becomes 10 + 30
             // by 5 + 25, and the pivot in the middle moves to (-10, -10).
             r.SetOffsetMin({-30, -25});
         },
         {70, 25},
         {40, 30},
         {-10, -10},
         {40, 30}},
        {"the other corner too",
         [](RectTransform& r) {
             // Set before the size, so that the rectangle hangs from the anchor, from 0 down to
             // -10. The upper right corner then goes to (50, 20), the lower edge stays, and the
             // anchored position rises to 20 with the pivot.
             r.SetPivot({0, 1});
             r.SetSizeDelta({20, 10});
             r.SetOffsetMax({50, 20});
         },
         {100, 40},
         {50, 30},
         {0, 20},
         {50, 30}},
        {"from a corner, in pixels",
         [](RectTransform& r) {
             r.SetAnchors({{0, 1}, {0, 1}});
             r.SetPivot({0, 1});
             // The upper edge is 7 below the parent's, and the lower one 10 further down: 100 - 7
             // - 10 = 83.
             r.SetAnchoredPosition({5, -7});
             r.SetSizeDelta({20, 10});
         },
         {5, 83},
         {20, 10},
         {5, -7},
         {20, 10}},
        {"all of it",
         [](RectTransform& r) {
             // The order is left, bottom, right, top: 200 - 1 - 3 = 196 and 100 - 2 - 4 = 94. The
             // middle is then at (99, 49), which is -1 from the parent's both ways.
             r.Stretch({1, 2, 3, 4});
         },
         {1, 2},
         {196, 94},
         {-1, -1},
         {-4, -6}},
        {"whatever the anchors",
         [](RectTransform& r) {
             r.SetAnchors({{0, 0}, {1, 0.5f}});
             // The anchors are 200 x 50 apart, so the size delta has to become 30 - 200 = -170 and
             // 40 - 50 = -10.
             r.SetSize({30, 40});
         },
         {85, 5},
         {30, 40},
         {0, 0},
         {-170, -10}},
    };
    Sheet sheet;
    // The parent's pivot must not change any number in the table.
    for (const Vec2& pivot : {Vec2(0.5f, 0.5f), Vec2(0, 1)})
        for (const Case& c : cases) {
            SCOPED_TRACE(c.rule);
            Child child(sheet, {200, 100}, pivot);
            c.change(child.rect);
            EXPECT_EQ(child.rect.Size(), c.size);
            EXPECT_EQ(child.rect.AnchoredPosition(), c.anchored);
            EXPECT_EQ(child.rect.SizeDelta(), c.delta);
            const Vec3 corner = child.rect.WorldCorners()[0] - child.Parent().WorldCorners()[0];
            EXPECT_LT(Distance(corner, Vec3(c.place, 0)), 1e-3f) << corner.x << " " << corner.y;
        }
}

TEST(RectTransform, FollowsWhatIsAbove) {
    Sheet sheet;
    Child child(sheet);
    RectTransform& deep = SceneObject::Create("deep", &child.rect.Owner()).AddComponent<RectTransform>();
    child.rect.Stretch();
    deep.SetAnchors({{1, 1}, {1, 1}});
    deep.SetAnchoredPosition({-10, -10});
    child.Parent().SetSizeDelta({400, 300});
    EXPECT_EQ(child.rect.Size(), Vec2(400, 300));
    // Local positions count from the parent's pivot, here the middle of 400 x 300: 200 - 10 and
    // 150 - 10.
    EXPECT_EQ(Vec2(deep.Owner().LocalPosition()), Vec2(190, 140));
    child.Parent().SetPivot({0, 0});
    EXPECT_EQ(Vec2(child.rect.Owner().LocalPosition()), Vec2(200, 150));
    EXPECT_EQ(deep.AnchoredPosition(), Vec2(-10, -10));

    // The object itself may be moved, and a tween does nothing else.
    deep.Owner().SetLocalPosition({0, 0, 0});
    // The anchored position is worked out again from where the object is: its anchor in the corner
    // is 200 and 150 away from the middle.
    EXPECT_EQ(deep.AnchoredPosition(), Vec2(-200, -150));
    Screen::SetSize({640, 360});
    sheet.Frame();
    EXPECT_EQ(sheet.canvas.GetComponent<RectTransform>()->Size(), Vec2(640, 360));
}

TEST(RectTransform, MovesToAnotherParent) {
    Sheet sheet;
    Child one(sheet), other(sheet, {1000, 500});
    one.rect.SetAnchors({{1, 1}, {1, 1}});
    one.rect.SetAnchoredPosition({-5, -5});
    const Vec3 before = one.rect.Owner().Position();
    one.rect.Owner().SetParent(&other.parent);
    EXPECT_LT(Distance(one.rect.Owner().Position(), before), 1e-3f);
    // Both parents have the same middle. The child is 95 and 45 from it, and the new anchor 500
    // and 250, which leaves 95 - 500 = -405 and 45 - 250 = -205.
    EXPECT_EQ(one.rect.AnchoredPosition(), Vec2(-405, -205));
    // The anchored position is kept this time, so the object jumps in the world.
    one.rect.Owner().SetParent(&one.parent, /*keepWorldPlace*/ false);
    EXPECT_EQ(one.rect.AnchoredPosition(), Vec2(-405, -205));
}

// While a template comes to life, its parts find all rectangles in place, inactive ones too.
struct Looker : Component {
    DESIGNED(Looker)
    inline static std::vector<Vec3> seen;
    // Adds two entries for each child, place and then size, so 0 is the place of Hidden and 3 the
    // size of Inset. The list is shared by all Lookers and has to be cleared before a copy is
    // made.
    void OnCreate() override {
        for (const SceneObject* const child : Owner().Children()) {
            seen.push_back(child->LocalPosition());
            seen.push_back(Vec3(child->GetComponent<RectTransform>()->Size(), 0));
        }
    }
};

TEST(RectTransform, IsRightWhileItsTemplateComesToLife) {
    Sheet sheet([](Types& types) { types.Add<Looker>(); });
    const AddedAssets assets(R"({ "family": "Template", "entries": { "Window": {
        "components": { "Looker": {}, "RectTransform": { "anchor": [0, 0, 1, 1], "size": [-80, -20] } },
        "children": [
            { "name": "Hidden", "active": false, "components": { "RectTransform": { "anchor": [1, 1], "position": [-10, -20] } } },
            { "name": "Inset", "components": { "RectTransform": { "anchor": [0, 0, 1, 1], "size": [0, 0], "inset": [10, 20, 30, 40] } } }] } } })");
    Looker::seen.clear();
    SceneObject& window = Assets::Get<Template>("Window").Copy(&sheet.canvas);
    // The window is 1280 - 80 by 720 - 20, that is 1200 x 700. Hidden hangs from its upper right
    // corner: 600 - 10 and 350 - 20. Inset loses 10 + 30 and 20 + 40, and its middle moves by (10
    // - 30) / 2 and (20 - 40) / 2.
    const std::vector<Vec3> expected = {{590, 330, 0}, {100, 100, 0}, {-10, -10, 0}, {1160, 640, 0}};
    EXPECT_EQ(Looker::seen, expected);

    // Also a copy of one that was moved since.
    window.FindChild("Hidden")->SetLocalPosition({7, 8, 0});
    Looker::seen.clear();
    window.Copy(&sheet.canvas);
    EXPECT_EQ(Looker::seen[0], Vec3(7, 8, 0));
    EXPECT_EQ(Looker::seen[3], expected[3]);
}

TEST(Canvas, Scales) {
    using Scaling = ui::Canvas::Scaling;
    struct Case {
        const char* rule;
        Vec2Int screen;
        Scaling scaling;
        float match = 0;
        Vec2 upright{0, 0};
        Vec2 size;
    };
    // The size is the screen divided by a scale, against 1920 x 1080 unless upright. In "between"
    // the width asks for 2 and the height for 1, and a match of 0.5 takes the root of 2: 3840 /
    // 1.4142 = 2715.29. Expand takes the smaller scale, so neither side falls below the reference:
    // upright, 0.5 wins over 0.625 and gives 1080 x 2400.
    const Case cases[] = {
        {.rule = "pixels", .screen = {800, 600}, .scaling = Scaling::Pixels, .size = {800, 600}},
        {.rule = "the width fits", .screen = {960, 720}, .scaling = Scaling::Match, .match = 0, .size = {1920, 1440}},
        {.rule = "the height fits", .screen = {960, 720}, .scaling = Scaling::Match, .match = 1, .size = {1440, 1080}},
        {.rule = "between",
         .screen = {3840, 1080},
         .scaling = Scaling::Match,
         .match = 0.5f,
         .size = {2715.29f, 763.68f}},
        {.rule = "wide: expands", .screen = {2520, 1080}, .scaling = Scaling::Expand, .size = {2520, 1080}},
        {.rule = "narrow: expands", .screen = {960, 720}, .scaling = Scaling::Expand, .size = {1920, 1440}},
        {.rule = "upright",
         .screen = {540, 1200},
         .scaling = Scaling::Expand,
         .upright = {1080, 1920},
         .size = {1080, 2400}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Sheet sheet;
        ui::Canvas& canvas = *sheet.canvas.GetComponent<ui::Canvas>();
        canvas.scaling = c.scaling;
        canvas.match = c.match;
        canvas.uprightReference = c.upright;
        // Has to come before Fit, which works from the screen as it is then.
        Screen::SetSize(c.screen);
        canvas.Fit();
        const RectTransform& rect = canvas.GetRect();
        EXPECT_LT(Distance(rect.Size(), c.size), 0.1f) << rect.Size().x << " " << rect.Size().y;
        EXPECT_LT(Distance(rect.WorldCorners()[2], Vec3(c.screen, 0)), 0.1f) << "its world is the screen's pixels";
        EXPECT_LT(Distance(rect.WorldCorners()[0], Zero), 0.1f);
    }
}

TEST(Canvas, KeepsClearOfNotches) {
    Sheet sheet;
    SceneObject& object = SceneObject::Create("safe", &sheet.canvas);
    object.AddComponent<SafeArea>();
    Screen::SetSafeArea({100, 20, 1100, 700});
    sheet.Frame();
    const RectTransform& rect = *object.GetComponent<RectTransform>();
    EXPECT_LT(Distance(rect.WorldCorners()[0], Vec3(100, 20, 0)), 0.01f);
    // The area is given by corner and size, so it ends at 100 + 1100 and 20 + 700.
    EXPECT_LT(Distance(rect.WorldCorners()[2], Vec3(1200, 720, 0)), 0.01f);
}

TEST(Layout, PutsChildrenSideBySide) {
    struct Case {
        const char* rule;
        std::function<void(Layout&)> set;
        std::vector<Vec2> corners;  // lower left, of children of 40 x 20, 60 x 30 and 40 x 20 in 200 x 100
        Vec2 size{200, 100};
    };
    using Direction = Layout::Direction;
    // The children take 140 of 200 in a row, so it begins at 30. A column of 70 in 100 has its top
    // at 85, and the first child below that at 65. Upwards, two cells of 80 fit side by side and
    // leave 20 at the left, while the single one in the last row stands at 60.
    const Case cases[] = {
        {"a row", [](Layout&) {}, {{30, 40}, {70, 35}, {130, 40}}},
        {"a column", [](Layout& l) { l.direction = Direction::Column; }, {{80, 65}, {70, 35}, {80, 15}}},
        {"with room, at the upper left",
         [](Layout& l) {
             l.spacing = {5, 0};
             l.padding = {10, 0, 0, 4};
             l.align = {0, 1};
         },
         {{10, 76}, {55, 66}, {120, 76}}},
        {"a grid of two columns",
         [](Layout& l) {
             l.direction = Direction::Grid;
             l.columns = 2;
             l.cell = {50, 20};
             l.align = {0, 1};
         },
         {{0, 80}, {50, 80}, {0, 60}}},
        {"upwards, its last row in the middle",
         [](Layout& l) {
             l.direction = Direction::Grid;
             l.cell = {80, 20};
             l.align = {0.5f, 0};
             l.growsUpwards = true;
         },
         {{20, 0}, {100, 0}, {60, 20}}},
        {"follows its children",
         [](Layout& l) {
             l.direction = Direction::Column;
             l.spacing = {0, 5};
             // 20 + 30 + 20 and two gaps of 5 make the height 80.
             l.fits = Fits::Height;
         },
         {{80, 60}, {70, 25}, {80, 0}},
         {200, 80}},
        {"all as wide as it is",
         [](Layout& l) {
             l.direction = Direction::Column;
             l.stretches = Layout::Stretches::Across;
         },
         {{0, 65}, {0, 35}, {0, 15}}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Sheet sheet;
        Layout& layout = sheet.Put<Layout>("layout", {0, 0, 200, 100});
        const Vec2 sizes[] = {{40, 20}, {60, 30}, {40, 20}};
        for (const Vec2& size : sizes) sheet.Put<RectTransform>("child", {0, 0, size.x, size.y}, &layout.Owner());
        // It is inactive and has no RectTransform, so it must take up no room. It comes last, and
        // so children 0 to 2 are those of the table.
        SceneObject::Create("hidden", &layout.Owner()).SetActive(false);
        c.set(layout);
        layout.Rebuild();
        const RectTransform& rect = *layout.GetComponent<RectTransform>();
        EXPECT_EQ(rect.Size(), c.size);
        for (size_t i = 0; i < 3; ++i) {
            const Vec3 corner =
                layout.Owner().Child(i).GetComponent<RectTransform>()->WorldCorners()[0] - rect.WorldCorners()[0];
            EXPECT_LT(Distance(corner, Vec3(c.corners[i], 0)), 0.01f) << i << ": " << corner.x << " " << corner.y;
        }
    }
}

TEST(Layout, LeavesOutTheDyingAndLetsChildrenMove) {
    Sheet sheet;
    Layout& layout = sheet.Put<Layout>("layout", {0, 0, 200, 100});
    SceneObject& first = sheet.Put<RectTransform>("first", {0, 0, 40, 20}, &layout.Owner()).Owner();
    SceneObject& second = sheet.Put<RectTransform>("second", {0, 0, 40, 20}, &layout.Owner()).Owner();
    sheet.Frame();
    // Two children of 40 begin at (200 - 80) / 2 = 60, so the second is at 100.
    EXPECT_EQ(second.LocalPosition().x, 100);
    second.SetLocalPosition({0, 300, 0});
    sheet.Frame();
    EXPECT_EQ(second.LocalPosition().y, 300) << "nothing has changed that it would have to follow";
    Destroy(&first);
    // Rebuilds in the same frame as Destroy, while the first child still exists. The second now
    // stands alone, at (200 - 40) / 2 = 80.
    layout.Rebuild();
    EXPECT_EQ(Vec2(second.LocalPosition()), Vec2(80, 40)) << "the other one is still there until the end of the frame";
}

}  // namespace
