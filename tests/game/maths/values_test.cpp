/*
 * Pins down the arithmetic of the number, vector, direction, mask and matrix helpers by their
 * results on chosen inputs, with an eye to bounds, ties, zeros and negative values. Rows of plain
 * numbers go through Expect, which compares them as doubles; results of other types are compared
 * in the tests themselves, exactly or within a tolerance. The tests pass nothing to each other,
 * and the one on anchors builds a headless world because it needs an engine object.
 */
#include <gtest/gtest.h>

#include "game/maths/cardinal_extensions.h"
#include "game/maths/float_modifier.h"
#include "game/maths/layer_mask_extensions.h"
#include "game/maths/math_utils.h"
#include "game/maths/quaternion_extensions.h"
#include "game/maths/rect_transform_extensions_ranges.h"
#include "game/maths/vector_extensions.h"
#include "tests/headless.h"

using namespace game;
using engine::Quat;
using engine::Vec2;
using engine::Vec3;

namespace {

struct Numbers {
    const char* rule;
    double got, expected;
};
// A failure is reported from inside this loop, so the rule text is what tells the rows apart.
// Whole-number results must be made double by the caller (a cast or * 1.0), since braces refuse
// the narrowing from int.
void Expect(std::initializer_list<Numbers> all) {
    for (const Numbers& n : all) EXPECT_NEAR(n.got, n.expected, 1e-4) << n.rule;
}

// ---- ranges

TEST(FloatRange, Answers) {
    // The flat range has no width to divide by, and its proportion is 0. For half, the whole
    // number 3 is first clamped to 2.5 and then cut to 2, so the result can lie below the range: 0
    // becomes 0.5 and then 0.
    const FloatRange range(0, 10), flat(2, 2), half(0.5f, 2.5f);
    Expect({{"proportion of a flat range", flat.GetProportion(5.0f), 0},
            {"proportion is clamped", range.GetProportion(15.0f), 1},
            {"value is clamped", range.GetValue(-1), 0},
            {"a whole number is cut off after clamping", static_cast<double>(half.Clamp(0)), 0},
            {"", static_cast<double>(half.Clamp(3)), 2},
            {"", half.Clamp(3.0f), 2.5}});
    EXPECT_TRUE(range.Contains(10));
    EXPECT_TRUE(half.Contains(0.7f));
    EXPECT_FALSE(range.InRange(10.1f));
}

TEST(FloatRange, KeepsItsChoiceUntilAnEndIsSet) {
    FloatRange range(0, 1000);
    // Copied before the first choice is made, so the copy has to draw for itself. The wide range
    // makes an equal draw very unlikely.
    const FloatRange copy = range;
    const float chosen = range.ChosenValue();
    EXPECT_EQ(range.ChosenValue(), chosen);
    EXPECT_NE(copy.ChosenValue(), chosen);
    // Setting an end drops the remembered choice, and the next ChosenValue draws afresh.
    range.SetMin(1);
    EXPECT_NE(range.ChosenValue(), chosen);
}

TEST(IntRange, Answers) {
    // The middle of 0 to 5 is 2.5 and that of 0 to 3 is 1.5; both go to the even 2. The average of
    // -3 and 4 must keep its half, so it can't be a whole-number division.
    Expect({{"halves to even", IntRange(0, 5).GetValue(0.5f) * 1.0, 2},
            {"halves to even", IntRange(0, 3).GetValue(0.5f) * 1.0, 2},
            {"rounds down", IntRange(0, 10).Clamp(3.7f) * 1.0, 3},
            {"", IntRange(0, 10).Clamp(-2.5f) * 1.0, 0},
            {"", IntRange(-3, 4).AverageValue(), 0.5}});
    EXPECT_EQ(IntRange(1, 4).GetValues(true), (std::vector<int>{1, 2, 3, 4}));
    // Without the ends, 1 to 4 leaves 2 and 3, and two neighbours leave nothing. Ends in the wrong
    // order throw instead of giving an empty list.
    EXPECT_EQ(IntRange(1, 4).GetValues(false), (std::vector<int>{2, 3}));
    EXPECT_TRUE(IntRange(2, 3).GetValues(false).empty());
    EXPECT_THROW(IntRange(3, 1).GetValues(true), engine::ArgumentOutOfRangeError);
    std::set<int> drawn;
    // With 200 draws, missing one of three numbers is practically impossible. The comparison of
    // sets also catches a draw outside 1 to 3.
    for (int i = 0; i < 200; ++i) drawn.insert(IntRange(1, 3).ChooseRandom());
    EXPECT_EQ(drawn, (std::set<int>{1, 2, 3}));
}

TEST(FloatModifier, ProcessesAndTells) {
    using M = FloatModifier;
    struct Case {
        M::OperationType operation;
        M::OperandType operand;
        float value, of10;
        const char *shortLabel, *longLabel;
    };
    // A percentage is first taken of the number being processed, and the result is then the
    // operand. So multiplying 10 by 50% is 10 * 5 = 50, not 5, and dividing it by 25% is 10 / 2.5
    // = 4.
    const Case cases[] = {
        {M::OperationType::Add, M::OperandType::Constant, 5, 15, "+ 5", "Add 5"},
        {M::OperationType::Add, M::OperandType::Percentage, 50, 15, "+ 50%", "Add 50%"},
        {M::OperationType::Subtract, M::OperandType::Constant, 0, 10, "- 0", "Subtract 0"},
        {M::OperationType::Multiply, M::OperandType::Percentage, 50, 50, "X 50%", "Multiply by 50%"},
        {M::OperationType::Divide, M::OperandType::Percentage, 25, 4, "\u00F7 25%", "Divide by 25%"},
        {M::OperationType::RaiseToPower, M::OperandType::Constant, 2, 100, "^ 2", "Raise to the power of 2"},
    };
    for (const Case& c : cases) {
        const M modifier(c.operation, c.operand, c.value);
        EXPECT_FLOAT_EQ(modifier.Process(10), c.of10);
        EXPECT_EQ(modifier.GetShortLabel(), c.shortLabel);
        EXPECT_EQ(modifier.GetLongLabel(), c.longLabel);
    }
    // FormatValue formats its argument, not the modifier's own 0; the operand type supplies the
    // percent sign. A lone zero before the point is dropped, but 0 itself stays.
    const M percentage(M::OperationType::Add, M::OperandType::Percentage, 0);
    const std::pair<float, const char*> formats[] = {{0, "0%"},    {0.5f, ".5%"},      {12.25f, "12.25%"},
                                                     {3.0f, "3%"}, {-1.05f, "-1.05%"}, {0.07f, ".07%"}};
    for (const auto& [value, text] : formats) EXPECT_EQ(percentage.FormatValue(value), text);
}

// ---- scalars

TEST(MathUtils, Wraps) {
    using namespace MathUtils;
    // For whole numbers both bounds belong to the range, so its length is high - low + 1. With 0
    // to 4 that is 5, and -6 + 10 gives 4.
    const std::tuple<int, int, int, int> wholes[] = {
        {3, 0, 2, 0}, {-1, 0, 2, 2}, {5, 0, 4, 0}, {-6, 0, 4, 4}, {7, 5, 6, 5}};
    for (const auto& [value, low, high, expected] : wholes) EXPECT_EQ(Wrap(value, low, high), expected) << value;
    // The remainder in C++ keeps the sign of the dividend: -4 % 3 is -1, which has to be lifted by
    // 3 to give the index 2.
    const std::tuple<int, int, int> indices[] = {{-1, 3, 2}, {-3, 3, 0}, {-4, 3, 2}, {7, 3, 1}, {0, 1, 0}};
    for (const auto& [value, count, expected] : indices) EXPECT_EQ(WrapIndex(value, count), expected) << value;
    EXPECT_THROW(WrapIndex(0, 0), engine::ArgumentError);
    EXPECT_THROW(Wrap(0, 1, 0), engine::ArgumentError);
    // Here the length is high - low, so 5 in 0 to 4 gives 1, where the whole-number version above
    // gives 0. Wrap01 takes -1 to 1, not to 0.
    Expect({{"", Wrap(360.0f, 0.0f, 360.0f), 0},
            {"", Wrap(-90.0f, 0.0f, 360.0f), 270},
            {"the upper bound is left out", Wrap(5.0f, 0.0f, 4.0f), 1},
            {"", Wrap01(1.25f), 0.25},
            {"", Wrap01(-0.25f), 0.75},
            {"", Wrap01(-1.0f), 1}});
}

TEST(MathUtils, Formulas) {
    using namespace MathUtils;
    Expect({{"", PowerLerp(0, 10, 0.5f, 2), 2},
            {"", MidpointLerp(0, 2, 10, 0.75f), 6},
            {"", Map(15, 0, 10, 0, 1), 1},
            {"", MapUnclamped(15, 0, 10, 0, 1), 1.5},
            {"both input ends the same", Map(5, 3, 3, 7, 9), 7},
            {"", GetLogarithmicVolume(0.5f), 0.247084},
            {"", GetLogarithmicVolume(-1), 0},
            {"", GetLogarithmicVolume(2), 1},
            {"", GetLinearVolume(GetLogarithmicVolume(0.3f)), 0.3},
            {"", LinearToDecibel(0), -144},
            {"", DecibelToLinear(-20), 0.1},
            {"halves to even", RoundToNearest(5.0f, 2.0f), 4},
            {"halves to even", RoundToNearest(7.0f, 2.0f), 8},
            {"", RoundToNearest(45, 90) * 1.0, 0},
            {"", RoundToNearest(135, 90) * 1.0, 180},
            {"", CeilToNearest(-7, 5) * 1.0, -5},
            {"", FloorToNearest(-7, 5) * 1.0, -10},
            {"", AngleDistanceSigned(350, 10), -20},
            {"", AngleDistance(10, 350), 20},
            {"", ReduceLength(-3, 1), -2},
            {"", AngleFromOppositeAndHypotenuse(1, 2), 30},
            {"", AdjacentFromOppositeAndAngle(1, 45), 1},
            {"", ATanH(0), 0},
            {"", ATanH(TanH(0.4f)), 0.4},
            {"", ASinH(SinH(-0.4f)), -0.4},
            {"", ACosH(CosH(0.4f)), 0.4},
            {"", ASec(Sec(0.4f)), 0.4},
            {"", ACot(Cot(0.4f)), 0.4},
            {"", ACosec(Cosec(0.4f)), 0.4},
            {"", ASecH(SecH(0.4f)), 0.4},
            {"", ACotH(CotH(0.4f)), 0.4},
            {"", ACosecH(CosecH(0.4f)), 0.4}});
    // The index is checked by the way there and back, so the layout in memory may change as long
    // as both functions agree on it. The sizes 4 and 5 are enough to undo it; a size of zero
    // throws.
    const int index = Get1DArrayIndex(1, 2, 3, 4, 5);
    EXPECT_EQ(Get3DArrayIndex(index, 4, 5), engine::Vec3Int(1, 2, 3));
    EXPECT_THROW(Get2DArrayIndex(1, 0), engine::ArgumentError);
}

// ---- vectors and directions

TEST(VectorExtensions, Angles) {
    struct Case {
        Vec2 vector;
        float antiClockwise, clockwise;
        Cardinal4 four;
        Cardinal8 eight;
    };
    // The flat vector is measured anticlockwise from up and the one with three parts clockwise, so
    // the two columns add up to 360; straight up is 360 in one and 0 in the other. A vector
    // without length counts as up. Diagonals lie halfway between two of the four directions, and
    // these go to the vertical one. The negative zero matters because an arctangent can answer 180
    // or -180 depending on the sign of a zero.
    const Case cases[] = {
        {{0, 1}, 360, 0, Cardinal4::Up, Cardinal8::North},
        {{1, 0}, 270, 90, Cardinal4::Right, Cardinal8::East},
        {{0, -1}, 180, 180, Cardinal4::Down, Cardinal8::South},
        {{-1, 0}, 90, 270, Cardinal4::Left, Cardinal8::West},
        {-Vec2(0, 1), 180, 180, Cardinal4::Down, Cardinal8::South},  // x is a negative zero
        {{0, 0}, 360, 0, Cardinal4::Up, Cardinal8::North},
        {{1, 1}, 315, 45, Cardinal4::Up, Cardinal8::NorthEast},
        {{-1, -1}, 135, 225, Cardinal4::Down, Cardinal8::SouthWest},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << c.vector.x << " " << c.vector.y);
        EXPECT_NEAR(VectorExtensions::Angle(c.vector), c.antiClockwise, 1e-3f);
        EXPECT_NEAR(VectorExtensions::Angle(ToVector3(c.vector)), c.clockwise, 1e-3f);
        EXPECT_EQ(VectorExtensions::ToCardinal4(c.vector), c.four);
        EXPECT_EQ(VectorExtensions::ToCardinal8(c.vector), c.eight);
    }
    // Each of the eight directions reaches 22.5 degrees to either side, so 22.4 to the left of up
    // is still north.
    const float nearlyEighth = 22.4f * engine::DegToRad;
    EXPECT_EQ(VectorExtensions::ToCardinal8({-std::sin(nearlyEighth), std::cos(nearlyEighth)}), Cardinal8::North);
    EXPECT_LT(engine::Distance(VectorExtensions::SnapToCardinal4({1, -1}), Vec2(0, -1)), 1e-5f);
    // A positive turn is clockwise: up becomes right.
    EXPECT_LT(engine::Distance(VectorExtensions::Rotated({0, 1}, 90), Vec2(1, 0)), 1e-5f);
}

