/*
 * Fires bursts of paper and counts what is alive after given times, which pins down the cap, the
 * life in ticks and the survival of a scene load.
 */
#include "game/ui/widgets/confetti.h"

#include <gtest/gtest.h>

#include "tests/game/app/played.h"

using namespace engine;
using game::Confetti;

TEST(Confetti, FallsInTicksAndHasItsLimits) {
    tests::Played game("Practice");
    game.Frame();
    Time::SetScale(0);  // a pause stops no paper
    Confetti::Options burst = Confetti::Options::Default();
    burst.particleCount = 1150;
    burst.ticks = 6;
    Confetti::Fire(burst);
    burst.particleCount = 100;
    burst.ticks = 7;
    Confetti::Fire(burst);
    const Confetti& all = *Confetti::Instance();
    // 1150 and 100 would make 1250, but the count stops at 1200, so 50 of the second burst get in;
    // living 7 ticks, they outlast the first burst's 6.
    EXPECT_EQ(all.Count(), 1200u);
    game.Frame(0.5f);  // a hitch: six ticks and no more
    EXPECT_EQ(all.Count(), 50u);
    game.Frame();
    EXPECT_EQ(all.Count(), 0u);

    Confetti::HappyTime();
    EXPECT_EQ(all.Count(), 280u);
    game.Run(0.2f);
    EXPECT_EQ(all.Count(), 400u);
    game.Run(0.4f);
    EXPECT_EQ(all.Count(), 540u);
    Scenes::Load("Practice");
    game.Frame();
    game.Frame();
    EXPECT_EQ(Confetti::Instance(), &all);  // it rains on
}
