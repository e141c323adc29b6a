#include "game/coop/link/p2p_launcher.h"

#include <gtest/gtest.h>

#include "game/coop/p2p_mode.h"
#include "game/save/data_manager.h"
#include "tests/game/app/played.h"

using namespace game;

TEST(P2PLauncher, LeavesThePlayersOwnCareerAsItWas) {
    tests::Played game("MenuSceneQuillmoor");
    game.Run(1);
    DataManager::Instance()->SetCurrentHP(7);
    P2PLauncher::StartGame(/*isHost*/ true, /*seed*/ 5);
    game.Run(6);
    EXPECT_EQ(Scenes::Active()->Name(), "BuildingScene");
    EXPECT_TRUE(P2PMode::Active);
    EXPECT_NE(DataManager::Instance()->CurrentHP(), 7);
    P2PLauncher::ExitToMenu();
    game.Run(6);
    EXPECT_EQ(Scenes::Active()->Name(), "MenuSceneQuillmoor");
    EXPECT_FALSE(P2PMode::Active);
    EXPECT_EQ(DataManager::Instance()->CurrentHP(), 7);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}