TEST(VectorExtensions, Components) {
    const Vec3 v(1, 2, 3);
    EXPECT_EQ(WithY(v, 9), Vec3(1, 9, 3));
    EXPECT_EQ(PlusZ(v, 1), Vec3(1, 2, 4));
    EXPECT_EQ(MultiplyY(v, 2), Vec3(1, 4, 3));
    // To is the way from the first point to the second: 2 - 1, 2 - 2, 2 - 3.
    EXPECT_EQ(To(v, Vec3(2, 2, 2)), Vec3(1, 0, -1));
    EXPECT_EQ(VectorExtensions::Rounded(Vec3(0.5f, 1.5f, -0.5f)), Vec3(0, 2, 0));
    EXPECT_EQ(VectorExtensions::Floored(Vec2(-0.5f, 1.5f)), Vec2(-1, 1));
    // Too short to have a usable direction, so it becomes zero instead of being stretched to 7.
    EXPECT_EQ(VectorExtensions::WithMagnitude({0.000005f, 0, 0}, 7), engine::Zero);
    // With the bounds the wrong way round, the lower one is tried first: 4 is below 5 and becomes
    // 5, while 6 passes it, is above 3 and becomes 3.
    EXPECT_EQ(VectorExtensions::Clamp({4, 6, 4}, {5, 5, 5}, {3, 3, 3}), Vec3(5, 3, 5));
    EXPECT_TRUE(HasNaNComponent({0, std::nanf(""), 0}));
    EXPECT_FALSE(HasNaNComponent({engine::Infinity, 0, 0}));
}

