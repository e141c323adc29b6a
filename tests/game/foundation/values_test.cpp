/*
 * Checks small value types and helpers: enum stepping and parsing, a growable bit mask, a
 * countdown timer, tuples, rectangles and a few free functions. The mask and timer tests start a
 * Headless world, since one reads a mask from asset data and the other asks what happened in the
 * current frame. The remaining tests work on plain values.
 */
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "game/foundation/extensions/bit_mask.h"
#include "game/foundation/extensions/misc_extensions_values.h"
#include "game/foundation/extensions/rect_extensions.h"
#include "game/foundation/float_time_scale_pair.h"
#include "game/foundation/timer.h"
#include "game/foundation/tuple.h"
#include "tests/headless.h"

using namespace engine;
using tests::Headless;

namespace game {

enum class Side { Left, Top, Right, Bottom };
ENUM_NAMES(Side, Left, Top, Right, Bottom)
enum class Odd { Below = -1, First = 0, AlsoFirst = 0 };
// Two names share 0 and one value is negative, so there are three names, two of them not below
// zero, and two distinct values.
ENUM_NAMES(Odd, Below, First, AlsoFirst)

TEST(EnumUtils, CountsStepsAndParses) {
    EXPECT_EQ(EnumUtils::GetCount<Side>(), 4);
    EXPECT_EQ(EnumUtils::GetNextValueWrapped(Side::Bottom), Side::Left);
    EXPECT_EQ(EnumUtils::GetNextValueWrapped(Side::Left), Side::Top);
    EXPECT_EQ(EnumUtils::GetPreviousValueWrapped(Side::Left), Side::Bottom);
    EXPECT_EQ(EnumUtils::GetCount<Odd>(), 3);
    EXPECT_EQ(EnumUtils::CountPositive<Odd>(), 2);
    EXPECT_EQ(EnumUtils::CountUnique<Odd>(), 2);
    Side side = Side::Left;
    EXPECT_TRUE(EnumUtils::TryParse("Right", side));
    EXPECT_EQ(side, Side::Right);
    // Digits are read as the underlying value, so "1" is Top.
    EXPECT_TRUE(EnumUtils::TryParse("1", side));
    EXPECT_EQ(side, Side::Top);
    // Names must match in case, and a failed parse leaves the variable as it was.
    for (const char* const wrong : {"right", "", "1x", "Up"}) EXPECT_FALSE(EnumUtils::TryParse(wrong, side)) << wrong;
    EXPECT_EQ(side, Side::Top);
}

struct Switches : Asset {
    // The name given here is the key that the data further down uses for the mask.
    DESIGNED(Switches, flags)
    BitMask flags;
};

TEST(BitMask, KeepsFlags) {
    // The type must be registered before data of its family is loaded.
    Headless world({.types = {[](Types& types) { types.Add<Switches>(); }}});
    BitMask mask(10, true);
    EXPECT_EQ(mask.CountTrueFlags(), 10);
    mask.SetAllFlags(false);
    EXPECT_TRUE(mask.HasFlag(3)) << "it is there, though not set";
    EXPECT_FALSE(mask.GetFlag(3));
    // Index 12 needs 13 flags, so the mask grows from 10 to 13.
    mask.SetFlag(12, true, /*expandIfNecessary*/ true);
    EXPECT_EQ(mask.NumFlags(), 13);
    EXPECT_TRUE(mask.GetFlag(12));
    EXPECT_FALSE(mask.GetFlagIfItExists(-1));
    try {
        // Without the third argument the mask does not grow, and valid indices end at 12.
        mask.SetFlag(13, true);
        FAIL();
    } catch (const IndexOutOfRangeError& error) {
        EXPECT_STREQ(error.what(), "Invalid index (13) for BitMask of length: 13");
    }
    const AddedAssets data(
        R"({ "family": "Switches", "entries": { "Few": { "flags": { "_numFlags": 20, "_bytes": [2] } } } })");
    // Bits count from the lowest, so the byte 2 sets flag 1. Twenty flags would need three bytes;
    // those left out read as false.
    const BitMask& few = Assets::Get<Switches>("Few").flags;
    EXPECT_TRUE(few.GetFlagIfItExists(1));
    EXPECT_FALSE(few.GetFlagIfItExists(9)) << "the data has no byte for it";

    BitMask copy = mask;
    copy.InvertFlag(12);
    EXPECT_TRUE(mask.GetFlag(12));

    BitMask eight(8, true);
    // Both sizes fit in one byte. Shrinking hides the upper four bits without clearing them, so
    // growing again brings them back.
    eight.Resize(4);
    EXPECT_EQ(eight.CountTrueFlags(), 4);
    eight.Resize(8);
    EXPECT_EQ(eight.CountTrueFlags(), 8) << "the last byte was kept";
    EXPECT_EQ(BitMask({true, false, true}).ToArray(), (std::vector<bool>{true, false, true}));

    // The enum's values serve as indices: flags 1 and 3 are set here, and 0 and 3 after the two
    // changes below.
    BitMask sides = BitMask::EnumMask({Side::Top, Side::Bottom});
    EXPECT_EQ(sides.GetTrueEnumFlags<Side>(), (std::vector<Side>{Side::Top, Side::Bottom}));
    sides.SetEnumFlags(false, {Side::Top});
    sides.InvertEnumFlag(Side::Left);
    EXPECT_TRUE(sides.GetEnumFlag(Side::Left));
    EXPECT_FALSE(sides.GetEnumFlagIfItExists(Side::Top));
}

TEST(Timer, CountsDown) {
    Headless world;
    Timer none(-3);
    EXPECT_TRUE(none.HasFinished());
    // A timer that starts finished did not finish in this frame.
    EXPECT_FALSE(none.HasFinishedThisFrame());
    Timer timer = 1.0f;
    EXPECT_FALSE(timer.Update(0.4f));
    EXPECT_FALSE(timer.Update(0.4f));
    EXPECT_FLOAT_EQ(timer.ProportionElapsed(), 0.8f);
    // Returns true on reaching or crossing zero. The rest is not clamped: 1 - 3 * 0.4 leaves -0.2.
    EXPECT_TRUE(timer.Update(0.4f));
    EXPECT_NEAR(timer, -0.2f, 1e-6f);
    timer.Reset();
    EXPECT_TRUE(timer.HasFinishedThisFrame()) << "a reset does not undo what happened";
    EXPECT_EQ(timer.ToString(), "1");
    world.Frame(0.25f);
    EXPECT_FALSE(timer.HasFinishedThisFrame());
    // With no argument it takes the frame's own 0.25 seconds.
    timer.Update();
    EXPECT_FLOAT_EQ(timer.TimeRemaining(), 0.75f);
    EXPECT_TRUE(timer.Update(0.75f)) << "exactly the rest";
}

TEST(Tuple, HasTwoNamesForEach) {
    Tuple<int, std::string, float> tuple(1, "two", 3);
    const auto copy = tuple;
    tuple.SetY("2");
    EXPECT_EQ(tuple.Second(), "2");
    EXPECT_EQ(copy.Second(), "two");
    EXPECT_EQ((Tuple<int, int, int, int>(1, 2, 3, 4).W()), 4);
    EXPECT_FALSE(GameObjectIntPair().GameObject());
    EXPECT_EQ(GameObjectIntPair().Number(), 0);
    EXPECT_EQ(FieldsOf<GameObjectFloatPair>().size(), 2u);
    EXPECT_EQ(FloatTimeScalePair(2, true) + 1, 3);
}

TEST(RectExtensions, ChangedCopies) {
    using namespace RectExtensions;
    const Rect rect = {1, 2, 10, 20};
    EXPECT_EQ(WithX(rect, 5), (Rect{5, 2, 10, 20}));
    EXPECT_EQ(WithHeight(rect, 5), (Rect{1, 2, 10, 5}));
    // Moves the rectangle and keeps its size: half of 10 and 20 puts the corner at -5, -10.
    EXPECT_EQ(WithCenter(rect, {0, 0}), (Rect{-5, -10, 10, 20}));
    // Widths are taken as given, even though 4 + 8 exceeds the 10 available. The second part
    // starts at 1 + 4 = 5.
    EXPECT_EQ(DivideHorizontally(rect, {4, 8}), (std::vector<Rect>{{1, 2, 4, 20}, {5, 2, 8, 20}}));
    EXPECT_TRUE(RectExtensions::Contains(rect, rect, false));
    EXPECT_TRUE(RectExtensions::Contains(rect, {1, 2, 5, 5}, false));
    EXPECT_FALSE(RectExtensions::Contains(rect, {0, 2, 5, 5}, true));
    // The right edge would be 5 + 7 = 12, past 1 + 10 = 11.
    EXPECT_FALSE(RectExtensions::Contains(rect, {5, 2, 7, 5}, true));
}

TEST(MiscExtensions, PlainValues) {
    using namespace MiscExtensions;
    // The lower bound belongs to the range, the upper one does not.
    EXPECT_TRUE(IsBetween(5, 5, 10));
    EXPECT_FALSE(IsBetween(10, 5, 10));
    EXPECT_TRUE(ContainsCaseInsensitive("Hello", "hELL"));
    EXPECT_TRUE(ContainsCaseInsensitive("Élan", "él"));
    EXPECT_TRUE(ContainsCaseInsensitive("", ""));
    EXPECT_FALSE(ContainsCaseInsensitive("Hello", "help"));
    // Two hex digits per byte; the bytes not given are zero.
    EXPECT_EQ(ToStringUnformatted({0xAB, 1}), "ab010000000000000000000000000000");
    // (15 - 10) / 20 = 0.25 and (20 - 0) / 10 = 2, so points outside are not clamped.
    EXPECT_EQ(GetNormalizedPosition({10, 0, 20, 10}, {15, 20}), Vec2(0.25f, 2));
}

}  // namespace game
