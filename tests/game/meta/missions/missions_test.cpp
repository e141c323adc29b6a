/*
 * Checks the missions window: what a step pays, how the rows are ordered, how keys move in it and
 * when its tutorial shows. Tests set a mission's progress in the profile, let
 * MissionManager::Show() bring the rows up to date, then read labels and click buttons as a player
 * would. Places in the profile count from 0 and rows from 1, so Mission(0) is Row(1).
 */
#include "game/meta/missions/mission_first_time_tutorial.h"
#include "game/meta/missions/mission_manager.h"
#include "game/meta/missions/mission_ui.h"
#include "tests/game/meta/menu.h"

using namespace game;

namespace {

class Missions : public tests::Menu {
protected:
    // Counts the tutorial as seen, or it would come up with the window and take the keys; the test
    // about it resets this.
    Missions() { GamePrefs::SetInt("HasSeenMissionTutorial", 1); }

    static const MissionData& Mission(size_t place) { return Profile().listMissionData[place]; }
    static const SceneObject& Row(int number) { return Find("Mission " + std::to_string(number)); }
    static float Bar(int number) { return Row(number).FindChild("Bar/Fill")->LocalScale().x; }
    static void Claim(int number) { Row(number).FindChild("Claim")->GetComponent<Button>()->Click(); }
    static bool IsNoticed() { return Find("Missions").FindChild("Notice")->IsActive(); }
};

}  // namespace

TEST_F(Missions, PayStepByStepAndCountOn) {
    game.Frame();
    EXPECT_FALSE(IsNoticed());
    Mission(0).SetValue(37);  // of 10, then of 50
    game.Frame();
    EXPECT_TRUE(IsNoticed());
    MissionManager::Instance()->Show(true);
    EXPECT_EQ(Text(Row(1), "Name"), "DOWNSIZING");
    EXPECT_EQ(Text(Row(1), "Title"), "KNOCK OUT 10 COLLEAGUES");
    EXPECT_EQ(Text(Row(1), "Bar/Text"), "10/10");
    EXPECT_EQ(Bar(1), 1);
    EXPECT_TRUE(Row(1).FindChild("Due")->IsActive());
    Claim(2);  // nothing to be had there
    EXPECT_EQ(Profile().NumHammer(), 0);

    Claim(1);
    EXPECT_EQ(Profile().NumHammer(), 2);
    EXPECT_EQ(Mission(0).Value(), 37);
    EXPECT_EQ(Text(Row(1), "Bar/Text"), "37/50");
    // The bar starts over with the new step and then grows to 37 / 50 = 0.74.
    EXPECT_EQ(Bar(1), 0);
    game.Run(1);
    EXPECT_FLOAT_EQ(Bar(1), 0.74f);
    EXPECT_FALSE(IsNoticed());
    Claim(1);
    EXPECT_EQ(Profile().NumHammer(), 2);

    const int coins = Profile().Coin();
    Mission(0).SetValue(50);
    MissionManager::Instance()->Show(true);
    Claim(1);
    EXPECT_EQ(Profile().Coin(), coins + 150);
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(Missions, WhatPaysStandsFirstAndWhatIsDoneIsGone) {
    Mission(2).SetValue(5);
    // Once its last step is paid this mission has nothing left and its row goes, while one with
    // further steps keeps its row.
    Mission(8).SetIndex(static_cast<int>(Mission(8).ques.size()) - 1);  // one step is left
    Mission(8).SetValue(100);
    MissionManager::Instance()->Show(true);
    // Gives the visible rows in their order. "Mission 3" without its first seven letters is " 3",
    // space included; children that are no mission rows are left out.
    const auto order = [&] {
        std::string numbers;
        for (const SceneObject* const row : Find("Mission 1").Parent()->Children())
            if (row->IsActive() && row->GetComponent<MissionUI>()) numbers += row->GetName().substr(7);
        return numbers;
    };
    EXPECT_EQ(order(), " 3 9 1 2 4 5 6 8 10");
    Claim(9);
    EXPECT_EQ(order(), " 3 1 2 4 5 6 8 10");
    EXPECT_TRUE(Profile().CheckNotiMission());
    Claim(3);
    EXPECT_FALSE(Profile().CheckNotiMission());
    EXPECT_EQ(order(), " 3 1 2 4 5 6 8 10") << "nothing jumps while he looks";
    MissionManager::Instance()->Show(true);
    EXPECT_EQ(order(), " 1 2 3 4 5 6 8 10");
}

TEST_F(Missions, PayAsFastAsKeysGoOn) {
    Mission(0).SetValue(10);
    Mission(2).SetValue(5);
    MissionManager::Instance()->Show(true);
    game.LeadKeysTo(*Row(1).FindChild("Claim"));
    // The keys are led to one claim button, yet two presses have to collect both rewards: after
    // the first, the choice must have moved to the other within 0.15 seconds.
    for (int press = 0; press < 2; ++press) {
        game.Tap(Key::Return);
        game.Run(0.15f);
    }
    EXPECT_FALSE(Profile().CheckNotiMission());
}

TEST_F(Missions, KeysScrollToTheLast) {
    Find("Missions").GetComponent<Button>()->Click();
    game.Run(0.5f);
    for (int i = 0; i < 12; ++i) {
        game.Tap(Key::DownArrow);
        game.Run(0.1f);
    }
    const auto middle = [](const char* name) {
        const std::array<Vec3, 4> corners = Find(name).GetComponent<RectTransform>()->WorldCorners();
        return (corners[0].y + corners[2].y) / 2;
    };
    const RectTransform& list = *Find("Rows").GetComponent<RectTransform>();
    // Mission 10 has come in above the lower edge of the list, and mission 1 has gone out over the
    // upper one.
    EXPECT_GT(middle("Mission 10"), list.WorldCorners()[0].y);
    EXPECT_GT(middle("Mission 1"), list.WorldCorners()[2].y) << "it made room";
}

TEST_F(Missions, AreExplainedOnce) {
    MissionFirstTimeTutorial::ResetSeenFlag();
    const SceneObject& panel = Find("Mission Tutorial");
    const auto open = [&] {
        Find("Missions").GetComponent<Button>()->Click();
        game.Run(0.1f);
    };
    open();
    open();
    EXPECT_TRUE(panel.IsActive());
    EXPECT_EQ(Text(panel, "Sheet/Text").substr(0, 9), "These are");
    // It has to be open still before each of the four taps, so it is the fourth that closes it and
    // no earlier one.
    for (int tap = 0; tap < 4; ++tap) {
        EXPECT_TRUE(panel.IsActive());
        game.Tap(Key::Return);
        game.Run(0.05f);
    }
    EXPECT_FALSE(panel.IsActive());
    EXPECT_TRUE(Find("Missions Window").IsActive()) << "the keys were the tutorial's";
    open();
    EXPECT_FALSE(panel.IsActive());
}
