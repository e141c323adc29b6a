// What the system reports, put in by hand, as the game finds it in its input.
#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <thread>

#include "engine/input/input.h"
#include "engine/window/screen.h"
#include "engine/window/window.h"
#include "tests/headless.h"

using namespace engine;

namespace {

// Writes down the notices in the order they come, and at each leaving the time on two clocks, to
// compare them after the return.
struct Notices : Component {
    std::string seen;
    std::chrono::steady_clock::time_point leftAt;
    double leftAtReal = 0;
    void OnAppPause(bool paused) override {
        seen += paused ? "paused " : "back ";
        if (!paused) return;
        leftAt = std::chrono::steady_clock::now();
        leftAtReal = RealWithPauses();
    }
    // Time spent waiting must be either in RealNow or in PausedSeconds. If it were in both, this
    // sum would run ahead of the steady clock.
    static double RealWithPauses() { return Time::RealNow() + Screen::PausedSeconds(); }
};

// Events go into SDL's own queue and are read in the next Frame, so a test pushes first, runs a
// frame and then looks at Input or Screen.
struct WindowSystemTest : testing::Test {
    tests::Headless world{Program{.systems = {
                                      [] { return MakeWindow({.width = 400, .height = 300, .hidden = true}); },
                                      MakeInput,
                                  }}};

    // The settings of Screen are static and would otherwise reach the next test, such as running
    // in the background or a safe area.
    ~WindowSystemTest() override { Screen::Reset(); }

    // SDL copies the event into its queue, so a local one will do, and it may be pushed from
    // another thread.
    static void Push(SDL_Event event) { SDL_PushEvent(&event); }
    static void PushKey(SDL_Scancode place, SDL_Keycode sign, bool down = true) {
        SDL_Event event{.type = down ? SDL_KEYDOWN : SDL_KEYUP};
        event.key.state = down ? SDL_PRESSED : SDL_RELEASED;
        event.key.keysym = {.scancode = place, .sym = sign};
        Push(event);
    }
    static void PushWindow(SDL_WindowEventID what) {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = static_cast<Uint8>(what);
        Push(event);
    }
    // SDL gives fingers as fractions of the window, from 0 to 1, with y counted from the top.
    static void PushFinger(Uint32 type, SDL_FingerID finger, float x, float y) {
        SDL_Event event{.type = type};
        event.tfinger.fingerId = finger;
        event.tfinger.x = x;
        event.tfinger.y = y;
        Push(event);
    }
};

TEST_F(WindowSystemTest, KeysHaveTheirPrintedNames) {
    struct Case {
        const char* rule;
        SDL_Scancode place;
        SDL_Keycode sign;
        Key key;
    };
    const Case cases[] = {
        {"a letter", SDL_SCANCODE_W, 'w', Key::W},
        {"what is printed counts, not the place", SDL_SCANCODE_Q, 'a', Key::A},
        {"the place counts for other alphabets", SDL_SCANCODE_W, 0x3c2, Key::W},
        {"a digit", SDL_SCANCODE_0, '0', Key::Digit0},
        {"a digit behind a sign", SDL_SCANCODE_1, '&', Key::Digit1},
        {"function keys", SDL_SCANCODE_F12, SDLK_F12, Key::F12},
        {"both return keys", SDL_SCANCODE_KP_ENTER, SDLK_KP_ENTER, Key::Return},
        {"the Windows key", SDL_SCANCODE_RGUI, SDLK_RGUI, Key::RightWindows},
        {"one without a name", SDL_SCANCODE_PRINTSCREEN, SDLK_PRINTSCREEN, Key::Other},
    };
    // Each key is let go again before the next case, so no case starts with a key held by the one
    // before.
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        PushKey(c.place, c.sign);
        world.Frame();
        EXPECT_TRUE(Input::WasPressed(c.key));
        PushKey(c.place, c.sign, false);
        world.Frame();
        EXPECT_TRUE(Input::WasReleased(c.key));
    }
}

TEST_F(WindowSystemTest, PositionsCountFromTheBottomLeft) {
    SDL_Event move{.type = SDL_MOUSEMOTION};
    move.motion.x = 100;
    move.motion.y = 50;
    Push(move);
    PushFinger(SDL_FINGERDOWN, 987654321, 0.5f, 0.25f);
    world.Frame();
    ASSERT_EQ(Input::Pointers().size(), 2u);
    // The window is 300 high and SDL counts from the top: 300 - 50 = 250. For the finger it is 0.5
    // * 400 = 200 and 300 - 0.25 * 300 = 225.
    EXPECT_EQ(Input::Pointers()[0].position, Vec2(100, 250));
    EXPECT_EQ(Input::Pointers()[1].position, Vec2(200, 225));
    // The game gets small numbers for fingers, whatever SDL calls them. The second finger comes
    // down while 0 is still taken, so it gets 1, and keeps it after the first has gone.
    EXPECT_EQ(Input::Pointers()[1].id, 0);
    PushFinger(SDL_FINGERDOWN, 5, 0, 0);
    PushFinger(SDL_FINGERUP, 987654321, 0.5f, 0.25f);
    world.Frame();
    world.Frame();
    ASSERT_EQ(Input::Pointers().size(), 2u);
    EXPECT_EQ(Input::Pointers()[1].id, 1);
}

