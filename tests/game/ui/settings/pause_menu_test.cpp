/*
 * Plays through the breaks of a run with keys, taps and controller buttons, and checks what is
 * left afterwards: the scene, the pause, the sound and whether the hero stayed idle. Most of it
 * concerns a press too many, or one press that could count twice, once for the menu and once for
 * what lies behind it. Each test starts its own game in the tower, opens a break and leaves time
 * between presses, since the outcome depends on that time.
 */
#include "game/ui/settings/pause_menu.h"

#include <gtest/gtest.h>

#include "game/moves/character_movement_state.h"
#include "game/progression/experience.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/save/data_manager.h"
#include "game/ui/settings/disable_light_for_better_performance.h"
#include "tests/game/app/in_tower.h"

using namespace game;
using engine::ControllerButton;
using engine::Key;

// It stands among the settings of both breaks: a phone has no key for the other one.
TEST(PauseMenu, BothBreaksHaveTheSwitchForASteadyPicture) {
    tests::InTower game;
    const auto press = [&](const char* button) {
        engine::EventSystem::Click(*game.Shown(button));
        game.Run(0.3f);
    };
    // The state is read from the picture the player sees, so switch and stored value are checked
    // apart.
    const auto shown = [&] {
        return game.Shown("Steady Picture")
            ->FindChild("Switch")
            ->GetComponent<engine::ui::Image>()
            ->GetPicture()
            ->Name();
    };
    press("Pause");
    press("Steady Picture");
    EXPECT_TRUE(DisableLightForBetterPerformance::_disableMotionBlur);
    EXPECT_EQ(shown(), "switch_on");
    press("Close");
    // Escape brings up the other break, whose settings must show what was chosen in the first.
    game.Tap(Key::Escape);
    press("Graphics");
    EXPECT_EQ(shown(), "switch_on");
    press("Steady Picture");
    EXPECT_FALSE(DisableLightForBetterPerformance::_disableMotionBlur);
}

TEST(PauseMenu, WhoeverGoesBackTwiceIsStillInTheRun) {
    // Zero is no waiting time here but selects the branch that taps twice with a finger.
    constexpr float byFinger = 0;
    for (const float pause : {byFinger, 0.1f, 1.0f}) {  // between two presses of his key
        SCOPED_TRACE(pause);
        tests::InTower game;
        const auto press = [&](std::initializer_list<Key> keys) {
            for (const Key key : keys) {
                game.Tap(key);
                game.Run(pause);
            }
        };
        game.Tap(Key::Escape);
        game.Run(0.3f);
        EventSystem::Click(*game.Shown("Graphics"));
        game.Run(0.5f);
        if (pause == byFinger) {
            game.TapTwice(*game.Shown("Back"));
        } else {
            press({Key::UpArrow, Key::UpArrow});  // the first shows him where he is
            ASSERT_EQ(EventSystem::Selected(), game.Shown("Back"));
            // Only the first Return is needed for BACK; the other three fall on whatever is
            // selected after it and must neither leave the run nor end the break.
            press({Key::Return, Key::Return, Key::Return, Key::Return});
        }
        game.Run(1);
        EXPECT_EQ(Scenes::Active()->Name(), "BuildingScene");
        EXPECT_TRUE(PauseMenu::Instance()->isPaused);
    }
}

// Keys begin at the switch for the sound.
TEST(PauseMenu, WhoeverPressesSettingsTwiceStillHearsTheGame) {
    tests::InTower game;
    const int sound = DataManager::Instance()->Sound();
    const auto press = [&] {
        game.Tap(Key::Return);
        game.Run(0.4f);
    };
    game.Tap(Key::Escape);
    game.Run(0.5f);
    game.LeadKeysTo(*game.Shown("Graphics"));
    // The first press opens the settings and the second lands on the sound switch 0.4 later, where
    // it must change nothing. The third, after another 0.4, counts.
    for (int i = 0; i < 2; ++i) press();
    EXPECT_EQ(DataManager::Instance()->Sound(), sound);
    press();
    EXPECT_NE(DataManager::Instance()->Sound(), sound) << "he means it";
}

