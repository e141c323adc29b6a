/*
 * Checks the sentence about the weekly race on the revive screen, by calling Show whenever the
 * text is wanted and reading the label it leaves under the screen. A label that is missing or
 * inactive reads as empty text.
 */
#include "game/online/leaderboard/revive_leaderboard_line.h"

#include "engine/ui/rect_transform.h"
#include "game/coop/p2p_mode.h"
#include "tests/game/online/leaderboard/race_in_menu.h"

using namespace game;

TEST(ReviveLeaderboardLine, TellsOfWhomeverHeCouldPass) {
    tests::RaceInMenu game;
    SceneObject& screen = SceneObject::Create("Revive Screen");
    RectTransform::Of(screen);
    const auto line = [&]() -> std::string {
        ReviveLeaderboardLine::Show(screen);
        const SceneObject* const shown = screen.FindChild("WeeklyLeaderboardLine");
        return shown && shown->IsActive() ? shown->GetComponent<Label>()->Text() : "";
    };
    EXPECT_EQ(line(), "") << "a guest is in no race";
    tests::RaceInMenu::SetWeekBest(30);
    tests::RaceInMenu::Games().page = tests::RaceInMenu::Board({{"ana", "<size=9>Ana", 33}, {"me", "Me", 30}}, 2);
    game.SignIn();
    // To get from 30 past 33 takes 33 - 30 + 1 = 4 floors, as a tie does not pass. The name has
    // lost its opening bracket, so it cannot set a size.
    const std::string expected =
        "Just <color=#FFD23F>4</color> more floors to pass <color=#7FE3FF>size=9>Ana</color> (#1)!";
    EXPECT_EQ(line(), expected);
    EXPECT_EQ(line(), expected);
    // Show has run three times by now and must have used its label again.
    EXPECT_EQ(screen.ChildCount(), 1u);
    P2PMode::Active = true;
    EXPECT_EQ(line(), "") << "two devices are in no race";
    P2PMode::Active = false;
}
