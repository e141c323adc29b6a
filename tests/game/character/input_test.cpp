/*
 * Checks how presses on keys, controllers and the touch screen become the buttons a character acts
 * on. The first test drives a bare character input by hand, with frames and physics steps
 * interleaved. The player tests feed the engine's devices, let a frame pass and read the resulting
 * flags as a string of names. The last one turns positions of the on-screen knob into directions,
 * without a player. The device state is shared by the whole process, so it is reset after each
 * player.
 */
#include <gtest/gtest.h>

#include "engine/input/input.h"
#include "game/character/control_hero.h"
#include "game/character/player_input.h"
#include "game/tower/player_manager.h"
#include "tests/headless.h"

using namespace engine;

// Frames and physics steps do not alternate evenly, so each side must get its own single report of
// a press. In \"Ffss\" the button is up again before the first step; that step still reports the
// press and the second does not. In \"FfFfss\" the frames see two presses, but the steps see one.
TEST(CharacterInput, APressCountsOnceForFramesAndOnceForPhysicsSteps) {
    struct Case {
        const char* rule;
        const char* course;  // F a frame with the button down, f one with it up, s a physics step
        int inFrames, inSteps;
    };
    const Case cases[] = {
        {"held: once", "FsFsFs", 1, 1},
        {"a tap between two steps is not lost", "Ffss", 1, 1},
        {"nor counted twice", "FsFfss", 1, 1},
        {"two taps between two steps are one for them", "FfFfss", 2, 1},
        {"let go and pressed again", "FsfsfsFs", 2, 2},
    };
    tests::Headless world;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        game::CharacterInput& input = tests::Add<game::CharacterInput>();
        int inFrames = 0, inSteps = 0;
        for (const char* turn = c.course; *turn; ++turn) {
            if (*turn == 's') {
                input.OnPhysicsStep();
                inSteps += input.PressPrimaryFixedUpdate();
            } else {
                // The order within a frame is kept here: the input's own update, then the new
                // state of the button, then the question whether it was pressed.
                input.OnFrame();
                input.primary = *turn == 'F';
                inFrames += input.PressPrimary();
            }
        }
        EXPECT_EQ(inFrames, c.inFrames);
        EXPECT_EQ(inSteps, c.inSteps);
    }
}

namespace {

// A player's input at the real devices, in a game of so many players; 0: in one that does not count them.
class Player {
public:
    // With players at 0 no manager is created at all, which is a different case from a manager
    // that counts one.
    explicit Player(int players = 1, int number = 0) : _world(WithInput()) {
        if (players > 0) {
            auto& manager = tests::Add<game::PlayerManager>();
            _world.Frame();  // it counts its heroes: here there are none
            // Set after that frame, since the manager's own count would otherwise take its place.
            manager.totalPlayers = players;
        }
        touch = &tests::Add<game::ControlHero>();
        input = &tests::Add<game::PlayerInput>();
        input->_playerNumber = number;
    }
    // Some tests end with a key still down; without the reset the next player would start with it
    // held.
    ~Player() { Input::Reset(); }

    // What is held one frame after the key or stick changed.
    std::string Key(engine::Key key, bool down) { return Input::FeedKey(key, down), Held(); }
    std::string Stick(float x) { return Input::FeedController(7, ControllerStick::Left, {x, 0}), Held(); }
    std::string Pad(ControllerButton button, bool down) { return Input::FeedController(7, button, down), Held(); }
    // Runs a frame first, so the flags reflect what was fed since the last one. The names come in
    // the order of the table, each with a space behind it, and expected strings must match that: Z
    // alone gives \"primary submit \".
    std::string Held() {
        _world.Frame();
        std::string held;
        const std::pair<const char*, bool> buttons[] = {
            {"left ", input->left},   {"right ", input->right},         {"up ", input->up},
            {"down ", input->down},   {"jump ", input->jump},           {"primary ", input->primary},
            {"melee ", input->melee}, {"secondary ", input->secondary}, {"submit ", input->submit},
        };
        for (const auto& [name, isHeld] : buttons)
            if (isHeld) held += name;
        return held;
    }

    game::PlayerInput* input;
    game::ControlHero* touch;

private:
    static Program WithInput() {
        Program program;
        program.types.push_back([](Types& types) {
            types.Add<game::ControlHero>();
            types.Add<game::PlayerInput>();
            types.Add<game::PlayerManager>();
        });
        program.systems.push_back(MakeInput);
        return program;
    }
    tests::Headless _world;
};

}  // namespace