TEST(CardinalExtensions, Turns) {
    using namespace CardinalExtensions;
    EXPECT_EQ(RotatedClockwise(Cardinal4::Left, 1), Cardinal4::Up);
    // A negative count turns the other way, and counts beyond a full turn wrap: five anticlockwise
    // steps equal one.
    EXPECT_EQ(RotatedClockwise(Cardinal4::Up, -1), Cardinal4::Left);
    EXPECT_EQ(RotatedClockwise(Cardinal8::NorthWest, 2), Cardinal8::NorthEast);
    EXPECT_EQ(RotatedAntiClockwise(Cardinal4::Up, 5), Cardinal4::Left);
    EXPECT_EQ(Reverse(Cardinal4::Left), Cardinal4::Right);
    // Each of these diagonals falls to its neighbour on the anticlockwise side.
    EXPECT_EQ(ToCardinal4(Cardinal8::NorthWest), Cardinal4::Left);
    EXPECT_EQ(ToCardinal4(Cardinal8::NorthEast), Cardinal4::Up);
    EXPECT_EQ(Angle(Cardinal8::NorthWest), 315);
    EXPECT_EQ(ToVector3XZ(Cardinal4::Down), Vec3(0, 0, -1));
    EXPECT_NEAR(ToVector(Cardinal8::NorthWest).x, -0.70710677f, 1e-6f);
    EXPECT_THROW(ToVector(static_cast<Cardinal4>(4)), engine::ArgumentError);
}

