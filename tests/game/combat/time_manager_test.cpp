/*
 * Checks how the time scale is eased, stopped for a blow, frozen by pauses that overlap, and left
 * alone when two devices share the game. Most tests drive a bare TimeManager in a headless world:
 * they let real seconds pass, or call its physics step themselves to count how many an easing
 * takes. The one about screens plays the real game, because there the length in real time matters.
 * The scale is global, so the tests read it from Time and not from the manager.
 */
#include "game/combat/time_manager.h"

#include <gtest/gtest.h>

#include "engine/core/time.h"
#include "game/coop/p2p_mode.h"
#include "tests/game/app/played.h"
#include "tests/headless.h"

using namespace engine;
using game::TimeManager;

namespace {

class Clock {
public:
    Clock() : _world(WithTypes()), manager(tests::Add<TimeManager>()) { _world.Frame(0.01f); }
    // The flag is static, so it is cleared for whichever test comes next.
    ~Clock() { game::P2PMode::Active = false; }

    void RealSeconds(float seconds) { _world.Run(seconds); }
    // Compares exactly, so an easing has to land on its goal and not just near it. One that never
    // does gives 1000, and the expectation fails.
    int StepsUntil(float scale) {
        int steps = 0;
        for (; Time::Scale() != scale && steps < 1000; ++steps) manager.OnPhysicsStep();
        return steps;
    }

private:
    static Program WithTypes() {
        Program program;
        program.types.push_back([](Types& types) { types.Add<TimeManager>(); });
        return program;
    }
    tests::Headless _world;

public:
    // Declared after the world on purpose: members are built in the order of declaration, and the
    // manager is added to a world that must already exist.
    TimeManager& manager;
};

}  // namespace

TEST(TimeScale, IsEasedAndComesBackAtOnceAfterAHitStop) {
    Clock clock;
    clock.RealSeconds(0.2f);
    clock.manager.LerpTimeScaleTo(0.4f);
    EXPECT_TRUE(clock.manager.IsSlowMo());
    // Outside a step Delta is the frame's, which is as long.
    EXPECT_EQ(clock.StepsUntil(0.4f), 38);
    clock.manager.LerpTimeScaleTo(1);
    EXPECT_EQ(clock.StepsUntil(1), 58);

    clock.manager.SnapTimeScaleTo(0.4f);
    clock.manager.Stutter();
    clock.RealSeconds(0.08f);
    clock.manager.LerpTimeScaleTo(1);
    // The same way up took 58 steps without a hit-stop.
    EXPECT_LE(clock.StepsUntil(1), 8);
}

// Screens and timers are tuned to how long the game takes to slow down for them.
TEST(TimeScale, SlowsForAScreenWithinAnInstant) {
    tests::Played game("BuildingScene");
    game.Run(1);
    const double before = Time::UnscaledNow();
    TimeManager::Instance()->LerpTimeScaleTo(0.02f);
    while (Time::Scale() > 0.02f && Time::UnscaledNow() < before + 5) game.Frame();
    // Measured in unscaled time, since scaled seconds would stretch with the slowing itself.
    EXPECT_NEAR(Time::UnscaledNow() - before, 1.2, 0.1);
    Scenes::Load("Boot");
    game.Frame();
    EXPECT_EQ(Time::Scale(), 1) << "no slow motion goes along into the next scene";
}

TEST(TimeScale, StopsForAnInstantWhenABlowLands) {
    Clock clock;
    clock.manager.SnapTimeScaleTo(0.8f);
    clock.manager.Stutter();
    // 0.03 seconds into the first stop. At 0.08 the first would be over, while the second is only
    // 0.05 old; it must also keep 0.8 as the scale to return to, not the 0 it finds.
    clock.RealSeconds(0.03f);
    clock.manager.Stutter();
    clock.RealSeconds(0.05f);
    EXPECT_EQ(Time::Scale(), 0) << "the second one counts from its own beginning";
    clock.RealSeconds(0.02f);
    EXPECT_FLOAT_EQ(Time::Scale(), 0.8f) << "as before the first";
}

TEST(TimeScale, StaysFrozenUntilTheLastPauseIsOver) {
    Clock clock;
    clock.manager.Stutter();
    clock.manager.FreezeTime();
    clock.RealSeconds(1);
    EXPECT_EQ(Time::Scale(), 0) << "the end of a hit-stop does not set a paused game going";

    // The second freeze on top of the first, so one unfreeze leaves one pause in force.
    clock.manager.FreezeTime();
    clock.manager.UnfreezeTime();
    EXPECT_EQ(Time::Scale(), 0) << "something below the pause screen has stopped it, too";
    EXPECT_TRUE(clock.manager.IsPaused());
    clock.manager.UnfreezeTime();
    EXPECT_EQ(Time::Scale(), 1);

    clock.manager.SnapTimeScaleTo(0.02f);
    clock.manager.FreezeTime();
    clock.manager.UnfreezeTime();
    EXPECT_FLOAT_EQ(Time::Scale(), 0.02f);

    clock.manager.FreezeTime();
    clock.manager.SnapTimeScaleTo(0.3f);
    EXPECT_EQ(Time::Scale(), 0) << "a slow motion behind the pause screen does not set the game going";
    // Asked for while frozen, it is not eased later but holds at once when the pause ends.
    clock.manager.LerpTimeScaleTo(1);
    clock.manager.UnfreezeTime();
    EXPECT_EQ(Time::Scale(), 1) << "what ended during the pause does not stay slow for ever";
}

TEST(TimeScale, IsSharedByTwoDevicesAndSoNeverSlows) {
    Clock clock;
    game::P2PMode::Active = true;
    clock.manager.Stutter();
    clock.manager.FreezeTime();
    clock.manager.LerpTimeScaleTo(0.02f);
    clock.RealSeconds(0.1f);
    EXPECT_EQ(Time::Scale(), 1);
    clock.manager.SnapTimeScaleTo(0.4f);
    EXPECT_EQ(Time::Scale(), 1);
}
