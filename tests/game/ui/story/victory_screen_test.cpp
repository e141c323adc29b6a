/*
 * Wins a run in the tower and looks at fixed moments after StartVictory. At first time is slowed
 * and the camera stands still, later it has risen by 10, the choice is there and the heads-up
 * display has slid away. The other test gives the run a message of a player's own game, and its
 * button has to wait until that message has gone by.
 */
#include "game/ui/story/victory_screen.h"

#include <gtest/gtest.h>

#include "engine/input/input.h"
#include "game/customgame/custom_game_manager.h"
#include "game/progression/experience.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "tests/game/app/in_tower.h"

using namespace engine;

namespace {
struct WonRun : tests::InTower {
    WonRun() { Run(0.7f); }
    float Height() const { return game::CameraFloorMovement::Instance()->Owner().Position().y; }
    // Looked up once, after the base has set up the tower and before the constructor's body lets
    // it run.
    game::VictoryScreen& screen = *game::VictoryScreen::Instance();
};
}  // namespace

TEST(VictoryScreen, LeavesTheTowerBehindAndAsksWhatIsNext) {
    WonRun run;
    const float from = run.Height();
    run.screen.StartVictory();
    EXPECT_TRUE(run.screen.HasWon());
    game::Experience::Instance()->ReceivePromotion(/*reduceXP*/ true);  // he has walked on, through an open door
    EXPECT_FALSE(game::PauseMenuContoller::IsOpen()) << "its cards would lie over the end";
    run.Run(2.5f);
    EXPECT_NEAR(Time::Scale(), 0.1f, 0.05f);
    EXPECT_FLOAT_EQ(run.Height(), from);
    const SceneObject &choice = *run.screen.Owner().FindChild("First Choice"),
                      &hud = *run.screen.Owner().Parent()->FindChild("Heads Up Display");
    const float hudFrom = hud.Position().y;
    run.Run(9);
    EXPECT_NEAR(run.Height(), from + 10, 0.01f);
    EXPECT_TRUE(choice.IsActive());
    EXPECT_LT(hud.Position().y, hudFrom - 300);
}

TEST(VictoryScreen, TheMessageOfAPlayersGameCrawlsBeforeTheButtonsCome) {
    for (const bool isLong : {false, true}) {
        SCOPED_TRACE(isLong);
        WonRun run;
        auto& custom = SceneObject::Create("Custom Game").AddComponent<game::CustomGameManager>();
        // One line is through after 12.5 seconds and its button has come. Forty lines still keep
        // theirs hidden after 15.5 seconds, until a key is held.
        for (int i = 0; i < (isLong ? 40 : 1); ++i) custom.loadedGame.victoryMessage += "Well done, all of you.\n";
        run.screen.StartVictory();
        const SceneObject& ending = *run.screen.Owner().FindChild("Custom Game");
        const SceneObject& button = *ending.FindBelow("Restructure");
        run.Run(12.5f);
        EXPECT_TRUE(ending.IsActive());
        EXPECT_EQ(button.IsActive(), !isLong);
        if (!isLong) continue;
        run.Run(3);
        EXPECT_FALSE(button.IsActive());
        run.Hold(Key::D, true);  // any key hurries it
        run.Run(0.5f);
        EXPECT_TRUE(button.IsActive());
    }
}
