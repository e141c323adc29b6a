// Where something has just been pressed, the next screen has nothing to press: for whoever presses twice, however long
// he takes.
#include <gtest/gtest.h>

#include "game/progression/experience.h"
#include "game/progression/move_ui.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/player_promotion.h"
#include "game/progression/upgrade_card.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/run_end/game_over_ui.h"
#include "tests/game/app/in_tower.h"
#include "tests/game/app/pictures.h"

using namespace game;
using engine::Rect;

namespace {

// Starts each test in the tower with a run going on. A test brings a screen up with Press or
// Promote and hands the button that leaves it to ExpectNothingAfter, which does the checking.
struct SecondPress : testing::Test {
    tests::InTower game;

    void Press(SceneObject& object) {
        EventSystem::Select(&object);
        EventSystem::Click(object);
        game.Run(1);
    }
    // The level goes in before the promotion is received, because the cards depend on it: below, 0
    // is followed by a card of UpgradeManager and 2 by one of MoveUIManager.
    void Promote(int level) {
        PlayerPromotion::Instance()->promotionLevel = level;
        Experience::Instance()->ReceivePromotion(true);
        game.Run(1);
    }
    template <class Look>
    void InEveryShape(const Look& look) {
        for (const tests::ScreenShape& shape : tests::ScreenShapes) {
            shape.Show();
            // The layout gets three frames to follow the new shape, so short that next to no game
            // time passes.
            for (int frame = 0; frame < 3; ++frame) game.Frame(0.001f);
            look(shape.mark);
        }
    }

    // Measures the button in each shape, presses it once, then goes through the shapes again and
    // fails for every tappable control that overlaps the old place in the same shape.
    void ExpectNothingAfter(const char* button) {
        SCOPED_TRACE(button);
        SceneObject* const pressed = game.Shown(button);
        ASSERT_TRUE(pressed);
        std::map<std::string, Rect> places;
        // This has to come before the press, which may take the button away or move it.
        InEveryShape([&](const char* shape) { places[shape] = PlaceOf(*pressed); });
        Press(*pressed);
        InEveryShape([&](const char* shape) {
            const Rect& place = places[shape];
            for (const Control* const control : Scenes::FindAll<Control>())
                if (tests::CanBeTapped(*control) && Meet(PlaceOf(control->Owner()), place))
                    ADD_FAILURE() << control->Owner().GetName() << " is there in shape " << shape;
        });
    }

private:
    static Rect PlaceOf(const SceneObject& button) {
        const RectTransform& rect = *button.GetComponent<RectTransform>();
        return tests::OnScreen(rect, rect.LocalRect());
    }
    // Neighbours in a row may touch.
    static bool Meet(const Rect& a, const Rect& b) {
        // Overlap must exceed 6 both across and down: spans 0 to 100 and 94 to 200 share 6 and do
        // not meet, from 93 they share 7 and do.
        constexpr float slack = 6;
        return std::min(a.XMax(), b.XMax()) - std::max(a.x, b.x) > slack &&
               std::min(a.YMax(), b.YMax()) - std::max(a.y, b.y) > slack;
    }
};

}  // namespace

TEST_F(SecondPress, OnBackDoesNotLeaveTheRun) {
    game.Tap(engine::Key::Escape);
    game.Run(0.5f);
    Press(*game.Shown("Graphics"));
    ExpectNothingAfter("Back");
}

TEST_F(SecondPress, AfterHisResignationLetsHimReadTheNotice) {
    for (const int coins : {384, 0}) {  // without any PLAY AGAIN stands in the middle
        SCOPED_TRACE(coins);
        DataManager::Instance()->SetCoinRun(coins);
        game.Hero().Health()->SetCurrentHealth(0);
        GameOverUI::Instance()->StartRoutine(GameOverUI::Instance()->GameOverSetup());
        game.Run(5.4f);
        ExpectNothingAfter("Resign");
        // The second round needs a run that has not been resigned.
        Scenes::Load("BuildingScene");
        game.Run(0.5f);
    }
}

TEST_F(SecondPress, OnSelectRefusesNoOtherPromotion) {
    Promote(0);
    Press(UpgradeManager::Instance()->currentUpgradesList.at(1)->Owner());
    ExpectNothingAfter("SELECT");
    // The first promotion has to be refused before another can be received.
    Press(*game.Shown("No"));
    Promote(2);
    Press(MoveUIManager::Instance()->Card(0, 1)->Owner());
    ExpectNothingAfter("SELECT");
}