TEST(LayerMaskExtensions, Sets) {
    using namespace LayerMaskExtensions;
    EXPECT_EQ(GetLayers(engine::LayerMask::All()).size(), 32u);
    EXPECT_EQ(GetLayers({0x80000001u}), (std::vector<int>{0, 31}));
    EXPECT_TRUE(Contains(engine::LayerMask::All(), 31));
    EXPECT_TRUE(Contains({1}, 32)) << "begins again at 0";
    // Naming a layer twice must not change the result: bit 3 is 8, and adding it twice would make
    // 16. Likewise, taking out a layer that isn't set leaves the mask alone.
    EXPECT_EQ(With({}, std::vector<int>{3, 3}).bits, 8u);
    EXPECT_EQ(WithOut({8}, 2).bits, 8u);
    EXPECT_EQ(WithOut(WithAll({}), 0).bits, ~1u);
    EXPECT_EQ(LayersToString({}), "");
}

TEST(RectTransformExtensions, AnchorsAsRanges) {
    // Has to stand before the transform is added, and outlives the reference to it.
    tests::Headless world;
    engine::RectTransform& rect = tests::Add<engine::RectTransform>();
    rect.SetAnchorMin({0.1f, 0.2f});
    rect.SetAnchorMax({0.3f, 0.4f});
    const FloatRange across = RectTransformExtensions::GetHorizontalAnchor(rect),
                     up = RectTransformExtensions::GetVerticalAnchor(rect);
    Expect(
        {{"left", across.Min(), 0.1}, {"right", across.Max(), 0.3}, {"low", up.Min(), 0.2}, {"high", up.Max(), 0.4}});
}

