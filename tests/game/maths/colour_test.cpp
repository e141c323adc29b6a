/*
 * Checks colour helpers, the tint block of a control and four colour spaces against values worked
 * out by hand. Most checks build a colour, send it through one conversion and compare the result
 * channel by channel, and the round trips also come back to RGB, where rounding shows. The tests
 * share no state beyond the comparison helper, so they can run in any order.
 */
#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "game/maths/colour_extensions_controls.h"

using namespace game;

namespace {

// Alpha is compared as well, so a conversion that drops it fails here.
void ExpectColour(Colour got, Colour expected, float tolerance = 1e-5f) {
    EXPECT_NEAR(got.r, expected.r, tolerance);
    EXPECT_NEAR(got.g, expected.g, tolerance);
    EXPECT_NEAR(got.b, expected.b, tolerance);
    EXPECT_NEAR(got.a, expected.a, tolerance);
}

TEST(ColourExtensions, Changes) {
    using namespace ColourExtensions;
    const Colour red{1, 0, 0, 0.5f};
    struct Case {
        const char* rule;
        Colour got, expected;
    };
    // A turn of hue is 1, and it wraps. From red at 0, a shift of -0.25 lands on 0.75, halfway
    // between blue and magenta: {0.5, 0, 1}. In the case with all shifts the hue becomes green and
    // saturation and value fall to 0.5, so the largest channel is 0.5 and the others 0.25. Each
    // result but the first keeps the alpha 0.5 of red.
    const Case cases[] = {
        {"alpha", game::WithAlpha({0.2f, 0.4f, 0.6f, 1}, 0.5f), {0.2f, 0.4f, 0.6f, 0.5f}},
        {"value", game::WithValue(red, 0.5f), {0.5f, 0, 0, 0.5f}},
        {"hue back by a quarter turn", WithHueShift(red, -0.25f), {0.5f, 0, 1, 0.5f}},
        {"a whole turn", WithHueShift(red, 1), red},
        {"all shifts", WithHSVShift(red, 1 / 3.0f, -0.5f, -0.5f), {0.25f, 0.5f, 0.25f, 0.5f}},
        {"inverted", Inverted(red, true), {0, 1, 1, 0.5f}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        ExpectColour(c.got, c.expected);
    }
    EXPECT_FLOAT_EQ(GetLuminance({1, 1, 1, 1}), 1);
    // Red sits in the highest byte and alpha in the lowest. The cast lets the value be compared as
    // unsigned, since a strong red sets the top bit.
    EXPECT_EQ(static_cast<uint32_t>(ToInt({1, 0, 0, 1})), 0xFF0000FFu);
    // 0.5 * 255 is 127.5 and must round up to 0x80; cutting it off would give 0x7F.
    EXPECT_EQ(static_cast<uint32_t>(ToInt({0.5f, 0.5f, 0.5f, 0.5f})), 0x80808080u);
    EXPECT_EQ(ToHex({1, 0, 0, 0}), "FF000000");
}

TEST(ColourExtensions, ControlColours) {
    engine::ColourBlock block;
    block.selectedColour = {1, 0, 0, 1};
    EXPECT_EQ(ColourExtensions::Duplicated(block).selectedColour, block.selectedColour);
    // Channels are multiplied one by one, alpha too: 1 * 0.5 gives 0.5 and the zeros stay.
    EXPECT_EQ(ColourExtensions::Mulitplied(block, {0.5f, 1, 1, 1}).selectedColour, (engine::Colour{0.5f, 0, 0, 1}));
    EXPECT_EQ(ColourExtensions::WithDefaultValues(block).selectedColour, engine::Colour());
}

TEST(HSVColour, FromAndToRGB) {
    struct Case {
        Colour colour;
        float hue, saturation, value;
    };
    // Grey and black have no hue, and black no saturation either, so both must give 0 and not a
    // division by zero. The last case has red as its largest channel and more blue than green: (0
    // - 0.5) / 6 is -1/12, which wraps to 11/12.
    const Case cases[] = {{{0, 1, 0}, 1 / 3.0f, 1, 1},
                          {{0, 0, 1}, 2 / 3.0f, 1, 1},
                          {{0.5f, 0.5f, 0.5f}, 0, 0, 0.5f},
                          {{0, 0, 0}, 0, 0, 0},
                          {{1, 0, 0.5f}, 11 / 12.0f, 1, 1}};
    for (const Case& c : cases) {
        const HSVColour hsv(c.colour);
        EXPECT_NEAR(hsv.H(), c.hue, 1e-5f);
        EXPECT_FLOAT_EQ(hsv.S(), c.saturation);
        EXPECT_FLOAT_EQ(hsv.V(), c.value);
        ExpectColour(hsv.ToRGB(), c.colour);
    }
    EXPECT_NEAR(HSVColour("#FF8000").H(), 128 / 255.0f / 6, 1e-5f);
    // Four digits fail by their length. The next text has the right length, so there it is the
    // digits that fail.
    EXPECT_THROW(HSVColour("#FF80"), engine::ArgumentOutOfRangeError);
    EXPECT_THROW(HSVColour("FF80XY"), engine::FormatError);
    EXPECT_EQ(HSVColour(0.25f, 1, 0.5f).ToString(), "H:0.25 S:1 V:0.5");
}

TEST(HSVColour, BlendsTheShorterWay) {
    const HSVColour middle = HSVColour::Lerp({0.95f, 1, 1}, {0.05f, 1, 1}, 0.5f);
    // The hue crosses the end of the circle, so 0 and 1 are both right answers. A plain average
    // would give 0.5, the opposite colour.
    EXPECT_LT(std::min(middle.H(), 1 - middle.H()), 1e-4f);
    // A colour with value 0 shows neither hue nor saturation, so both come from the other end and
    // only the value is blended.
    const HSVColour fromBlack = HSVColour::Lerp({0.7f, 1, 0}, {0.2f, 0.8f, 1}, 0.5f);
    EXPECT_FLOAT_EQ(fromBlack.H(), 0.2f);
    EXPECT_FLOAT_EQ(fromBlack.S(), 0.8f);
    EXPECT_FLOAT_EQ(fromBlack.V(), 0.5f);
}

TEST(ColourSpaces, ThereAndBack) {
    const XYZColour white(Colour{1, 1, 1});
    EXPECT_FLOAT_EQ(white.X(), 0.95f);
    EXPECT_FLOAT_EQ(white.Y(), 1);
    EXPECT_FLOAT_EQ(white.Z(), 1.088f);
    // Red and blue come back as 0.999, not 1: the two conversions are not exact inverses.
    ExpectColour(white.ToRGB(), {0.999f, 1, 0.999f});
    EXPECT_NEAR(LABColour(Colour{1, 1, 1}).L(), 100, 1e-3f);
    EXPECT_NEAR(LABColour(Colour{0, 0, 0}).L(), 0, 1e-3f);
    for (const Colour colour : {Colour{0.8f, 0.3f, 0.1f, 0.4f}, Colour{0.1f, 0.2f, 0.9f}, Colour{0.3f, 0.9f, 0.5f}}) {
        // The wider tolerance covers the loss on the way there and back. The first colour has an
        // alpha of 0.4, which must survive too.
        ExpectColour(LABColour(colour).ToRGB(), colour, 0.006f);
        ExpectColour(HCLColour(colour).ToRGB(), colour, 0.006f);
        ExpectColour(ColourPair({0, 0, 0}, colour).LerpHCL(1), colour, 0.006f);
    }
    // Hue is in degrees here. The shorter way from 10 to 350 passes 0, a quarter of it is 5
    // degrees back, and the result stays above 360 instead of wrapping to 5.
    EXPECT_FLOAT_EQ(HCLColour::Lerp({10, 1, 1, 1}, {350, 1, 1, 1}, 0.25f).H(), 365);
}

}  // namespace
