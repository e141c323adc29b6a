/*
 * Checks the random helpers, the shuffle bag and the noise. The helpers share one global generator
 * state, so many tests seed it, save it or put it back to get known draws. ExpectUnitDraw searches
 * for a state that gives a wanted draw and DrawsSince counts how far the state has moved; the
 * replay test builds on the count, the weight test on the wanted draw. Larger samples check
 * statistics, distances and smoothness where no single value can be known.
 */
#include <gtest/gtest.h>

#include <map>

#include "game/maths/cardinal_extensions.h"
#include "game/maths/float_range.h"
#include "game/maths/geometry/shapes.h"
#include "game/maths/int_range.h"
#include "game/maths/random/random_utils.h"
#include "game/maths/random/scrolling_noise.h"
#include "game/maths/random/temporary_random.h"

using namespace game;
using engine::Random;
using engine::Vec2;
using engine::Vec3;

namespace {

// A generator state whose next unit draw is the lowest, the highest or any given one.
void ExpectUnitDraw(float wanted, float tolerance = 1e-4f) {
    // Tries one seed after another until the first draw fits, then puts back the state from before
    // that draw, so the caller's next draw is the one wanted. With the default tolerance a value
    // at either end takes some 10000 seeds on average. The wanted value has to lie between 0 and
    // 1, since nothing else ends the search.
    for (int seed = 0;; ++seed) {
        Random::Seed(seed);
        const Random::State state = Random::GetState();
        if (std::fabs(Random::Unit() - wanted) > tolerance) continue;
        Random::SetState(state);
        return;
    }
}

// Goes back to the earlier state and draws until the present one is reached again, which also
// leaves the generator where it was. The count is right as long as each draw moves the state by
// the same step as Unit. The limit of 100000 ends the search when the present state does not
// follow from the earlier one.
int DrawsSince(const Random::State& before) {
    const Random::State now = Random::GetState();
    Random::SetState(before);
    int draws = 0;
    for (; Random::GetState() != now && draws < 100000; ++draws) Random::Unit();
    return draws;
}

// Both co-op devices must draw the same numbers for the same things, so the count is part of each operation.
TEST(RandomUtils, OneStateReplaysEveryDraw) {
    using namespace RandomUtils;
    using Numbers = std::vector<float>;
    const auto listed = [](const auto& values) {
        Numbers numbers;
        for (const auto value : values) numbers.push_back(static_cast<float>(value));
        return numbers;
    };
    const auto parts = [](const auto& vector) {
        Numbers numbers;
        for (int i = 0; i < vector.length(); ++i) numbers.push_back(vector[i]);
        return numbers;
    };
    const std::vector<int> choices = {1, 2, 3, 4, 5}, none;
    // Not const, because Choose may change the list: in ChoosesByWeight a -1 comes back as no less
    // than 0.
    std::vector<float> weights = {1, 2, 3, 4, 5, 6, 7, 8};
    const std::vector<Cardinal8> excluded = {Cardinal8::East};
    // For operations whose number of draws depends on the numbers drawn; no real count is
    // negative.
    constexpr int Varies = -1;
    struct Case {
        const char* operation;
        int draws;
        std::function<Numbers()> run;
    };
    // Seven from five choices: the first cycle takes four draws for five elements, the second two
    // more, together 6. SeedList fills its entries up to the one asked for, so index 4 costs five
    // draws. The lambdas hold references to the lists above and must not outlive this test.
    const Case cases[] = {
        {"Choose", 1, [&] { return Numbers{1.0f * Choose(choices)}; }},
        {"ChooseOne", 1, [&] { return Numbers{1.0f * ChooseOne(choices)}; }},
        {"ChooseExluding", 1, [&] { return Numbers{1.0f * ChooseExluding(choices, none)}; }},
        {"Choose by weight", 1, [&] { return Numbers{1.0f * Choose(choices, weights)}; }},
        {"Choose 7 of 5: the last of a cycle needs no chance", 6, [&] { return listed(Choose(7, choices)); }},
        {"ChooseSet", 5, [&] { return listed(ChooseSet(5, choices)); }},
        {"ChooseEnumValue", 1, [&] { return Numbers{1.0f * static_cast<int>(ChooseEnumValue<Cardinal8>())}; }},
        {"ChooseEnumValue by weight", 1,
         [&] { return Numbers{1.0f * static_cast<int>(ChooseEnumValue<Cardinal8>(weights))}; }},
        {"ChooseEnumValueExluding", 1,
         [&] { return Numbers{1.0f * static_cast<int>(ChooseEnumValueExluding<Cardinal8>(excluded))}; }},
        {"CoinToss", 1, [&] { return Numbers{CoinToss() ? 1.0f : 0}; }},
        {"DiceRoll", 1, [&] { return Numbers{1.0f * DiceRoll()}; }},
        {"Chance", 1, [&] { return Numbers{Chance(0.5f) ? 1.0f : 0}; }},
        {"GetRandomCharacters", 8, [&] { return listed(*GetRandomCharacters(8, true, true, true)); }},
        {"GetRandomVector2", 2, [&] { return parts(GetRandomVector2()); }},
        {"GetRandomVector3", 3, [&] { return parts(GetRandomVector3()); }},
        {"GetRandomVector4", 4, [&] { return parts(GetRandomVector4()); }},
        {"GetRandomYRotation", 1, [&] { return parts(GetRandomYRotation()); }},
        {"GetGassianValue", Varies, [&] { return Numbers{GetGassianValue(0, 1)}; }},
        {"GetGaussianRange", Varies, [&] { return Numbers{GetGaussianRange(-1, 1, 0, 1)}; }},
        {"OnUnitCircleOnPlane", 3, [&] { return parts(OnUnitCircleOnPlane(engine::Up)); }},
        {"InsideUnitCircleOnPlane", 4, [&] { return parts(InsideUnitCircleOnPlane(engine::Up)); }},
        {"OnCircle", 3, [&] { return parts(OnCircle(engine::One, 2, engine::Up)); }},
        {"InsideCircle", 4, [&] { return parts(InsideCircle(engine::One, 2, engine::Up)); }},
        {"OnUnitSphereCap", 3,
         [&] {
             return parts(OnUnitSphereCap({1, 1, 0}, 50));
         }},
        {"InsideBounds", 3,
         [&] {
             return parts(InsideBounds({{1, 2, 3}, {1, 1, 1}}));
         }},
        {"InsideBox", 3,
         [&] {
             return parts(InsideBox(Box3({1, 2, 3}, {1, 1, 1})));
         }},
        {"FloatRange", 1, [&] { return Numbers{FloatRange(2, 9).ChosenValue()}; }},
        {"IntRange", 1, [&] { return Numbers{1.0f * IntRange(2, 9).ChosenValue()}; }},
        {"SeedList", 5, [&] { return Numbers{SeedList(1000).GetValue(4)}; }},
        {"ScrollingNoise", 3, [&] { return Numbers{ScrollingNoise(true).GetValue(0, 1, 2)}; }},
        {"points with room around them", Varies,
         [&] {
             return parts(Noise::SampleUniformPoissonDiscInCircle({0, 0}, 3, 1).back());
         }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.operation);
        for (int seed = 0; seed < 20; ++seed) {
            // Both runs begin from the same state; besides equal results they must leave equal
            // states behind, or later draws would drift apart on the two devices.
            Random::Seed(seed);
            const Random::State state = Random::GetState();
            const Numbers first = c.run();
            const Random::State after = Random::GetState();
            Random::SetState(state);
            EXPECT_EQ(c.run(), first);
            EXPECT_EQ(Random::GetState(), after);
            EXPECT_TRUE(c.draws == Varies || DrawsSince(state) == c.draws);
        }
    }
    Random::Seed(7);
    // Separate declarators fix the order of the draws. Calls written as arguments of one
    // constructor could be evaluated in any order, so x and z might swap from one compiler to
    // another.
    const float x = Random::Unit(), y = Random::Unit(), z = Random::Unit();
    Random::Seed(7);
    EXPECT_EQ(GetRandomVector3(), Vec3(x, y, z)) << "x is drawn first";
}

TEST(RandomUtils, ChoosesByWeight) {
    struct Case {
        std::vector<float> weights;
        float draw;
        int expected;
    };
    // With weights 0, 2, 0, 1 the sum is 3. A draw of 0.5 lands at 1.5, within the 2 of index 1;
    // 0.7 lands at 2.1 and goes to index 3. Draws of 0 and 1 check the ends, where a weight of 0
    // or less must not be picked.
    const Case cases[] = {{{0, 2, 0, 1}, 0, 1},
                          {{0, 2, 0, 1}, 0.5f, 1},
                          {{0, 2, 0, 1}, 0.7f, 3},
                          {{0, 2, 0, 1}, 1, 3},
                          {{-1, 0, 4, 0}, 0, 2}};
    for (const Case& c : cases) {
        std::vector<float> weights = c.weights;
        ExpectUnitDraw(c.draw);
        EXPECT_EQ(RandomUtils::Choose(std::vector<int>{0, 1, 2, 3}, weights), c.expected) << c.draw;
        EXPECT_GE(weights[0], 0);
    }
    std::vector<float> none = {0, -1};
    EXPECT_THROW(RandomUtils::Choose(std::vector<int>{0, 1}, none), engine::Error);
    EXPECT_THROW(RandomUtils::Choose(std::vector<int>()), engine::ArgumentOutOfRangeError);
    EXPECT_THROW(RandomUtils::ChooseExluding(std::vector<int>{1, 1}, std::vector<int>{1}), engine::Error);
    EXPECT_EQ(RandomUtils::ChooseExluding(std::vector<int>{1, 2, 1}, std::vector<int>{1}), 2);
}

TEST(FloatRange, DrawsNeverLeaveIt) {
    // With a draw of 1, min + (max - min) can miss max by rounding: from -1 to 0.1 it gives about
    // 0.10000002 in float. The last pair runs backwards and must still end at its second number.
    for (const auto& [min, max] : {std::pair(-1.0f, 0.1f), {-1.0f, 0.7f}, {0.7f, -1.0f}}) {
        Random::SetState({0, 0, 0, 0xFFFFE000u});  // draws exactly 1
        EXPECT_EQ(FloatRange(min, max).ChooseRandom(), max);
    }
}

TEST(RandomUtils, Texts) {
    EXPECT_FALSE(RandomUtils::GetRandomCharacters(8, false, false, false));
    EXPECT_EQ(RandomUtils::GetRandomCharacters(0, true, false, false), "");
    EXPECT_EQ(RandomUtils::GetRandomCharacters(50, true, false, false)->find_first_not_of("0123456789"),
              std::string::npos);
}

TEST(RandomUtils, NormalNumbers) {
    Random::Seed(1);
    double sum = 0, squares = 0;
    int beyond3 = 0;
    const int count = 300000;
    for (int i = 0; i < count; ++i) {
        const double value = static_cast<double>(RandomUtils::GetGassianValue(5, 2));
        sum += value;
        squares += (value - 5) * (value - 5);
        // 6 is three deviations of 2, and a normal distribution leaves about 0.27 percent beyond
        // that on both sides together.
        beyond3 += std::fabs(value - 5) > 6;
    }
    EXPECT_NEAR(sum / count, 5, 0.02);
    EXPECT_NEAR(squares / count, 4, 0.05);
    EXPECT_NEAR(beyond3 / static_cast<double>(count), 0.0027, 0.0005);
    for (int i = 0; i < 100; ++i) EXPECT_LE(std::fabs(RandomUtils::GetGaussianRange(-1, 1, 0, 1)), 1);
    // With deviation 0 the value stays at 0 and could not reach 3 to 4, so the lower bound comes
    // back instead of an endless search.
    EXPECT_EQ(RandomUtils::GetGaussianRange(3, 4, 0, 0), 3) << "none can fit";
    EXPECT_THROW(RandomUtils::GetGaussianRange(2, 1, 0, 1), engine::ArgumentError);
}

TEST(RandomUtils, Places) {
    for (int i = 0; i < 100; ++i) {
        const Vec3 on = RandomUtils::OnUnitCircleOnPlane({0, 3, 0});
        EXPECT_NEAR(engine::Length(on), 1, 1e-5f);
        EXPECT_NEAR(on.y, 0, 1e-5f);
        // 30 is the full opening of the cap, so a direction lies at most 15 degrees from the axis;
        // the rest is rounding.
        EXPECT_LE(engine::Angle(RandomUtils::OnUnitSphereCap({0, -1, 0}, 30), {0, -1, 0}), 15.01f);
    }
    EXPECT_EQ(RandomUtils::InsideUnitCircleOnPlane(engine::Zero), engine::Zero);
}

TEST(TemporaryRandom, LeavesTheSequenceAlone) {
    Random::Seed(3);
    const float first = Random::Unit(), second = Random::Unit();
    Random::Seed(3);
    EXPECT_EQ(Random::Unit(), first);
    const Random::State state = RandomUtils::GetNewRandomStateFromSeed(9);
    float inState, inSeed;
    {
        auto scope = MiscExtensions::UseTemporarily(state);
        inState = Random::Unit();
        // Ends the first scope before the next begins, so the seeded one saves and restores the
        // outer sequence, which then goes on with second.
        scope.Dispose();
        const TemporaryRandomSeed seeded(9);
        inSeed = Random::Unit();
    }
    EXPECT_EQ(inState, inSeed);
    EXPECT_EQ(Random::Unit(), second);
    SeedList seeds(1000);
    const float fourth = seeds[4];
    EXPECT_EQ(seeds.Count(), 5);
    EXPECT_EQ(seeds.GetValue(4), fourth);
    seeds.SetCount(2);
    EXPECT_EQ(seeds.Count(), 2);
}

TEST(ShuffleBag, OnceACycleAndNeverTwiceInARow) {
    for (int size = 2; size < 6; ++size) {
        ShuffleBag<> bag(1, size);
        int last = 1;  // the first one of the list never comes first
        for (int cycle = 0; cycle < 300; ++cycle) {
            std::set<int> seen;
            for (int i = 0; i < size; ++i) {
                const int next = bag.GetNext();
                // Inside a cycle the set finds repeats; this finds one across the border between
                // two cycles.
                ASSERT_TRUE(i > 0 || next != last);
                seen.insert(next);
                last = next;
            }
            ASSERT_EQ(seen.size(), static_cast<size_t>(size));
        }
    }
}

TEST(ShuffleBag, FewElements) {
    ShuffleBag<char> two({'A', 'B'});
    std::string drawn;
    // With two elements nothing is left to chance: A may not start, so B does, and after A the
    // next cycle must start with B again.
    for (int i = 0; i < 5; ++i) drawn += two.GetNext();
    EXPECT_EQ(drawn, "BABAB");
    ShuffleBag<char> added;
    EXPECT_THROW(added.GetNext(), engine::Error);
    added.AddRange(std::string("xy"));
    EXPECT_EQ(added.GetNext(), 'y');
    EXPECT_EQ(added.GetNext(), 'x');
    EXPECT_FALSE(ShuffleBag<bool>({true, false}).GetNext());
    EXPECT_THROW(ShuffleBag<>(5, 3).GetNext(), engine::Error);
    EXPECT_EQ(EnumShuffleBag<Cardinal4>({Cardinal4::Up, Cardinal4::Left}).NumChoices(), 2);
}

// ---- noise

TEST(Noise, KnownPlaces) {
    EXPECT_EQ(Noise::GetPerlin(0.5f), 0);
    EXPECT_EQ(Noise::GetPerlin(1.0f), 0);
    EXPECT_EQ(Noise::GetNormalizedPerlin(0.5f), 0.5f);
    EXPECT_FLOAT_EQ(Noise::GetPerlin(0.75f), -1);
    EXPECT_FLOAT_EQ(Noise::GetPerlin(1.25f), 1);
    EXPECT_FLOAT_EQ(Noise::GetPerlin(3.25f), Noise::GetPerlin(3.25f + 128));
    EXPECT_FLOAT_EQ(Noise::GetFractalBrownianMotion(3.3f, 1), Noise::GetPerlin(3.3f) / 2);
    EXPECT_EQ(Noise::GetFractalBrownianMotion(3.3f, 0), 0);
}

TEST(Noise, IsSmoothAndBounded) {
    Vec3 place(-4, 2, 1);
    float last = Noise::GetPerlin(place), last2 = Noise::GetPerlin(Vec2(place));
    for (int i = 0; i < 20000; ++i) {
        // The step is about 0.0018 long, so a limit of 0.02 allows slopes but not jumps at cell
        // borders; the 20000 steps cross x = 0 too.
        place += Vec3(0.001f, 0.0007f, 0.0013f);
        const float now = Noise::GetPerlin(place), now2 = Noise::GetPerlin(Vec2(place));
        ASSERT_LE(std::fabs(now), 1.1f);
        ASSERT_LT(std::fabs(now - last), 0.02f);
        ASSERT_LT(std::fabs(now2 - last2), 0.02f);
        last = now;
        last2 = now2;
    }
}

TEST(Noise, SpreadsPoints) {
    Random::Seed(5);
    Noise::PointGrid grid;
    const std::vector<Vec2> points = Noise::SampleUniformPoissonDiscInCircle({3, 4}, 5, 0.8f, 30, &grid);
    EXPECT_GT(points.size(), 70u);
    for (size_t i = 0; i < points.size(); ++i) {
        EXPECT_LE(engine::Distance(points[i], {3, 4}), 5.0001f);
        for (size_t j = 0; j < i; ++j) ASSERT_GE(engine::Distance(points[i], points[j]), 0.8f);
    }
    // A cell has room for one point, so equal counts mean that no point was lost or overwritten in
    // the grid.
    EXPECT_EQ(static_cast<size_t>(std::count_if(grid.cells.begin(), grid.cells.end(), [](auto& c) { return c; })),
              points.size());
    EXPECT_EQ(Noise::SampleUniformPoissonDiscInRectangle({1, 0}, {1, 9}, 1).size(), 1u);
    EXPECT_THROW(Noise::SampleUniformPoissonDiscInRectangle({0, 0}, {1, 1}, 0), engine::ArgumentError);
    EXPECT_THROW(Noise::SampleUniformPoissonDiscInRectangle({5, 0}, {1, 1}, 1), engine::ArgumentError);
}

}  // namespace
