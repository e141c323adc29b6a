/*
 * Paints small trees of pictures, masks and labels and reads back what Painter has put into its
 * list: how many batches, what area they cover, their colour and the list's version. Several tests
 * keep one Painter over many calls of Paint, because what it reuses or makes anew only shows
 * against the call before. FindAt is asked about points inside and outside the masks, since what
 * is cut away must not be touched either. Labels and text in the world are checked by their
 * measures.
 */
#include "engine/ui/painter.h"

#include <gtest/gtest.h>

#include "engine/core/tween.h"
#include "engine/text/letter_atlas.h"
#include "engine/text/utf8.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/mask.h"
#include "engine/ui/text_in_world.h"
#include "tests/engine/ui/sheet.h"

using namespace engine;
using tests::Sheet;

namespace {

size_t Batches(const Painter& painter) {
    return static_cast<size_t>(std::count_if(painter.list.batches.begin(), painter.list.batches.end(),
                                             [](const FlatBatch& batch) { return !batch.indices.empty(); }));
}

// Only corners that an index uses count, so leftover vertices don't widen the box. With nothing
// drawn the start values remain, and the width comes out negative.
Rect Covered(const Painter& painter) {
    Vec2 low(Infinity), high(-Infinity);
    for (const FlatBatch& batch : painter.list.batches)
        for (const uint32_t index : batch.indices) {
            low = glm::min(low, Vec2(batch.vertices[index].position));
            high = glm::max(high, Vec2(batch.vertices[index].position));
        }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

TEST(Painter, TakesFewBatchesInTheRightOrder) {
    Sheet sheet;
    const Picture* const skill = Assets::Find<Picture>("punch");
    // The panels are 90 wide and 100 apart, so none covers another, and thirty graphics fit into
    // three batches: tiles, icons, letters.
    for (int i = 0; i < 10; ++i) {
        ui::Image& panel = sheet.Put<ui::Image>("panel", {static_cast<float>(i) * 100, 0, 90, 90});
        panel.SetPicture(Assets::Find<Picture>("tile"));
        sheet.Put<ui::Image>("icon", {10, 10, 50, 50}, &panel.Owner()).SetPicture(const_cast<Picture*>(skill));
        sheet.Put<Label>("label", {0, 0, 90, 40}, &panel.Owner()).SetText("12");
    }
    Painter painter;
    painter.Paint(sheet.canvas);
    EXPECT_EQ(Batches(painter), 3u);
    EXPECT_EQ(painter.list.batches[1].picture, &skill->Texture());
    EXPECT_EQ(painter.list.batches[2].kind, FlatBatch::Kind::Text);

    // One more panel over it all must not slip below the letters.
    sheet.Put<ui::Image>("veil", {0, 0, 1000, 100}).SetPicture(Assets::Find<Picture>("tile"));
    painter.Paint(sheet.canvas);
    EXPECT_EQ(Batches(painter), 4u);
}

TEST(Painter, MakesNothingAnewWithoutNeed) {
    // Counts how often the letters are written, because the list's version also goes up after a
    // mere move.
    struct Counted : Label {
        int drawn = 0;
        void Draw(FlatBatch& batch) override {
            ++drawn;
            Label::Draw(batch);
        }
    };
    Sheet sheet([](Types&) {});
    Counted& label = sheet.Put<Counted>("label", {0, 0, 500, 100});
    label.SetAutoSize(10, 60);
    label.SetOutline(0.2f, {});
    label.SetText("Uppercut: a <color=red>fist</color> from below. Works on ceilings too, but they hit back.");
    Painter painter;
    painter.Paint(sheet.canvas);
    const uint64_t version = painter.list.version;
    painter.Paint(sheet.canvas);
    EXPECT_EQ(painter.list.version, version);
    label.Owner().SetLocalPosition({50, 50, 0});
    painter.Paint(sheet.canvas);
    EXPECT_GT(painter.list.version, version);
    EXPECT_EQ(label.drawn, 1) << "it was moved, not written anew";
    // The automatic letter size depends on the rectangle, so a new width has to write the letters
    // again.
    label.GetRect().SetSizeDelta({400, 100});
    painter.Paint(sheet.canvas);
    EXPECT_EQ(label.drawn, 2);
}

TEST(Painter, CutsAndFades) {
    Sheet sheet;
    FadeGroup& group = sheet.canvas.AddComponent<FadeGroup>();
    group.alpha = 0.5f;
    Mask& window = sheet.Put<Mask>("window", {100, 100, 200, 100});
    // From the sheet's corner the window spans 100 to 300 by 100 to 200, and inner 150 to 450 by
    // 50 to 150. What both let through is 150 to 300 by 100 to 150.
    Mask& inner = sheet.Put<Mask>("inner", {50, -50, 300, 100}, &window.Owner());
    ui::Image& image = sheet.Put<ui::Image>("image", {-500, -500, 2000, 2000}, &inner.Owner());
    Painter painter;
    painter.Paint(sheet.canvas);
    const Rect sheetRect = sheet.canvas.GetComponent<RectTransform>()->LocalRect();
    const Rect covered = Covered(painter);
    // Vertices count from the canvas's own origin, so the place of its lower left corner is taken
    // off first.
    EXPECT_NEAR(covered.x - sheetRect.x, 150, 0.01f);
    EXPECT_NEAR(covered.y - sheetRect.y, 100, 0.01f);
    EXPECT_NEAR(covered.width, 150, 0.01f);
    EXPECT_NEAR(covered.height, 50, 0.01f);
    // The top byte is the alpha: 0.5 * 255 = 127.5, rounded up.
    EXPECT_EQ(painter.list.batches[0].vertices[0].colour >> 24, 128u);
    std::vector<FlatGraphic*> found;
    // At 140 the point is in the window but left of inner; at 160 it is in both.
    painter.FindAt({sheetRect.x + 140, sheetRect.y + 120}, found);
    EXPECT_TRUE(found.empty()) << "nor can it be touched there";
    painter.FindAt({sheetRect.x + 160, sheetRect.y + 120}, found);
    EXPECT_EQ(found, std::vector<FlatGraphic*>{&image});
    group.alpha = 0;
    painter.Paint(sheet.canvas);
    EXPECT_EQ(Batches(painter), 0u);
}

TEST(Painter, CutsAnewWhenAMaskChanges) {
    Sheet sheet;
    Mask& window = sheet.Put<Mask>("window", {100, 100, 200, 100});
    sheet.Put<ui::Image>("image", {-500, -500, 2000, 2000}, &window.Owner());
    Painter painter;
    const auto paint = [&] {
        painter.Paint(sheet.canvas);
        return Covered(painter);
    };
    const Rect first = paint();
    window.Owner().SetLocalPosition(window.Owner().LocalPosition() + Right * 30.0f);
    EXPECT_NEAR(paint().x, first.x + 30, 0.01f);
    window.GetComponent<RectTransform>()->SetSizeDelta({150, 100});
    const Rect smaller = paint();
    EXPECT_NEAR(smaller.width, 150, 0.01f);
    const auto isThere = [&](Vec2 point) {
        std::vector<FlatGraphic*> found;
        painter.FindAt(point, found);
        return !found.empty();
    };
    const Vec2 corner(smaller.x + 3, smaller.y + 3);
    EXPECT_TRUE(isThere(corner));
    // The corner's arc has its centre at (40, 40), and the tested point at (3, 3) is about 52 away
    // from it, so it is cut off. This is a plain field without a setter, so Paint itself has to
    // notice the change.
    window.corners = 40;
    paint();
    EXPECT_FALSE(isThere(corner));
}

TEST(Image, FillsAndSlices) {
    using Fills = ui::Image::Fills;
    struct Case {
        Fills fills;
        float amount;
        Rect covered;  // of 100 x 60
    };
    // Places count from the lower left, so Clockwise at 0.25 is the upper right quarter, starting
    // from the top. At 0.9 it lacks just a wedge left of the top, which a bounding box can't show.
    // Always ignores the amount.
    const Case cases[] = {
        {Fills::Always, 0.5f, {0, 0, 100, 60}},       {Fills::Right, 0.25f, {0, 0, 25, 60}},
        {Fills::Left, 0.25f, {75, 0, 25, 60}},        {Fills::Up, 0.5f, {0, 0, 100, 30}},
        {Fills::Down, 0.5f, {0, 30, 100, 30}},        {Fills::Clockwise, 0.25f, {50, 30, 50, 30}},
        {Fills::Anticlockwise, 0.5f, {0, 0, 50, 60}}, {Fills::Clockwise, 0.9f, {0, 0, 100, 60}},
    };
    Sheet sheet;
    ui::Image& image = sheet.Put<ui::Image>("image", {0, 0, 100, 60});
    Painter painter;
    for (const bool isSliced : {false, true}) {
        image.SetPicture(isSliced ? Assets::Find<Picture>("tile") : nullptr);
        for (const Case& c : cases) {
            SCOPED_TRACE(static_cast<int>(c.fills));
            image.SetFills(c.fills);
            image.SetAmount(c.amount);
            // Painting a single graphic gives places from its own corner, so nothing has to be
            // taken off here.
            painter.Paint(image);
            const Rect covered = Covered(painter);
            EXPECT_NEAR(covered.x, c.covered.x, 0.01f);
            EXPECT_NEAR(covered.y, c.covered.y, 0.01f);
            EXPECT_NEAR(covered.width, c.covered.width, 0.01f);
            EXPECT_NEAR(covered.height, c.covered.height, 0.01f);
        }
    }
}

TEST(Interface, HasWhatTheProgramAsksForByName) {
    Sheet sheet;
    EXPECT_NE(Assets::Find<Font>("Fonts & Materials/Oswald Bold SDF"), nullptr);
    for (const int number : {100, 172, 200, 221})
        EXPECT_NE(Assets::Find<Picture>("skill/" + std::to_string(number)), nullptr) << number;
    EXPECT_EQ(sheet.TakeErrors(), std::vector<std::string>());
}

TEST(Label, MeasuresAndCounts) {
    Sheet sheet;
    Label& label = sheet.Put<Label>("label", {0, 0, 300, 50});
    label.SetText("<color=#FF0000>12</color> <size=50%>coins</size>");
    // Tags are no letters but the space is one: "12 coins" makes 2 + 1 + 5.
    EXPECT_EQ(label.LetterCount(), 8);
    const float usual = label.PreferredSize().x;
    // Twice the width means that the size was 36 before, and that the 50% within the text grows
    // along.
    label.SetFontSize(72);
    EXPECT_NEAR(label.PreferredSize().x, 2 * usual, 0.1f);
    label.SetFits(Fits::Both);
    EXPECT_NEAR(label.GetRect().Size().x, 2 * usual, 0.1f) << "right straight after the change";
    label.SetText("1");
    EXPECT_LT(label.GetRect().Size().x, usual);
    label.SetVisibleLetters(0);
    Painter painter;
    painter.Paint(label);
    EXPECT_EQ(Batches(painter), 0u);
}

// They all share one picture. When it is full, it begins anew in the middle of a frame.
TEST(Label, KeepsItsLettersWhenManyNewOnesCome) {
    struct Asked : Label {
        using Label::IsOutOfDate;
    };
    Sheet sheet;
    Asked& first = sheet.Put<Asked>("first", {0, 0, 100, 100});
    first.SetText("A");
    SceneObject& other = SceneObject::Create("Other");
    other.AddComponent<ui::Canvas>().Fit();
    Label& second = sheet.Put<Label>("second", {0, 0, 1000, 700}, &other);
    // This frame writes the A, so that the new letters can make its place in the shared picture
    // stale. If 900 of them did not fill that picture, the rest would prove nothing, hence the
    // ASSERT below.
    sheet.Frame();
    const int before = LetterAtlas::Generation();
    std::string names;
    for (char32_t letter = 0x4e00; letter < 0x4e00 + 900; ++letter) AppendLetter(names, letter);
    second.SetText(names);
    sheet.Frame();
    ASSERT_GT(LetterAtlas::Generation(), before);
    EXPECT_FALSE(first.IsOutOfDate());
}

TEST(TextInWorld, IsAsLargeAsItsUnitsSay) {
    Sheet sheet;
    TextInWorld& text = tests::Add<TextInWorld>("number");
    text.Owner().SetPosition({5, 3, 0});
    text.SetFont(Assets::Find<Font>("Bebas Neue"));
    text.SetFontSize(10);
    text.SetText("14");
    const Bounds bounds = text.WorldBounds();
    EXPECT_NEAR(bounds.centre.x, 5, 0.01f);
    EXPECT_NEAR(bounds.Size().y, 1, 0.01f) << "ten times a tenth";
    // The height is font size times characterSize: 10 * 0.1 = 1 before, 20 * 0.2 = 4 now.
    text.characterSize = 0.2f;
    text.SetFontSize(20);
    EXPECT_NEAR(text.WorldBounds().Size().y, 4, 0.01f);
}

}  // namespace
