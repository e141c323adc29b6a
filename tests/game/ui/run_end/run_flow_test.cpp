#include <gtest/gtest.h>

#include "engine/ui/button.h"
#include "game/combat/health.h"
#include "game/save/data_manager.h"
#include "game/ui/flow/load_scene.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/run_end/game_over_ui.h"
#include "tests/game/app/played.h"

using namespace game;

namespace {

class RunFlow : public testing::Test {
protected:
    tests::Played game{"Boot"};

    void WaitForScene(const std::string& name, float seconds) {
        for (float t = 0; t < seconds && (Scenes::Active()->Name() != name || LoadScene::Instance->IsLoading());
             t += tests::Played::FrameTime)
            game.Frame();
        ASSERT_EQ(Scenes::Active()->Name(), name);
        game.Run(0.2f);
    }
    static SceneObject* Find(const std::string& path) { return GameOverUI::Instance()->Owner().FindChild(path); }
    static bool IsShown(const std::string& path) {
        const SceneObject* const screen = Find(path);
        return screen && screen->IsActiveInHierarchy();
    }
    void KillHero() {
        Health& health = *game.Hero().Health();
        health.SetCurrentHealth(0);
        GameOverUI& screen = *GameOverUI::Instance();
        screen.StartRoutine(screen.GameOverSetup());
    }
};

}  // namespace

TEST_F(RunFlow, FirstStartFightsAndLaterOnesComeToTheMenu) {
    WaitForScene("BuildingScene", 8);
    LoadScene::Open(LoadScene::Boot);  // some ways lead there
    game.Run(0.5f);
    WaitForScene("MenuSceneQuillmoor", 8);
    ASSERT_TRUE(MenuControl::instance);
    MenuControl::instance->TapToPlay();
    MenuControl::instance->TapToPlay();
    WaitForScene("BuildingScene", 10);
    EXPECT_FALSE(MenuControl::instance);
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(RunFlow, WhoFallsMayComeBackForCoinsAndElseIsDismissedWithHisPay) {
    WaitForScene("BuildingScene", 8);
    DataManager& profile = *DataManager::instance;
    profile.SetCoin(GameOverUI::RevivalPrice);
    KillHero();
    game.Run(2.3f);
    ASSERT_TRUE(IsShown("Revive Screen"));
    GameOverUI::Instance()->ContinueCoin();
    game.Run(0.5f);
    EXPECT_TRUE(game.Hero().IsAlive());
    EXPECT_EQ(profile.Coin(), 0);
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);

    profile.SetCoinRun(201);
    KillHero();
    game.Run(2.3f);
    GameOverUI::Instance()->ContinueCoin();  // he has none left
    EXPECT_FALSE(game.Hero().IsAlive());
    game.Run(5.5f);
    ASSERT_TRUE(IsShown("Game Die"));
    EXPECT_FALSE(IsShown("Revive Screen"));
    EXPECT_EQ(GameOverUI::Instance()->coinsRunReward, 201);
    EXPECT_EQ(GameOverUI::Instance()->rewardMultiplier, 3);
    const int before = profile.Coin();
    GameOverUI::Instance()->X2Reward();
    GameOverUI::Instance()->X2Reward();  // two quick taps pay once
    game.Run(6);
    EXPECT_EQ(profile.Coin(), before + 402);

    GameOverUI::Instance()->PlayAgain();
    game.Run(0.3f);
    WaitForScene("BuildingScene", 8);
    EXPECT_TRUE(game.Hero().IsAlive());
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}
