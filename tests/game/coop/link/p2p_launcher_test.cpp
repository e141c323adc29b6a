/*
 * Checks that a co-op run leaves no trace in the player's saved career, whichever way it ends.
 * Each round starts a new game, notes the profile, plays a run that changes it, leaves, and
 * compares.
 */
#include "game/coop/link/p2p_launcher.h"

#include <gtest/gtest.h>

#include "game/coop/p2p_mode.h"
#include "game/meta/office/set_obj_special.h"
#include "game/save/data_manager.h"
#include "game/ui/load_scene.h"
#include "tests/game/app/played.h"

using namespace game;

TEST(P2PLauncher, LeavesThePlayersOwnCareerAsItWas) {
    const struct {
        const char* road;
        void (*leave)();
    } roads[] = {
        {"the end of the run", P2PLauncher::ExitToMenu},
        {"the pause", [] { LoadScene::Open(LoadScene::Menu); }},
    };
    for (const auto& [road, leave] : roads) {
        SCOPED_TRACE(road);
        tests::Played game("MenuSceneQuillmoor");
        game.Run(1);
        DataManager& profile = *DataManager::Instance();
        // Both values are unlike what the run sets, so it shows whether they were put back.
        profile.SetCurrentChap(2);
        profile.SetCurrentHP(7);
        const int best = profile.HighLestFloorHero();

        P2PLauncher::StartGame(/*isHost*/ true, /*seed*/ 5);
        // Raises the highest floor within the run; without the sandbox this record would stay in
        // the career.
        profile.SetCurrentLevel(6);
        game.Run(6);
        EXPECT_EQ(Scenes::Active()->Name(), "BuildingScene");
        EXPECT_TRUE(P2PMode::Active);
        EXPECT_NE(profile.CurrentHP(), 7);
        EXPECT_GT(profile.HighLestFloorHero(), best + 10);

        // Leaving only asks for the menu; the frames after it bring the scene.
        leave();
        game.Run(6);
        EXPECT_EQ(Scenes::Active()->Name(), "MenuSceneQuillmoor");
        EXPECT_FALSE(P2PMode::Active);
        EXPECT_FALSE(GamePrefs::IsSandboxed());
        EXPECT_EQ(profile.CurrentHP(), 7);
        EXPECT_EQ(profile.HighLestFloorHero(), best);
        for (const SetObjSpecial* const lobby : Scenes::FindAll<SetObjSpecial>()) EXPECT_EQ(lobby->index, 2);
        EXPECT_EQ(game.problems, std::vector<std::string>());
    }
}