// BACK leaves keys at SETTINGS, but only until the break is over.
TEST(PauseMenu, ReturnEndsTheNextBreakAfterAVisitToTheSettings) {
    tests::InTower game;
    const auto press = [&](Key key) {
        game.Tap(key);
        game.Run(0.5f);
    };
    press(Key::Escape);
    for (const char* const button : {"Graphics", "Back"}) {
        EventSystem::Select(game.Shown(button));
        press(Key::Return);
    }
    // The first Escape ends the break, the second begins a new one, and Return must end that. Were
    // SETTINGS still selected, Return would open them and the game would stay paused.
    for (const Key key : {Key::Escape, Key::Escape, Key::Return}) press(key);
    ASSERT_EQ(Scenes::Active()->Name(), "BuildingScene");
    EXPECT_FALSE(PauseMenu::Instance()->isPaused);
}

// He hears nothing of it: neither a blow nor a jump.
TEST(PauseMenu, TheKeyThatEndsItDoesNothingElse) {
    tests::InTower game;
    engine::Input::PlugController(1);
    game.Run(1.5f);  // out of the elevator, and nobody has struck him yet
    // Down and up are fed separately, so that a button can still be held after the break has
    // ended.
    const auto feed = [](std::variant<Key, ControllerButton> button, bool down) {
        if (const Key* const key = std::get_if<Key>(&button))
            engine::Input::FeedKey(*key, down);
        else
            engine::Input::FeedController(1, std::get<ControllerButton>(button), down);
    };
    // Looks after every frame and plays all of them even after a failure, so a short twitch is
    // noticed and the timing stays the same.
    const auto idles = [&](int frames) {
        bool isIdle = true;
        for (; frames > 0; --frames) {
            game.Frame();
            isIdle = isIdle && game.Hero().Movement()->IsIdle();
        }
        return isIdle;
    };
    const struct {
        const char* rule;
        std::variant<Key, ControllerButton> button;
    } cases[] = {{"escape", Key::Escape},
                 {"the key for blows", Key::Space},
                 {"a controller's way back, with which he uses things", ControllerButton::Action2},
                 {"its button for jumps", ControllerButton::Action1},
                 {"its button for a break", ControllerButton::Start}};
    for (const auto& [rule, button] : cases) {
        SCOPED_TRACE(rule);
        // With nobody left to strike him, any movement must come from the button. The loop goes
        // over a copy, so it does not matter what Destroy does to the list.
        for (const Ref<Unit>& unit : std::vector(UnitManager::Instance()->allUnits))
            if (unit != &game.Hero()) Destroy(&unit->Owner());
        game.Tap(Key::Escape);
        game.Run(0.3f);
        ASSERT_TRUE(PauseMenu::Instance()->isPaused);
        feed(button, true);
        // He has to stay idle both while the button is held and after it is let go, since either
        // could set off a move.
        EXPECT_TRUE(idles(5));
        EXPECT_FALSE(PauseMenu::Instance()->isPaused);
        EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
        feed(button, false);
        EXPECT_TRUE(idles(5));
    }
    Experience::Instance()->ReceivePromotion(/*reduceXP*/ false);  // time goes on before the last card has gone
    game.Run(1);
    game.Tap(Key::RightArrow);
    // The button for jumps is pressed three times among the cards, the last time on the refusal,
    // which closes them.
    for (int press = 0; press < 3; ++press) {
        if (press == 2) engine::EventSystem::Select(game.Shown("No"));
        game.Run(0.5f);
        feed(ControllerButton::Action1, true);
        EXPECT_TRUE(idles(5));
        feed(ControllerButton::Action1, false);
    }
    game.Run(1);
    EXPECT_FALSE(PauseMenuContoller::IsOpen());
    // The counterpart to all the checks above: with the break over the same key does move him, so
    // idles can tell the difference.
    feed(Key::Space, true);
    EXPECT_FALSE(idles(5)) << "now he strikes";
}
