#include <gtest/gtest.h>

#include <map>

#include "game/maths/cardinal_extensions.h"
#include "game/maths/random/noise.h"
#include "game/maths/random/random_utils.h"
#include "game/maths/random/seed_list.h"
#include "game/maths/random/temporary_random.h"

using namespace game;
using engine::Random;
using engine::Vec2;
using engine::Vec3;

namespace {

// A generator state whose next unit draw is the lowest, the highest or any given one.
void ExpectUnitDraw(float wanted, float tolerance = 1e-4f) {
    for (int seed = 0;; ++seed) {
        Random::Seed(seed);
        const Random::State state = Random::GetState();
        if (std::fabs(Random::Unit() - wanted) > tolerance) continue;
        Random::SetState(state);
        return;
    }
}

TEST(RandomUtils, OneStateReplaysEveryDraw) {
    const auto drawAll = [] {
        std::vector<float> drawn;
        const auto note = [&](auto... values) { (drawn.push_back(static_cast<float>(values)), ...); };
        const std::vector<int> choices = {1, 2, 3, 4, 5};
        std::vector<float> weights = {1, 2, 3, 4, 5};
        note(RandomUtils::Choose(choices));
        note(RandomUtils::DiceRoll());
        note(RandomUtils::Choose(choices, weights));
        for (const int i : RandomUtils::Choose(7, choices)) note(i);
        for (const int i : RandomUtils::ChooseSet(5, choices)) note(i);
        note(static_cast<int>(RandomUtils::ChooseEnumValue<Cardinal8>()));
        const Vec3 places[] = {RandomUtils::GetRandomVector3(), RandomUtils::InsideUnitCircleOnPlane(engine::Up),
                               RandomUtils::OnUnitSphereCap({1, 1, 0}, 50),
                               RandomUtils::InsideBounds({{1, 2, 3}, {1, 1, 1}})};
        for (const Vec3& place : places) note(place.x, place.y, place.z);
        for (int i = 0; i < 500; ++i) note(RandomUtils::GetGassianValue(0, 1));
        const std::string text = *RandomUtils::GetRandomCharacters(8, true, true, true);
        for (const char c : text) note(c);
        return drawn;
    };
    Random::Seed(7);
    const std::vector<float> first = drawAll();
    const float after = Random::Unit();
    Random::Seed(7);
    EXPECT_EQ(drawAll(), first);
    EXPECT_EQ(Random::Unit(), after);
    Random::Seed(7);
    const float x = Random::Unit(), y = Random::Unit(), z = Random::Unit();
    Random::Seed(7);
    EXPECT_EQ(RandomUtils::GetRandomVector3(), Vec3(x, y, z)) << "x is drawn first";
}

TEST(RandomUtils, ChoosesByWeight) {
    struct Case {
        std::vector<float> weights;
        float draw;
        int expected;
    };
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
    EXPECT_THROW(RandomUtils::ChooseExcluding(std::vector<int>{1, 1}, std::vector<int>{1}), engine::Error);
    EXPECT_EQ(RandomUtils::ChooseExcluding(std::vector<int>{1, 2, 1}, std::vector<int>{1}), 2);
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
        beyond3 += std::fabs(value - 5) > 6;
    }
    EXPECT_NEAR(sum / count, 5, 0.02);
    EXPECT_NEAR(squares / count, 4, 0.05);
    EXPECT_NEAR(beyond3 / static_cast<double>(count), 0.0027, 0.0005);
    for (int i = 0; i < 100; ++i) EXPECT_LE(std::fabs(RandomUtils::GetGaussianRange(-1, 1, 0, 1)), 1);
    EXPECT_EQ(RandomUtils::GetGaussianRange(3, 4, 0, 0), 3) << "none can fit";
    EXPECT_THROW(RandomUtils::GetGaussianRange(2, 1, 0, 1), engine::ArgumentError);
}

TEST(RandomUtils, Places) {
    for (int i = 0; i < 100; ++i) {
        const Vec3 on = RandomUtils::OnUnitCircleOnPlane({0, 3, 0});
        EXPECT_NEAR(engine::Length(on), 1, 1e-5f);
        EXPECT_NEAR(on.y, 0, 1e-5f);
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
        TemporaryRandomState scope(state);
        inState = Random::Unit();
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
    for (int i = 0; i < 5; ++i) drawn += two.GetNext();
    EXPECT_EQ(drawn, "BABAB");
    ShuffleBag<char> added;
    EXPECT_THROW(added.GetNext(), engine::Error);
    added.AddRange(std::string("xy"));
    EXPECT_EQ(added.GetNext(), 'y');
    EXPECT_EQ(added.GetNext(), 'x');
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
    EXPECT_EQ(static_cast<size_t>(std::count_if(grid.cells.begin(), grid.cells.end(), [](auto& c) { return c; })),
              points.size());
    EXPECT_EQ(Noise::SampleUniformPoissonDiscInRectangle({1, 0}, {1, 9}, 1).size(), 1u);
    EXPECT_THROW(Noise::SampleUniformPoissonDiscInRectangle({0, 0}, {1, 1}, 0), engine::ArgumentError);
    EXPECT_THROW(Noise::SampleUniformPoissonDiscInRectangle({5, 0}, {1, 1}, 1), engine::ArgumentError);
}

}  // namespace
