/*
 * Follows text from its bytes to the picture its letters are drawn from. UTF-8 is split into
 * letters, a TextLayout reads the markup and places them in a box, a Font finds a glyph even where
 * its own face has none, and the LetterAtlas turns that glyph into distances to its edge. The Text
 * fixture adds its fonts to Assets before a test asks for them. Assets, Random and the atlas are
 * reached by static calls, so the tests seed first, or compare with an earlier Generation.
 */
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/core/random.h"
#include "engine/text/letter_atlas.h"
#include "engine/text/text.h"
#include "engine/text/text_layout.h"
#include "engine/text/utf8.h"

using namespace engine;

namespace {

class Text : public testing::Test {
protected:
    // The comma runs ListTextTypes first and drops its result, so the types are listed before the
    // JSON is handed on. The fonts under "others" step in for letters that a font's own face
    // lacks.
    Text()
        : _fonts((ListTextTypes(_types), R"({ "family": "Font", "entries": {
              "Title": { "face": "Bebas Neue", "style": "Bold", "others": ["Small", "Names"] },
              "Small": { "face": "Roboto Condensed", "style": "Bold", "others": ["Names"] },
              "Names": { "face": "Noto Sans CJK JP", "style": "Bold" } } })")) {}

    // The lines as a reader sees them, with | between.
    std::string Lines(const TextLayout& layout) {
        std::string lines;
        // An empty layout has no first letter to ask, hence the 0.
        float foot = layout.Letters().empty() ? 0 : layout.Letters()[0].at.y;
        for (const TextLayout::Letter& letter : layout.Letters()) {
            // A new line is known by a changed y, compared exactly, so letters of one line must
            // share the same y. A break at the very end leaves no mark: behind "three\n" no letter
            // follows.
            if (letter.at.y != foot) lines += "|";
            foot = letter.at.y;
            if (letter.letter != '\n') AppendLetter(lines, letter.letter);
        }
        return lines;
    }

    // The order of these members counts: _fonts is built with _types, and title and small look up
    // what _fonts has added.
    Types _types;
    AddedAssets _fonts;
    const Font& title = Assets::Get<Font>("Title");
    const Font& small = Assets::Get<Font>("Small");
};

