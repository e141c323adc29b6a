// Everybody reads what he presses, whatever lies plugged in beside him.
#include <gtest/gtest.h>

#include <functional>

#include "engine/ui/text_in_world.h"
#include "game/combat/special/special_abilities.h"
#include "game/foundation/device_platform.h"
#include "game/progression/game_progress_manager.h"
#include "game/tower/elevator/elevator_enter_key_hint.h"
#include "game/ui/hud/climb_sign.h"
#include "game/ui/hud/key_sign.h"
#include "tests/game/app/played.h"

using namespace game;
using engine::Key;

namespace {

// Each test gets a fresh game. It changes what is plugged in or pressed, then compares everything
// that Read collects in a single string.
class HandsTest : public testing::Test {
protected:
    static constexpr int first = 1, second = 2;  // controllers

    // The second player joins before the scene is loaded again, and the signs are made after it
    // has run, so they belong to the scene that is read.
    void Begin(int players) {
        _players = players;
        if (players == 2) GameProgressManager::Instance()->AddSecondPlayer(nullptr);
        if (players == 2) Scenes::Load("BuildingScene");
        game.Run(1);
        SceneObject& thing = SceneObject::Create("Water Cooler");
        _sign = SceneObject::Create("Sign", &thing).AddComponent<TextInWorld>();
        _sign->Owner().AddComponent<KeySign>().does = "DRINK";
        // The text names the keyboard's key in quotes; the tests expect this part to be replaced
        // by whatever the player has in hand.
        ElevatorEnterKeyHint::ShowFor(&thing, "Press \"E\" to enter the elevator");
        SpecialAbilities::Instance()->UpdateAbilityBar(1);
        game.Frame();
    }
    // A frame after each change lets the game see the button both down and up.
    void Press(int controller) {
        for (const bool isDown : {true, false}) {
            Input::FeedController(controller, ControllerButton::LeftStick, isDown);
            game.Frame();
        }
    }
    // Feeds one stick position per frame and leaves the stick at the last one, so a course ending
    // in 0.2 goes on resting there.
    void Push(int controller, std::initializer_list<float> course) {
        for (const float x : course) {
            Input::FeedController(controller, ControllerStick::Left, {x, 0});
            game.Frame();
        }
    }
    // Each on his keycap, then what all read: at the full bar, at things to use, at the elevator and at the ladder.
    std::string Read() {
        game.Run(0.1f);
        const auto keycap = [](const char* keys, const char* key) {
            return tests::Played::Find(keys).FindBelow(key)->GetComponentInChildren<Label>()->Text();
        };
        // Cuts out what lies between two marks. The end mark is sought from the start of the text,
        // so it must not occur before the first mark; where it is absent, the rest of the text is
        // taken.
        const auto within = [](const std::string& text, const std::string& before, const std::string& after) {
            const size_t from = text.find(before) + before.size();
            return text.substr(from, text.find(after) - from);
        };
        const std::string ladder = Scenes::Find<ClimbSign>()->GetComponent<TextInWorld>()->Text();
        // With two players the Down keycap carries the first one's strike key and Hit the second
        // one's. A player alone has his on Hit.
        return (_players == 2 ? keycap("Move Keys", "Down") + " + " : "") + keycap("Strike Key", "Hit") + "; " +
               within(tests::Played::Find("Button Hint").GetComponent<Label>()->Text(), "Press ", "\n") + "; " +
               within(_sign->Text(), "<color=#FFD23F>", "</color>") + "; " +
               within(ElevatorEnterKeyHint::Instance()->Text(), "Press ", " to enter") + "; " +
               within(ladder, "<color=#FFD23F>", "</color>");
    }

    tests::Played game{"BuildingScene"};
    Ref<TextInWorld> _sign;  // on a thing to use

private:
    int _players = 1;
};

// The turns of a list run in one game, each starting from what the one before left behind, so
// their order matters.
struct Turn {
    const char* rule;
    std::function<void()> happens;
    std::string isRead;
};

}  // namespace

