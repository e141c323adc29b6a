/*
 * Plays the advert that stands in for a rewarded video and records which callback came, in order.
 * The fixture lets the scene settle for two seconds; Ask then requests a video and runs one second
 * more, which counts towards the viewing time in the tests.
 */
#include "game/online/house_advert.h"

#include <gtest/gtest.h>

#include "engine/core/time.h"
#include "engine/ui/button.h"
#include "game/online/max_manager.h"
#include "tests/game/app/played.h"

using namespace game;

namespace {

class HouseAdvertTest : public testing::Test {
protected:
    HouseAdvertTest() { game.Run(2); }
    void Ask() {
        MaxManager::Instance()->ShowRewardedVideo([this] { told += "paid "; }, [this] { told += "not paid "; }, "Work");
        game.Run(1);
    }

    tests::Played game{"BuildingScene"};
    std::string told;
};

}  // namespace

TEST_F(HouseAdvertTest, PaysWhoeverLooksAtItToTheEnd) {
    Ask();
    EXPECT_EQ(told, "");
    EXPECT_EQ(engine::Time::Scale(), 0) << "nobody hits him meanwhile";
    // Ask has used 1 second, so this stands at 14 without pay; another 1.5 seconds reach 15.5 and
    // the reward.
    game.Run(13);
    EXPECT_EQ(told, "");
    game.Run(1.5f);
    EXPECT_EQ(told, "paid ");
    game.Run(1);
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
}

TEST_F(HouseAdvertTest, PaysNothingForALookAndOneAtATime) {
    Ask();
    Ask();
    EXPECT_EQ(told, "not paid ") << "one hangs there already";
    Button& close = *Scenes::Find<HouseAdvert>()->Owner().FindBelow("Close")->GetComponent<Button>();
    close.Click();
    // A second click must not report the refusal twice, and the 16 seconds after it must bring no
    // late payment.
    close.Click();
    game.Run(16);
    EXPECT_EQ(told, "not paid not paid ");
    Ask();
    game.Run(15);
    EXPECT_EQ(told, "not paid not paid paid ");
}