TEST_F(Text, FollowsMarkupAndBreaksLines) {
    struct Case {
        const char* rule;
        std::string text;
        std::string lines;
        // Zero sets no edge: cases without a width are not wrapped, though wraps is true.
        float width = 0;
        bool wraps = true, markup = true;
    };
    // The damaged text is two literals because "\xc3b" would be read as one escape. Its two bad
    // bytes become two U+FFFD, and the b behind them is kept.
    const Case cases[] = {
        {"plain", "Back to work", "Back to work"},
        {"tags are no letters", "Wait <color=#FF0000>05</color>:<size=70%>00</size><b>!</b>", "Wait 05:00!"},
        {"what is no tag stays", "a < b <c> <color=nice>x</color> <size=-3>", "a < b <c> <color=nice>x <size=-3>"},
        {"a tag that nobody closes", "<color=red", "<color=red"},
        {"not asked for", "<b>x</b>", "<b>x</b>", 0, true, false},
        {"line breaks", "one<br>two\nthree\n", "one|two|three"},
        {"at spaces, which hang over the edge", "aaaa bbbb cccc", "aaaa bbbb |cccc", 160},
        {"a word that is too long is cut", "aaaaaaaaaaaa", "aaaaaaa|aaaaa", 120},
        {"not to be broken", "aaaa bbbb cccc", "aaaa bbbb cccc", 160, false},
        {"scripts without spaces", "你好你好你好", "你好你|好你好", 110},
        {"damaged text",
         "a\xff\xc3"
         "b",
         "a\uFFFD\uFFFDb"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        TextLayout layout;
        layout.Set(c.text, {.font = &small, .wraps = c.wraps, .markup = c.markup}, {0, 0, c.width, 0});
        EXPECT_EQ(Lines(layout), c.lines);
    }
}

TEST_F(Text, LooksAsMarkupSays) {
    TextLayout layout;
    // 50% of 40 makes b 20 high. Blue lies inside red, so c and d are blue until the first closing
    // tag. The size ends between them, while both colours are still open. The last size is
    // absolute: 20, not a share of 40.
    layout.Set("a<size=50%><color=#FF0000>b<color=blue>c</size>d</color></color><size=20><i>e",
               {.font = &small, .size = 40}, {});
    const auto& letters = layout.Letters();
    ASSERT_EQ(letters.size(), 5u);
    EXPECT_EQ(letters[0].size, 40);
    EXPECT_FALSE(letters[0].colour);
    EXPECT_EQ(letters[1].size, 20);
    EXPECT_EQ(letters[1].colour, (Colour{1, 0, 0, 1}));
    EXPECT_EQ(letters[2].colour, (Colour{0, 0, 1, 1}));
    EXPECT_EQ(letters[3].size, 40) << "tags may overlap";
    EXPECT_EQ(letters[3].colour, (Colour{0, 0, 1, 1}));
    EXPECT_EQ(letters[4].size, 20);
    EXPECT_TRUE(letters[4].isItalic);
}

TEST_F(Text, TakesTheLargestSizeThatFits) {
    const std::string text = "Uppercut: a fist from below. Works on ceilings too, but they hit back.";
    TextLayout layout;
    const TextSetting setting{.font = &small, .autoSize = {10, 60}};
    layout.Set(text, setting, {0, 0, 500, 120});
    const float size = layout.FontSize();
    EXPECT_GT(size, 20);
    EXPECT_LE(layout.Size().x, 500.1f);
    EXPECT_LE(layout.Size().y, 120.1f);
    // Without autoSize, 5% more must already be too high for the box. So the size found above is
    // within 5% of the largest one, not just some size that fits.
    layout.Set(text, {.font = &small, .size = size * 1.05f}, {0, 0, 500, 120});
    EXPECT_GT(layout.Size().y, 120);
    layout.Set("Hi", setting, {0, 0, 500, 120});
    EXPECT_EQ(layout.FontSize(), 60);
    layout.Set(text + text + text, setting, {0, 0, 50, 20});
    EXPECT_EQ(layout.FontSize(), 10) << "never smaller, fit or not";
}

TEST_F(Text, StandsWhereItIsToldTo) {
    const Rect box{10, 20, 300, 100};
    TextLayout layout;
    layout.Set("H", {.font = &title, .size = 50, .align = TextAlign::Left, .place = TextPlace::Middle}, box);
    EXPECT_FLOAT_EQ(layout.Letters()[0].at.x, 10);
    // A letter's y is the line it stands on, and CapitalHeight is a share of the font size. Half a
    // capital above that line must be the middle of the box, 20 + 100 / 2 = 70.
    EXPECT_NEAR(layout.Letters()[0].at.y + 50 * title.CapitalHeight() / 2, 70, 0.01f)
        << "the eye sees the capital's middle";
    layout.Set("H", {.font = &title, .size = 50, .align = TextAlign::Right, .place = TextPlace::Top}, box);
    EXPECT_NEAR(layout.Bounds().XMax(), 310, 0.01f);
    EXPECT_NEAR(layout.Bounds().YMax(), 120, 0.01f);
    layout.Set("H\nH", {.font = &title, .size = 30, .place = TextPlace::Bottom}, box);
    EXPECT_NEAR(layout.Bounds().y, 20, 0.01f);
    // There are three letters, H, the break and H, and so four places. Place 2 is before the lower
    // H; place 1 is the end of the upper line, before the break.
    EXPECT_EQ(layout.NearestPlace({0, 0}), 2u);
    EXPECT_EQ(layout.NearestPlace({310, 100}), 1u);
}

TEST_F(Text, OtherFontsStepIn) {
    EXPECT_EQ(title.Find('A').face, title.Find('B').face);
    EXPECT_NE(title.Find(U'好').face, title.Find('A').face);
    // Number 0 is the glyph a font shows for letters it lacks.
    EXPECT_NE(title.Find(U'好').number, 0u);
    EXPECT_LT(Kerning(title.Find('T'), title.Find('A')), -0.01f);
    // Kerning belongs to one face, so a pair from two faces has none.
    EXPECT_EQ(Kerning(title.Find('T'), title.Find(U'好')), 0);
}

// Keeps the atlas in plain memory, one byte a point, so that a test can read single distances. It
// must be LetterAtlas::Size wide, since Change and At both step from row to row by that.
struct Sheet {
    enum class Kind { Distance };
    Sheet(Vec2Int size, Kind) : bytes(static_cast<size_t>(size.x) * size.y) {}
    // The rows come packed, size.x bytes to a row, and go to the wider rows of the sheet.
    void Change(Vec2Int at, Vec2Int size, std::span<const uint8_t> rows) {
        for (int y = 0; y < size.y; ++y)
            for (int x = 0; x < size.x; ++x)
                bytes[static_cast<size_t>(at.y + y) * LetterAtlas::Size + at.x + x] =
                    rows[static_cast<size_t>(y) * size.x + x];
    }
    // Turns a place in the letter's own units into a share of the sheet. Height is flipped:
    // ink.place counts upwards and ink.part downwards, so YMax falls on part.y. The nearest lower
    // point is read, with no blending.
    uint8_t At(const LetterAtlas::Ink& ink, Vec2 place) const {  // from where the letter stands
        const float x = ink.part.x + (place.x - ink.place.x) / ink.place.width * ink.part.width;
        const float y = ink.part.y + (ink.place.YMax() - place.y) / ink.place.height * ink.part.height;
        return bytes[static_cast<size_t>(y * LetterAtlas::Size) * LetterAtlas::Size +
                     static_cast<size_t>(x * LetterAtlas::Size)];
    }
    std::vector<uint8_t> bytes;
};

// Names and messages of strangers are shown too.
TEST_F(Text, TakesWhateverSomebodyWrites) {
    // A literal "\0" would become an empty string, so the zero byte is made with a length.
    const std::string pieces[] = {"<b>",         "</b>",
                                  "<i>",         "<size=10000>",
                                  "<size=1%>",   "</size>",
                                  "<size=",      "<color=#12",
                                  "<color=red>", "</color>",
                                  "<br>",        "<",
                                  ">",           "\n",
                                  "\t",          "\xff",
                                  "\xe4\xb8",    "漢",
                                  "a",           "word ",
                                  "-",           std::string(1, '\0')};
    // A fixed seed gives the same texts on each run, so a failure can be repeated.
    Random::Seed(1);
    for (int round = 0; round < 400; ++round) {
        std::string text;
        // The upper end must be left out by Range, since std::size(pieces) would be an index past
        // the array.
        for (int i = Random::Range(0, 60); i > 0; --i)
            text += pieces[static_cast<size_t>(Random::Range(0, static_cast<int>(std::size(pieces))))];
        TextSetting setting{.font = &title, .size = 30};
        if (round % 3 == 0) setting.autoSize = {5, 60};
        TextLayout layout;
        const float width = Random::Range(-10.0f, 200.0f);
        layout.Set(text, setting, {0, 0, width, round % 5 == 0 ? 0 : 50.0f});
        // A letter costs at least one byte, even a damaged one, and tags only use bytes up.
        ASSERT_LE(layout.Letters().size(), text.size()) << text;
        // There is one more place than letters: the last is behind them all, and an empty text
        // still has place 0.
        for (size_t i = 0; i <= layout.Letters().size(); ++i) {
            const Vec2 place = layout.PlaceBefore(i);
            ASSERT_TRUE(std::isfinite(place.x) && std::isfinite(place.y)) << text;
            ASSERT_LE(layout.NearestPlace(place), layout.Letters().size());
        }
        ASSERT_TRUE(std::isfinite(layout.Bounds().x) && std::isfinite(layout.Size().y)) << text;
    }
}

TEST_F(Text, LettersAreDistancesToTheirEdge) {
    EXPECT_EQ(LetterAtlas::Find(title.Find(' ')), nullptr);
    const Glyph letter = title.Find('I');  // an upright beam
    const LetterAtlas::Ink ink = *LetterAtlas::Find(letter);
    const Sheet& sheet = LetterAtlas::AsPicture<Sheet>();
    // The ink reaches out by Reach beyond the letter, so the beam's edge is that far inside
    // ink.place.
    const float left = ink.place.x + LetterAtlas::Reach, middle = title.CapitalHeight() / 2;
    // The edge is 128, and the value changes by about 127 over one Reach: up inside, down outside.
    // Half a Reach outside is therefore near 64, and 0.95 of it near 7.
    EXPECT_NEAR(sheet.At(ink, {letter.width / 2, middle}), 128 + 127 * 0.06f / LetterAtlas::Reach, 20);
    EXPECT_NEAR(sheet.At(ink, {left, middle}), 128, 20);
    EXPECT_NEAR(sheet.At(ink, {left - LetterAtlas::Reach / 2, middle}), 64, 20);
    EXPECT_LT(sheet.At(ink, {left - LetterAtlas::Reach * 0.95f, middle}), 20);
    for (const float border : {0.0f, 0.25f, 0.5f}) {  // what is left out would not have been seen
        const LetterAtlas::Ink shown = ink.For(border);
        // A wider border keeps more around the letter, so the cut must lie further out: at most
        // 127, 64.5 and 2 for the three borders.
        EXPECT_LE(sheet.At(shown, {shown.place.x + 0.01f, middle}), 127 - 250 * border) << border;
        // The place and the part must be cut alike, or the same point would read another byte.
        EXPECT_NEAR(sheet.At(shown, {left, middle}), sheet.At(ink, {left, middle}), 10) << border;
    }

    // More letters than there is room for: it begins anew and goes on.
    const int before = LetterAtlas::Generation();
    const Font& names = Assets::Get<Font>("Names");
    for (char32_t c = 0x4e00; c < 0x4e00 + 900; ++c) ASSERT_NE(LetterAtlas::Find(names.Find(c)), nullptr);
    EXPECT_GT(LetterAtlas::Generation(), before);
    EXPECT_NE(LetterAtlas::Find(letter), nullptr);
}

TEST(Utf8, GoesBothWays) {
    const std::string text = "aé好😀";
    std::string copy;
    std::vector<size_t> places;
    // NextLetter moves at on by itself. The letters take 1, 2, 3 and 4 bytes, so places becomes 0,
    // 1, 3, 6.
    for (size_t at = 0; at < text.size();) {
        places.push_back(at);
        AppendLetter(copy, NextLetter(text, at));
    }
    EXPECT_EQ(copy, text);
    EXPECT_EQ(CountLetters(text), 4u);
    for (size_t i = 0, at = text.size(); at > 0; ++i) {
        at = PreviousLetter(text, at);
        EXPECT_EQ(at, places[places.size() - 1 - i]);
    }
    // A surrogate, a zero written too long, a number above U+10FFFF and a letter cut short. One
    // byte is skipped for each, so that what follows is read afresh and not swallowed.
    for (const char* const wrong : {"\xed\xa0\x80", "\xc0\x80", "\xf5\x80\x80\x80", "\xe5\xa5"}) {
        size_t at = 0;
        EXPECT_EQ(NextLetter(wrong, at), U'\uFFFD') << wrong;
        EXPECT_EQ(at, 1u);
    }
}

}  // namespace