TEST_F(WindowSystemTest, AControllerIsReadAndReleasedWhenUnplugged) {
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");  // a hidden window never has the focus
    const int index = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                                SDL_CONTROLLER_BUTTON_MAX, 0);
    ASSERT_GE(index, 0) << SDL_GetError();
    // This frame finds the new controller and opens it. SDL_JoystickFromInstanceID below knows
    // only opened devices.
    world.Frame();
    ASSERT_EQ(Input::ConnectedControllers().size(), 1u);
    // Holding the pointer keeps the controller readable after it has left the list, so its release
    // can still be checked at the end.
    const std::shared_ptr<const Controller> controller = Input::ConnectedControllers()[0];
    SDL_Joystick* const device = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(index));
    SDL_JoystickSetVirtualButton(device, SDL_CONTROLLER_BUTTON_B, SDL_PRESSED);
    SDL_JoystickSetVirtualButton(device, SDL_CONTROLLER_BUTTON_DPAD_UP, SDL_PRESSED);
    // SDL's stick axes grow downwards, so the greatest value is a stick pulled fully down, which
    // the game reads as y = -1.
    SDL_JoystickSetVirtualAxis(device, SDL_CONTROLLER_AXIS_LEFTY, 32767);
    world.Frame();
    EXPECT_TRUE(controller->WasPressed(ControllerButton::Action2));
    EXPECT_EQ(controller->Pad().value, Vec2(0, 1));
    EXPECT_EQ(controller->LeftStick().value, Vec2(0, -1));
    // Unplugged with the button and the stick still held: the game must see a release and a
    // centred stick, or the hero would go on by himself.
    SDL_JoystickDetachVirtual(index);
    world.Frame();
    EXPECT_TRUE(controller->WasReleased(ControllerButton::Action2));
    EXPECT_EQ(controller->LeftStick().value, Vec2(0, 0));
    EXPECT_TRUE(Input::ConnectedControllers().empty());
}

TEST_F(WindowSystemTest, FocusPausesAndClosingQuits) {
    Notices& notices = tests::Add<Notices>();
    world.Frame();
    const auto leaveAndReturn = [&] {
        PushWindow(SDL_WINDOWEVENT_FOCUS_LOST);
        PushWindow(SDL_WINDOWEVENT_FOCUS_GAINED);  // else the frame would wait for it
        world.Frame();
        // Takes the notices out, so the next call starts with none.
        return std::exchange(notices.seen, "");
    };
    EXPECT_EQ(leaveAndReturn(), "paused back ");
    Screen::SetRunsInBackground(true);
    EXPECT_EQ(leaveAndReturn(), "");

    // What passes meanwhile is no time of the game. On a busy machine he may be back at once.
    const double before = Screen::PausedSeconds();
    Screen::SetRunsInBackground(false);
    // Tries again until at least 10 ms of pause have been counted, at most 100 times, since a
    // single try may see hardly any waiting.
    for (int i = 0; i < 100 && Screen::PausedSeconds() < before + 0.01; ++i) {
        PushWindow(SDL_WINDOWEVENT_FOCUS_LOST);
        // The frame waits on this thread for the focus, so the return has to come from another
        // one.
        std::thread player([] {
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            PushWindow(SDL_WINDOWEVENT_FOCUS_GAINED);
        });
        world.Frame();
        const double passed = Notices::RealWithPauses() - notices.leftAtReal;
        const std::chrono::duration<double> really = std::chrono::steady_clock::now() - notices.leftAt;
        // A wait of 50 ms counted on both clocks would make about 100 ms here against 50 on the
        // steady clock. The 0.001 allows for the moments between the readings.
        EXPECT_LE(passed, really.count() + 0.001) << "it would count twice";
        // The thread must be joined before its object goes, or the program ends. After it the
        // return is surely in the queue for the next frame.
        player.join();
        world.Frame();
    }
    EXPECT_GT(Screen::PausedSeconds(), before);
    world.Frame();  // what comes straight after such a wait is heard a frame later

    Push({.type = SDL_QUIT});
    // No return follows this time, so quitting has to win over the wait for the focus, or the
    // frame would never end.
    PushWindow(SDL_WINDOWEVENT_FOCUS_LOST);
    world.Frame();
    EXPECT_TRUE(World::IsQuitting());
}

// Starting and stopping are each checked after a frame, in which the wish reaches SDL.
TEST_F(WindowSystemTest, TextComesOnlyIntoAField) {
    world.Frame();
    EXPECT_FALSE(SDL_IsTextInputActive());
    Input::StartTyping({10, 10, 100, 20});
    world.Frame();
    EXPECT_TRUE(SDL_IsTextInputActive());
    Input::StopTyping();
    world.Frame();
    EXPECT_FALSE(SDL_IsTextInputActive());
}

TEST_F(WindowSystemTest, TheScreenIsTheWindow) {
    EXPECT_EQ(Screen::Size(), Vec2Int(400, 300));
    // No frame is needed in between: size and safe area answer at once. Until one is set, the safe
    // area is the whole window, also after a change of size.
    Screen::SetSize({640, 360});
    EXPECT_EQ(Screen::Size(), Vec2Int(640, 360));
    EXPECT_EQ(Screen::SafeArea(), (Rect{0, 0, 640, 360}));
    // Leaves out a strip of 50 pixels at the left: 50 + 590 = 640.
    Screen::SetSafeArea({50, 0, 590, 360});
    EXPECT_EQ(Screen::SafeArea(), (Rect{50, 0, 590, 360}));
    EXPECT_FALSE(Screen::Modes().empty());
}

}  // namespace
