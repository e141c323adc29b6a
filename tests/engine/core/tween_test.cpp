/*
 * Checks tweens in a headless world that each test moves on with Frame and Run. A tween is started
 * on an object or a component, shaped by chained calls, and runs until it ends, is stopped or
 * loses its target. The tests compare the target's values, the number of callbacks and IsRunning
 * at chosen moments, from single tweens through loops to sequences and callbacks that disturb
 * other tweens.
 */
#include "engine/core/tween.h"

#include <gtest/gtest.h>

#include "tests/headless.h"

using namespace engine;
using tests::Headless;

namespace {

struct Lamp : Component {
    float brightness = 0;
    Colour colour;
    float Brightness() const { return brightness; }
    void SetBrightness(float value) { brightness = value; }
    const Colour& GetColour() const { return colour; }
    void SetColour(Colour value) { colour = value; }
};

Program WithTweens() {
    Program program;
    program.systems.push_back(MakeTweens);
    return program;
}

TEST(Tween, MovesFromWhereItIsWithinItsTime) {
    Headless world(WithTweens());
    SceneObject& object = SceneObject::Create("object");
    int ended = 0;
    const Tween tween = Tween::Position(object, Axis::X, 10, 1).Ease(EasingType::Linear).OnComplete([&] { ++ended; });
    object.SetLocalPosition({4, 5, 6});  // still before its time
    world.Run(0.5f);
    // The start is read when the tween first runs, not when it is made: halfway from 4 to 10 is 7,
    // whereas a start of 0 would give 5.
    EXPECT_NEAR(object.LocalPosition().x, 7, 1e-3f);
    object.SetLocalPosition({0, 1, 2});  // the other axes are free
    world.Run(0.49f);
    EXPECT_EQ(ended, 0);
    // 0.99 s have passed, so this frame crosses the end, where x must be exactly 10 and not merely
    // near it.
    world.Frame();
    EXPECT_EQ(object.LocalPosition(), Vec3(10, 1, 2));
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(tween.IsRunning());
    world.Run(0.1f);
    EXPECT_EQ(ended, 1);
}

TEST(Tween, TimeAndLoops) {
    struct Case {
        const char* rule;
        std::function<Tween(Tween)> how;
        float after;
        float expected;
        float scale = 1;
        bool isRunning = true;
    };
    // Each case moves brightness from 0 to 1 in 1 s. Quadratic out at 0.5 s gives 1 - 0.5 * 0.5 =
    // 0.75. With the delay, 1.75 - 0.5 = 1.25 s is a quarter into the second loop. A yoyo at 1.25
    // s is a quarter into its way back, hence 0.75.
    const Case cases[] = {
        {"quadratic out unless said", [](Tween t) { return t; }, 0.5f, 0.75f},
        {"a delay before the first loop only", [](Tween t) { return t.Ease(EasingType::Linear).Delay(0.5f).Loops(2); },
         1.75f, 0.25f},
        {"each loop from the same start", [](Tween t) { return t.Ease(EasingType::Linear).Loops(-1); }, 7.25f, 0.25f},
        {"back again", [](Tween t) { return t.Ease(EasingType::Linear).Yoyo(); }, 1.25f, 0.75f},
        {"there and back ends at the start", [](Tween t) { return t.Yoyo(2); }, 2.5f, 0, 1, false},
        {"a slow game slows it", [](Tween t) { return t.Ease(EasingType::Linear); }, 0.5f, 0.25f, 0.5f},
        {"unless it is unscaled", [](Tween t) { return t.Ease(EasingType::Linear).Unscaled(); }, 0.5f, 0.5f, 0},
        {"a long frame passes several loops", [](Tween t) { return t.Ease(EasingType::Linear).Yoyo(); }, 0.3f, 0.3f},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Headless world(WithTweens());
        Lamp& lamp = tests::Add<Lamp>();
        Time::SetScale(c.scale);
        const Tween tween = c.how(Tween::Value(lamp, &Lamp::Brightness, &Lamp::SetBrightness, 1, 1));
        world.Run(c.after);
        EXPECT_NEAR(lamp.brightness, c.expected, 1e-3f);
        EXPECT_EQ(tween.IsRunning(), c.isRunning);
    }
}

TEST(Tween, NoTimeEndsAtTheNextTurnNeverInsideTheCall) {
    Headless world(WithTweens());
    Lamp& lamp = tests::Add<Lamp>();
    int steps = 0;
    // Each completion starts another tween of no duration with the same callback, so completing
    // inside the call would recurse without end, and finishing all of them in one frame would
    // never leave it.
    std::function<void()> step = [&] {
        ++steps;
        Tween::Value(lamp, &Lamp::GetColour, &Lamp::SetColour, Colour{1, 0, 0, 1}, 0).OnComplete(step);
    };
    step();
    EXPECT_EQ(steps, 1);
    world.Frame();
    EXPECT_EQ(steps, 2) << "a chain of them must not freeze the frame";
    EXPECT_EQ(lamp.colour, (Colour{1, 0, 0, 1}));
    world.Frame();
    EXPECT_EQ(steps, 3);
}

TEST(Tween, EndsWithItsTarget) {
    Headless world(WithTweens());
    Lamp& lamp = tests::Add<Lamp>();
    SceneObject& object = lamp.Owner();
    int calls = 0;
    const auto call = [&] { ++calls; };
    // One tween of the object, one of its component and one sequence: none may call back once the
    // object is gone.
    Tween::Scale(object, 2, 1).OnComplete(call);
    Tween::Number(lamp, 0, 1, 1, [&](double) { ++calls; });
    Tween::Sequence(object).Wait(0.5f).Call(call);
    Destroy(&object);
    world.Run(2);
    EXPECT_EQ(calls, 0);
    EXPECT_TRUE(world.TakeErrors().empty());
}

TEST(Tween, StopAndCompleteByTarget) {
    Headless world(WithTweens());
    Lamp& lamp = tests::Add<Lamp>();
    SceneObject& object = lamp.Owner();
    int calls = 0;
    Tween::Scale(object, 3, 1).OnComplete([&] {
        ++calls;
        EXPECT_FALSE(Tween::IsRunning(object));
        Tween::Scale(object, 5, 1);  // of a later wave: not completed too
    });
    Tween::Value(lamp, &Lamp::Brightness, &Lamp::SetBrightness, 1, 1);
    world.Run(0.1f);
    // Complete sets the end value and runs the callback at once. The tween to 5 begun in there
    // runs on until Stop, which leaves the scale at 3.
    Tween::Complete(object);
    EXPECT_EQ(object.LocalScale(), Vec3(3, 3, 3));
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(Tween::IsRunning(object));
    Tween::Stop(object);
    EXPECT_FALSE(Tween::IsRunning(object));
    world.Run(2);
    EXPECT_EQ(object.LocalScale(), Vec3(3, 3, 3));
    EXPECT_EQ(lamp.brightness, 1) << "a component is a target of its own";
}

TEST(Tween, SequenceRepeats) {
    Headless world(WithTweens());
    SceneObject& object = SceneObject::Create("button");
    int calls = 0;
    // One loop lasts 0.2 + 0.2 + 0.1 = 0.5 s, since With runs beside the step before it and the
    // call takes no time. Three loops make 1.5 s.
    const Tween sequence = Tween::Sequence(object)
                               .Then(Tween::Scale(object, 2, 0.2f).Ease(EasingType::Linear))
                               .With(Tween::Position(object, Axis::X, 5, 0.1f).Relative())
                               .Then(Tween::Scale(object, 1, 0.2f).Ease(EasingType::Linear))
                               .Wait(0.1f)
                               .Call([&] { ++calls; })
                               .Loops(3);
    world.Run(0.1f);
    EXPECT_NEAR(object.LocalScale().x, 1.5f, 1e-3f);
    EXPECT_FLOAT_EQ(object.LocalPosition().x, 5);
    world.Run(0.2f);
    EXPECT_NEAR(object.LocalScale().x, 1.5f, 1e-3f);
    EXPECT_EQ(calls, 0);
    // 0.6 s is 0.1 s into the second loop, so x is 5 again and not 10, although the move is
    // relative.
    world.Run(0.3f);
    EXPECT_NEAR(object.LocalScale().x, 1.5f, 1e-3f) << "the second loop";
    EXPECT_EQ(calls, 1);
    EXPECT_FLOAT_EQ(object.LocalPosition().x, 5) << "from the same start each time";
    world.Frame(0.3f);  // 0.9 of 1.5
    world.Frame(0.3f);
    EXPECT_EQ(calls, 2);
    world.Run(0.4f);
    EXPECT_EQ(calls, 3);
    EXPECT_FALSE(sequence.IsRunning());
}

TEST(Tween, CallsMayRearrangeTheOthers) {
    Headless world(WithTweens());
    SceneObject& object = SceneObject::Create("object");
    std::vector<Tween> older;
    int late = 0;
    Tween outer = Tween::Sequence(object);
    // This wait is made before the five moves, and its callback takes them into a new sequence
    // while they are running.
    Tween::Wait(object, 0.05f).OnComplete([&] {
        Tween sequence = Tween::Sequence(object);
        for (const Tween& tween : older) sequence.Then(tween);  // out of the list that is being walked
    });
    for (int i = 0; i < 5; ++i) older.push_back(Tween::Position(object, Axis::X, 1, 0.1f).Relative());
    // The first call stops the outer sequence from within the nested one; the second, due at the
    // same moment, must then be dropped.
    outer.Then(Tween::Sequence(object).Wait(0.02f).Call([&] { outer.Stop(); }).Call([&] { ++late; }));
    world.Run(0.3f);
    EXPECT_EQ(late, 0) << "a sequence within a stopped one";
    world.Run(0.5f);
    EXPECT_FALSE(Tween::IsRunning(object));
}

TEST(Tween, SequenceThereAndBack) {
    Headless world(WithTweens());
    SceneObject& object = SceneObject::Create("object");
    Tween::Sequence(object)
        .Then(Tween::Position(object, Axis::X, 1, 0.1f).Ease(EasingType::Linear))
        .Then(Tween::Position(object, Axis::X, 3, 0.1f).Ease(EasingType::Linear))
        .Yoyo();
    // Samples 0.05 s apart: forward passes 1 at 0.1 s and 3 at 0.2 s. The way back plays the moves
    // in reverse order, each to its own start, and the third pass begins at 0 again.
    const float expected[] = {0.5f, 1, 2, 3, 2, 1, 0.5f, 0, 0.5f, 1};
    for (const float x : expected) {
        world.Run(0.05f);
        EXPECT_NEAR(object.LocalPosition().x, x, 1e-3f);
    }
}

TEST(Tween, APunchSwingsAndReturns) {
    struct Case {
        float elasticity;
        float lowest;
    };
    // Elasticity 1 lets the swing go 0.8 past the start on the other side; with 0 it stays on the
    // side of the punch.
    for (const Case& c : {Case{1, -0.8f}, Case{0, 0}}) {
        Headless world(WithTweens());
        SceneObject& object = SceneObject::Create("object");
        Tween::PunchPosition(object, {1, 0, 0}, 0.6f, 10, c.elasticity);
        float highest = 0, lowest = 0;
        for (int i = 0; i < 60; ++i) {
            world.Frame();
            highest = std::max(highest, object.LocalPosition().x);
            lowest = std::min(lowest, object.LocalPosition().x);
        }
        EXPECT_NEAR(highest, 1, 0.02f);
        EXPECT_NEAR(lowest, c.lowest, 0.02f);
        EXPECT_EQ(object.LocalPosition(), Zero);
    }
}

TEST(Tween, TurnsSeveralTimesRound) {
    Headless world(WithTweens());
    SceneObject& object = SceneObject::Create("object");
    // A turn of 720 degrees ends as it began, so the angle itself must be followed and not the
    // shortest way between two rotations: 0.125 s gives 90 degrees, 0.375 s gives 270.
    Tween::Turn(object, {0, 0, 720}, 1).Ease(EasingType::Linear);
    world.Run(0.125f, 0.025f);
    EXPECT_NEAR(object.LocalEulerAngles().z, 90, 0.1f);
    world.Run(0.25f, 0.025f);
    EXPECT_NEAR(object.LocalEulerAngles().z, 270, 0.1f);
}

TEST(Tween, AFailureEndsOneTweenOnly) {
    Headless world(WithTweens());
    Lamp& lamp = tests::Add<Lamp>("lamp");
    // Throws at its first value; a single message after 1 s of frames shows that the tween is not
    // run again.
    Tween::Number(lamp, 0, 1, 1, [](double) { throw std::runtime_error("no good"); });
    Tween::Value(lamp, &Lamp::Brightness, &Lamp::SetBrightness, 1, 0.5f);
    world.Run(1);
    EXPECT_EQ(world.TakeErrors(), std::vector<std::string>{"no good (lamp)"});
    EXPECT_EQ(lamp.brightness, 1);
}

}  // namespace
