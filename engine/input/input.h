// What the player does, as it stands in this frame: keys, typing, mouse, touches, game controllers.
//
// Devices feed it, and tests and scripted fights do so through the same operations; what is fed counts from the next
// frame on. A press and its release never fall into one frame, however fast they came: see switch.h.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/maths.h"
#include "engine/core/system.h"
#include "engine/input/controller.h"
#include "engine/input/key.h"

namespace engine {

// A finger on the screen, or the mouse with its left button.
struct Pointer {
    static constexpr int Mouse = -1;
    int id = Mouse;       // or the finger's number, from 0 on; a lifted finger is there for one more frame
    Vec2 position{0, 0};  // screen pixels from the bottom left
    Vec2 previous{0, 0};  // in the frame before
    bool isHeld = false, wasPressed = false, wasReleased = false;
};

// One thing typed, for text fields: a key, again and again while it is held, or text. A letter comes as both.
struct Stroke {
    Key key = Key::None;
    std::string text;  // UTF-8
    bool shift = false;
    bool control = false;  // or command
};

class Input {
public:
    // ---- keyboard
    static bool IsHeld(Key key);
    static bool WasPressed(Key key);
    static bool WasReleased(Key key);
    static bool AnyHeld();  // any key, button or finger
    static bool AnyPressed();
    static double LastUseOfKeys();  // unscaled time; the mouse beside them counts, too, when it is pressed

    // ---- typing
    static const std::vector<Stroke>& Typed();  // in this frame, in order
    static const std::string& Composition();    // what an input method has not finished yet, to show at the caret
    static void StartTyping(Rect field);        // text comes only now, and a phone shows its keyboard beside the field
    static void StopTyping();
    static const std::optional<Rect>& TypingField();

    // ---- mouse and touches
    static const std::vector<Pointer>& Pointers();  // the mouse first, when there is one
    static bool HasMouse();
    static Vec2 MousePosition();          // screen pixels from the bottom left
    static bool IsMouseHeld(int button);  // 0 left, 1 right, 2 middle
    static bool WasMousePressed(int button);
    static bool WasMouseReleased(int button);
    static float Axis(const std::string& name);      // "Mouse X", "Mouse Y" in pixels, "Mouse ScrollWheel" up positive
    static void SetTouchesCountAsMouse(bool count);  // in the mouse queries above; among the pointers they never do

    // ---- game controllers
    using Controllers = std::vector<std::shared_ptr<const Controller>>;
    static const Controllers& ConnectedControllers();           // in the order of connection
    static std::shared_ptr<const Controller> LastController();  // the connected one that was used last
    static bool WasPressed(ControllerButton button);            // on any of them

    // ---- what devices, tests and scripts do
    static void FeedKey(Key key, bool down);  // down again while it is held: the key repeats
    static void FeedText(std::string text);
    static void FeedComposition(std::string text);
    static void FeedMouse(Vec2 position);
    static void FeedMouseButton(int button, bool down);
    static void FeedWheel(float notchesUp);
    static void FeedTouch(int finger, Vec2 position, bool down);  // also when it moves
    // One that comes back takes its old place, so that it still belongs to its player; the identity tells it from
    // others.
    static void PlugController(int device, std::string name = "Controller", std::string identity = "");
    static void UnplugController(int device);
    static void FeedController(int device, ControllerButton button, bool down);
    static void FeedController(int device, ControllerStick stick, Vec2 value);  // not the pad: it has buttons

    static void BeginFrame();  // for the system below, and for tests without a world
    static void Reset();

private:
    static Controller* Connected(int device);
};

// Begins the input of every frame. Among the systems it comes after the window, which feeds it.
std::unique_ptr<System> MakeInput();

}  // namespace engine
