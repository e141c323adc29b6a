#include "game/meta/office/build_steps.h"

#include "tests/game/save/saved.h"

using namespace game;

namespace {

class BuildSteps : public tests::Saved {
protected:
    static int Built() { return Profile().listMissionData[8].Value(); }
};

}  // namespace

// Nothing is lost and nothing paid twice, whenever the game ends: each start repairs what older ones left half done.
TEST_F(BuildSteps, AreBookedOnceHoweverOftenTheGameStarts) {
    Start();
    Profile().SetNumHammer(9);
    const int coins = Profile().Coin();
    const auto expect = [&](int steps, int rooms, int paid) {
        for (const char* const when : {"at once", "after a start", "after another one"}) {
            SCOPED_TRACE(when);
            EXPECT_EQ(Profile().listBuildingData[1].Value(), std::min(steps, 2));
            EXPECT_EQ(Profile().NumHammer(), 9 - steps);
            EXPECT_EQ(Built(), rooms);
            EXPECT_EQ(Profile().Coin(), coins + paid);
            Start();
        }
    };
    TakeBuildSteps(1, 1);
    expect(1, 0, 0);
    TakeBuildSteps(1, 1);
    expect(2, 1, 50);
    TakeBuildSteps(2, 3);
    expect(5, 2, 120);
}