TEST(QuaternionExtensions, RotationsAndMatrices) {
    using namespace QuaternionExtensions;
    const Quat yaw = engine::Euler(0, 90, 0), pitch = engine::Euler(90, 0, 0);
    const Vec3 v(1, 2, 3);
    // The added rotation is applied first, so the order of the arguments matters. Subtracting
    // undoes it from that same side.
    EXPECT_LT(engine::Distance(AddRotation(yaw, pitch) * v, yaw * (pitch * v)), 1e-5f);
    EXPECT_LT(engine::Angle(SubtractRotation(AddRotation(yaw, pitch), pitch), yaw), 0.1f);
    EXPECT_TRUE(IsValid(engine::QuatXYZW(0, 0, 0, 1)));
    // A rotation has length 1; 1.01 is already too far off, and so is 0.
    EXPECT_FALSE(IsValid(engine::QuatXYZW(0, 0, 0, 1.01f)));
    EXPECT_FALSE(IsValid(engine::QuatXYZW(0, 0, 0, 0)));
    EXPECT_LT(engine::Distance(GetForwardVector(Reflect(yaw, engine::Right)), -engine::Right), 1e-5f);
    // Uneven scales show whether the rotation is read with the scale divided out; otherwise the
    // axes would keep lengths of 2, 3 and 4.
    const engine::Mat4 m = engine::TRS(v, yaw, {2, 3, 4});
    EXPECT_EQ(MatrixExtensions::GetTranslation(m), v);
    EXPECT_LT(engine::Distance(MatrixExtensions::GetScale(m), Vec3(2, 3, 4)), 1e-5f);
    EXPECT_LT(engine::Angle(MatrixExtensions::GetRotation(m), yaw), 0.1f);
}

}  // namespace