TEST_F(HandsTest, WhoPlaysAloneReadsWhatHeUsedLast) {
    Begin(1);
    const std::string keys = "SPACE; X; E; \"E\"; W", buttons = "X; Y; B; \"A\"; ↑";
    const Turn turns[] = {
        {"nothing is plugged in", [] {}, keys},
        {"a controller, and nothing was pressed yet", [] { Input::PlugController(first); }, buttons},
        {"he has pressed a key", [&] { game.Tap(Key::D); }, keys},
        {"a stick that drifts",
         [&] {
             // None of these positions is far enough out to count as use, so the keys stay.
             Push(first, {0.2f, 0.4f, 0.2f});
         },
         keys},
        {"he runs with the stick",
         [&] {
             // From the middle to the full 1 and back is a real movement and brings the buttons
             // up.
             Push(first, {0, 1, 0});
         },
         buttons},
        {"with a mouse he sits at the keys", [] { Input::FeedMouseButton(0, true); }, keys},
        {"it lies on its stick, and was noticed only now",
         [&] {
             // The frame in between lets the game notice that the controller is gone. Afterwards
             // the stick is far out from its first position and never comes near the middle, so
             // even the change from 0.6 to 0.9 is not taken for use.
             Input::UnplugController(first);
             game.Frame();
             Input::PlugController(first);
             Push(first, {0.9f, 0.9f, 0.6f, 0.9f});
         },
         keys},
        {"a button", [&] { Press(first); }, buttons},
        {"it falls asleep", [] { Input::UnplugController(first); }, keys},
        {"and wakes up", [] { Input::PlugController(first); }, buttons},
        {"the volume of a television is no key of his", [&] { game.Tap(Key::Other); }, buttons},
    };
    for (const Turn& turn : turns) {
        SCOPED_TRACE(turn.rule);
        turn.happens();
        EXPECT_EQ(Read(), turn.isRead);
    }
}

// Where the two have different hints both are shown, as in \"Q or O\"; where they agree the hint
// stands once, as the arrow does for a controller and for the second player's keys.
TEST_F(HandsTest, OfTwoEachReadsWhatHeHas) {
    // RETURN is later the second player's key, yet this early tap must not tie him to the
    // keyboard: the second controller still becomes his below.
    game.Tap(Key::Return);  // in the menu: nobody's yet
    Begin(2);
    const Turn turns[] = {
        {"they share the keys", [] {}, "SPACE + I; Q or O; E, RETURN; \"E\"; W, ↑"},
        {"the first takes a controller", [] { Input::PlugController(first, "Red", "red"); },
         "X + I; Y or O; B, RETURN; \"A\" or \"E\"; ↑"},
        {"one each", [] { Input::PlugController(second, "Blue", "blue"); }, "X + X; Y; B; \"A\"; ↑"},
        {"the first one's falls asleep", [] { Input::UnplugController(first); },
         "SPACE + X; Q or Y; E, B; \"E\" or \"A\"; W, ↑"},
        {"and wakes up", [] { Input::PlugController(first, "Red", "red"); }, "X + X; Y; B; \"A\"; ↑"},
        {"his partner hits one of his keys",
         [&] {
             // The key comes right after a button on the first one's own controller, so it is not
             // taken as a sign that he has changed over.
             Press(first);
             game.Tap(Key::Space);
         },
         "X + X; Y; B; \"A\"; ↑"},
        {"he has put it down, and sits at the keys",
         [&] {
             // After six seconds without the controller the same key does count, and only the
             // first player's hints change.
             game.Run(6);
             game.Tap(Key::Space);
         },
         "SPACE + X; Q or Y; E, B; \"E\" or \"A\"; W, ↑"},
        {"so does the other one", [&] { game.Tap(Key::I); }, "SPACE + I; Q or O; E, RETURN; \"E\"; W, ↑"},
        {"the first one takes it up again", [&] { Press(first); }, "X + I; Y or O; B, RETURN; \"A\" or \"E\"; ↑"},
    };
    for (const Turn& turn : turns) {
        SCOPED_TRACE(turn.rule);
        turn.happens();
        EXPECT_EQ(Read(), turn.isRead);
    }
}

// Without a controller the sign shows the bare action and the bar asks for a tap, since there are
// no keys to name.
TEST_F(HandsTest, OnATouchScreenOnlyAControllerHasButtons) {
    Begin(1);
    DevicePlatform::SetIsDesktopMode(false);
    game.Run(0.1f);
    const Label& ofBar = *tests::Played::Find("Button Hint").GetComponent<Label>();
    EXPECT_EQ(_sign->Text() + ", " + ofBar.Text(), "DRINK, Tap the bar");
    Input::PlugController(first);
    Input::FeedTouch(0, {10, 10}, true);
    // Neither the finger nor this key may turn the hints away from the controller, although Escape
    // arrives as a key press.
    game.Tap(Key::Escape);  // a phone's button to go back
    game.Run(0.1f);
    EXPECT_EQ(_sign->Text() + ", " + ofBar.Text(), "<color=#FFD23F>B</color>  DRINK, Press Y");
}

// On a desktop a sleeping controller sends its player back to the keys. Here there are none to
// fall back on, so the buttons stay in both players' hints.
TEST_F(HandsTest, OfTwoAtATouchScreenNobodyReadsAKeyWhileHisControllerSleeps) {
    Input::PlugController(first, "Red", "red");
    Input::PlugController(second, "Blue", "blue");
    Begin(2);
    DevicePlatform::SetIsDesktopMode(false);
    const std::string buttons = "X + X; Y; B; \"A\"; ↑";
    EXPECT_EQ(Read(), buttons);
    Input::UnplugController(second);
    EXPECT_EQ(Read(), buttons);
}
