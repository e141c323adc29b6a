/*
 * Plays the upgrade tutorial in the menu scene as a player would: Open clicks the upgrade button,
 * then each Tap of Return takes it one step on. A line of text needs two taps, one to complete it
 * and one to leave it, so two texts use up four taps before the second panel appears. The
 * "HasSeenUpgradeTutorial" preference is the lasting result, and it decides whether the next Open
 * starts the tutorial again.
 */
#include "game/meta/career/upgrade_first_time_tutorial.h"

#include <gtest/gtest.h>

#include "game/meta/career/passive_new_manager.h"
#include "game/save/game_prefs.h"
#include "tests/game/app/played.h"

using namespace engine;
using game::UpgradeFirstTimeTutorial;

namespace {

class UpgradeTutorial : public testing::Test {
protected:
    UpgradeTutorial() { _game.Run(0.1f); }

    void Open() {
        Tutorial().upgradeButton->Click();
        _game.Run(0.1f);
    }
    void Tap() {
        _game.Tap(Key::Return);
        _game.Run(0.1f);
    }
    static UpgradeFirstTimeTutorial& Tutorial() { return *Scenes::Find<UpgradeFirstTimeTutorial>(); }
    static bool IsSeen() { return game::GamePrefs::GetInt("HasSeenUpgradeTutorial") == 1; }

    tests::Played _game{"MenuSceneQuillmoor"};
};

TEST_F(UpgradeTutorial, LeadsToTheFirstCard) {
    Open();
    Tutorial().OnUpgradeClicked();  // it runs already
    ASSERT_TRUE(Tutorial().panel1->IsActive());
    Tap();  // the rest of the line
    EXPECT_EQ(Tutorial().text1->Text(), UpgradeFirstTimeTutorial::Step1TextA);
    // A negative count means no limit on the letters, so the first tap has shown the whole line
    // without leaving it.
    EXPECT_LT(Tutorial().text1->VisibleLetters(), 0);
    Tap();
    Tap();
    EXPECT_EQ(Tutorial().text1->Text(), UpgradeFirstTimeTutorial::Step1TextB);
    EXPECT_FALSE(game::PassiveNewManager::Instance()->isShow) << "the same key presses no card";
    Tap();
    EXPECT_FALSE(Tutorial().panel1->IsActive());
    EXPECT_TRUE(Tutorial().panel2->IsActive());
    EXPECT_FALSE(IsSeen());
    Tap();
    EXPECT_FALSE(Tutorial().panel2->IsActive());
    EXPECT_TRUE(IsSeen());
    Open();
    EXPECT_FALSE(Tutorial().panel1->IsActive());
}

TEST_F(UpgradeTutorial, ComesAgainWhenThePlanWasClosedEarly) {
    Open();
    game::PassiveNewManager::Instance()->Show(false);
    // Four taps would carry a running tutorial to its second panel, so they prove that closing the
    // plan has stopped it.
    for (int i = 0; i < 4; ++i) Tap();
    EXPECT_FALSE(Tutorial().panel1->IsActive() || Tutorial().panel2->IsActive() || IsSeen());
    Open();
    EXPECT_TRUE(Tutorial().panel1->IsActive());
    for (int i = 0; i < 4; ++i) Tap();
    // The second panel is up by now, and closing the plan here counts as seen, unlike on the first
    // panel.
    game::PassiveNewManager::Instance()->Show(false);
    _game.Run(0.1f);
    EXPECT_TRUE(IsSeen()) << "he saw what matters";
}

TEST_F(UpgradeTutorial, GivesBackTheKeysToWhoIsLedElsewhere) {
    Open();
    EXPECT_FALSE(engine::EventSystem::IsNavigating());
    // Navigation is switched off engine-wide, not per scene, so leaving halfway must switch it on
    // again.
    engine::Scenes::Load("BuildingScene");
    _game.Run(0.1f);
    EXPECT_TRUE(engine::EventSystem::IsNavigating());
}

}  // namespace