// One key may set several flags, and with two players the letters and arrows are divided between
// them. Releasing the key must clear whatever it had set.
TEST(PlayerInput, EveryPlayerHasHisKeys) {
    struct Case {
        const char* rule;
        int players, number;
        Key key;
        const char* held;
    };
    const Case cases[] = {
        {"alone: letters", 1, 0, Key::A, "left "},
        {"alone: and arrows", 1, 0, Key::LeftArrow, "left "},
        {"alone: attack", 1, 0, Key::Z, "primary submit "},
        {"nobody counts the players: alone", 0, 0, Key::RightArrow, "right "},
        {"the first of two: letters", 2, 0, Key::D, "right "},
        {"the first of two: no arrows", 2, 0, Key::RightArrow, ""},
        {"the first of two: use", 2, 0, Key::E, "melee submit "},
        {"the second: arrows", 2, 1, Key::DownArrow, "down "},
        {"the second: no letters", 2, 1, Key::S, ""},
        {"the second: special", 2, 1, Key::O, "secondary "},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Player player(c.players, c.number);
        // Lets a frame pass with nothing held before the key goes down.
        player.Held();
        EXPECT_EQ(player.Key(c.key, true), c.held);
        EXPECT_EQ(player.Key(c.key, false), "");
    }
}

TEST(PlayerInput, UpIsTheJumpOnTheFightingLineOnly) {
    Player player;
    EXPECT_EQ(player.Key(Key::W, true), "up ");
    // Released first, so that W is pressed afresh under the new setting.
    player.Key(Key::W, false);
    player.input->SetToPlayingInXYPlane(true);
    EXPECT_EQ(player.Key(Key::W, true), "up jump ");
}

// A button follows the latest change from any device and is not the sum of what is held. Feeding
// without a frame in between puts two changes into the same frame, which the second half depends
// on.
TEST(PlayerInput, TheLastToChangeAButtonWins) {
    Player player;
    player.Held();
    Input::PlugController(7);  // in the middle of a run
    player.Held();
    EXPECT_EQ(player.Stick(-1), "left ");
    EXPECT_EQ(player.Pad(ControllerButton::PadLeft, true), "left ");
    // The stick still rests at -1, but it has not changed, so the release of the pad decides.
    EXPECT_EQ(player.Pad(ControllerButton::PadLeft, false), "") << "though the stick is still held";
    EXPECT_EQ(player.Stick(-0.4f), "");
    // The stick counts as pressed somewhere between 0.4 and 0.6, and crossing that point is a
    // change that takes the button back.
    EXPECT_EQ(player.Stick(-0.6f), "left ");
    Input::UnplugController(7);
    EXPECT_EQ(player.Held(), "") << "nobody runs on for ever";

    player.touch->LeftDown();
    EXPECT_EQ(player.Held(), "left ");
    // No frame follows, so the finger's release and the key's press meet in the next one. The
    // press wins, and the release must not turn up a frame later either.
    player.touch->LeftUp();
    EXPECT_EQ(player.Key(Key::A, true), "left ") << "the key uses the finger's release up";
    EXPECT_EQ(player.Held(), "left ");
    // Fed directly, because the helper would let a frame pass and separate this release from the
    // arrow's press.
    Input::FeedKey(Key::A, false);
    EXPECT_EQ(player.Key(Key::LeftArrow, true), "") << "letting go comes last";
}

// Losing control clears the buttons. Getting it back does not restore them while the key stays
// down; it takes a release and a new press.
TEST(PlayerInput, WhatIsHeldThroughAnAttackMustBePressedAgain) {
    Player player;
    player.Key(Key::D, true);
    player.input->isControl = false;
    EXPECT_EQ(player.Held(), "");
    player.input->isControl = true;
    EXPECT_EQ(player.Held(), "");
    player.Key(Key::D, false);
    EXPECT_EQ(player.Key(Key::D, true), "right ");
}

// The longer side wins alone once it is at least 1.2 times the shorter: 24 to 20 is 1.2 and gives
// right, 23 to 20 is 1.15 and gives right and up.
TEST(ControlHero, TheKnobPressesDirections) {
    struct Case {
        const char* rule;
        float x, y;
        const char* pressed;
    };
    const Case cases[] = {
        {"one is clearly meant", 30, 10, "right "},
        {"from a ratio of 1.2 on", 24, 20, "right "},
        {"else both", 23, 20, "right up "},
        {"up alone", -10, 30, "up "},
        {"left and down", -30, -30, "left down "},
        {"down alone", 19, -30, "down "},
        {"near the middle the last ones stay", 9, 9, "down "},
        {"exactly on an axis, too", 0, 30, "up "},
    };
    tests::Headless world;
    // One knob serves all the cases in turn. The position (9, 9) expects the down left over from
    // the case before it, so the order must stay.
    game::ControlHero& touch = tests::Add<game::ControlHero>();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        touch.ControlJoyStick(c.x, c.y);
        std::string pressed;
        if (touch.leftPress == 1) pressed += "left ";
        if (touch.rightPress == 1) pressed += "right ";
        if (touch.upPress == 1) pressed += "up ";
        if (touch.downPress == 1) pressed += "down ";
        EXPECT_EQ(pressed, c.pressed);
    }
}
