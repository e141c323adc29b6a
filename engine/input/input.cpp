/*
 * Gathers what keyboard, mouse, touches and game controllers report and turns it into one steady
 * picture per frame. The Feed functions may come at any moment and mostly just note the newest
 * report in the shared state; BeginFrame, called through the system that MakeInput returns,
 * carries it over into the values that the queries read. Two queries within a frame therefore
 * agree, and code that feeds input sees most of its effect only after the next BeginFrame.
 * Controllers keep their place in the state when unplugged, so that a later one can take it over.
 */
#include "engine/input/input.h"

#include <algorithm>

#include "engine/core/errors.h"
#include "engine/core/time.h"

namespace engine {

namespace {

constexpr size_t MouseButtonCount = 3;

// The mouse, whose touch is its left button, or a finger.
struct Tracked {
    int id = Pointer::Mouse;
    Switch touch;
    Vec2 fed{0, 0}, pressedAt{0, 0};
    Vec2 position{0, 0}, previous{0, 0};

    void Feed(bool down) {
        // Only the step from up to down notes the place, so a repeated down during a drag leaves
        // it alone. The position must be fed before the button for this to be the right place.
        if (down && !touch.LastFed()) pressedAt = fed;
        touch.Feed(down);
    }
    void BeginFrame() {
        touch.BeginFrame();
        previous = position;
        // Pressed at (10, 10) and moved to (14, 10) before the frame: this frame says (10, 10),
        // the next one (14, 10), so the movement comes a frame late but is not lost. The switch
        // must have begun its frame first, as WasPressed is asked about the new one.
        position = touch.WasPressed() ? pressedAt : fed;  // a press counts where it was made, though it moved on since
    }
    Pointer AsPointer() const {
        return {id, position, previous, touch.IsHeld(), touch.WasPressed(), touch.WasReleased()};
    }
};

// What begins with fed waits for the next BeginFrame; its partner without the prefix is what the
// queries return.
struct State {
    std::array<Switch, static_cast<size_t>(Key::Count)> keys;

    std::vector<Stroke> typed, fedTyped;
    std::string composition, fedComposition;
    std::optional<Rect> typingField;

    bool hasMouse = false;
    Tracked mouse;
    std::array<Switch, MouseButtonCount - 1> otherMouseButtons;
    float wheel = 0, fedWheel = 0;
    std::vector<Tracked> fingers;
    std::vector<Pointer> pointers;

    bool touchesCountAsMouse = false;
    Vec2 mousePosition{0, 0}, previousMousePosition{0, 0};

    // Only Reset shortens this list.
    std::vector<std::shared_ptr<Controller>> places;  // of all that were ever connected
    // Rebuilt by BeginFrame, so plugging and unplugging show here from the next frame on.
    Input::Controllers connected;

    double lastUseOfKeys = NeverUsed;
};
State state;

Switch& Of(Key key) {
    return state.keys[static_cast<size_t>(key)];
}
Switch& OfMouse(int button) {
    // Button 0 lives in the tracked mouse, 1 and 2 in slots 0 and 1 of the others; -1 or 3 throws.
    if (button < 0 || button >= static_cast<int>(MouseButtonCount)) throw ArgumentOutOfRangeError("button");
    return button == 0 ? state.mouse.touch : state.otherMouseButtons[static_cast<size_t>(button) - 1];
}
bool AnyPointer(bool Pointer::*flag) {
    return std::any_of(state.pointers.begin(), state.pointers.end(), [flag](const Pointer& p) { return p.*flag; });
}
// Whether a finger in the mouse's place does this with its left button.
bool FingerAsMouse(int button, bool Pointer::*flag) {
    // With two fingers down and one lifted, the left button counts as released and held in the
    // same frame.
    return state.touchesCountAsMouse && button == 0 && AnyPointer(flag);
}

void AddStroke(Stroke stroke) {
    // Asks what was fed last, not what the frame shows: Shift down, a letter and Shift up may all
    // arrive between two frames, and the letter still gets its shift.
    stroke.shift = Of(Key::LeftShift).LastFed() || Of(Key::RightShift).LastFed();
    for (const Key key : {Key::LeftControl, Key::RightControl, Key::LeftCommand, Key::RightCommand})
        stroke.control |= Of(key).LastFed();
    state.fedTyped.push_back(std::move(stroke));
}

}  // namespace

// ---- keyboard

bool Input::IsHeld(Key key) {
    return Of(key).IsHeld();
}
bool Input::WasPressed(Key key) {
    return Of(key).WasPressed();
}
bool Input::WasReleased(Key key) {
    return Of(key).WasReleased();
}

bool Input::AnyHeld() {
    const auto held = [](const Switch& one) { return one.IsHeld(); };
    // The left mouse button is covered by the pointers, so only the other buttons are asked
    // separately.
    return std::any_of(state.keys.begin(), state.keys.end(), held) || AnyPointer(&Pointer::isHeld) ||
           std::any_of(state.otherMouseButtons.begin(), state.otherMouseButtons.end(), held) ||
           std::any_of(state.connected.begin(), state.connected.end(), [](const auto& c) { return c->AnyHeld(); });
}
bool Input::AnyPressed() {
    const auto pressed = [](const Switch& one) { return one.WasPressed(); };
    return std::any_of(state.keys.begin(), state.keys.end(), pressed) || AnyPointer(&Pointer::wasPressed) ||
           std::any_of(state.otherMouseButtons.begin(), state.otherMouseButtons.end(), pressed) ||
           std::any_of(state.connected.begin(), state.connected.end(), [](const auto& c) { return c->AnyPressed(); });
}

double Input::LastUseOfKeys() {
    return state.lastUseOfKeys;
}

void Input::FeedKey(Key key, bool down) {
    if (key == Key::None) return;
    Of(key).Feed(down);
    // Each down adds a stroke, even when the key was down already, so a repeating key types
    // repeatedly. The switch is fed first, so the stroke of a Shift key itself carries shift.
    if (down) AddStroke({.key = key});
}

// ---- typing

const std::vector<Stroke>& Input::Typed() {
    return state.typed;
}
const std::string& Input::Composition() {
    return state.composition;
}
void Input::StartTyping(Rect field) {
    state.typingField = field;
}
void Input::StopTyping() {
    state.typingField.reset();
}
const std::optional<Rect>& Input::TypingField() {
    return state.typingField;
}
void Input::FeedText(std::string text) {
    state.fedComposition.clear();  // this is what came of it
    AddStroke({.text = std::move(text)});
}
void Input::FeedComposition(std::string text) {
    state.fedComposition = std::move(text);
}

// ---- mouse and touches

const std::vector<Pointer>& Input::Pointers() {
    return state.pointers;
}
bool Input::HasMouse() {
    return state.hasMouse;
}
Vec2 Input::MousePosition() {
    return state.mousePosition;
}
bool Input::IsMouseHeld(int button) {
    return OfMouse(button).IsHeld() || FingerAsMouse(button, &Pointer::isHeld);
}
bool Input::WasMousePressed(int button) {
    return OfMouse(button).WasPressed() || FingerAsMouse(button, &Pointer::wasPressed);
}
bool Input::WasMouseReleased(int button) {
    return OfMouse(button).WasReleased() || FingerAsMouse(button, &Pointer::wasReleased);
}

float Input::Axis(const std::string& name) {
    if (name == "Mouse X") return state.mousePosition.x - state.previousMousePosition.x;
    if (name == "Mouse Y") return state.mousePosition.y - state.previousMousePosition.y;
    if (name == "Mouse ScrollWheel") return state.wheel;
    throw ArgumentError("There is no input axis \"" + name + "\"", "name");
}

void Input::SetTouchesCountAsMouse(bool count) {
    state.touchesCountAsMouse = count;
}

void Input::FeedMouse(Vec2 position) {
    // Without this the first frame would report a jump from (0, 0) to wherever the mouse happens
    // to be.
    if (!state.hasMouse) state.mouse.position = state.mousePosition = position;  // it did not come from anywhere
    state.hasMouse = true;
    state.mouse.fed = position;
}
void Input::FeedMouseButton(int button, bool down) {
    state.hasMouse = true;
    // Goes through the tracked mouse, not straight to its switch, so that the place of the press
    // is noted.
    if (button == 0)
        state.mouse.Feed(down);
    else
        OfMouse(button).Feed(down);
}
void Input::FeedWheel(float notchesUp) {
    // Adds up until the next frame: 1, 1 and -0.5 give 1.5.
    state.fedWheel += notchesUp;
}

void Input::FeedTouch(int finger, Vec2 position, bool down) {
    auto found =
        std::find_if(state.fingers.begin(), state.fingers.end(), [&](const Tracked& f) { return f.id == finger; });
    if (found == state.fingers.end()) {
        // A finger that is not known can only arrive by touching; its lifting or moving while up
        // is ignored.
        if (!down) return;
        // Starts at its own place, so its first frame shows no movement. New ones go to the end,
        // which keeps the earliest at the front. The iterator is taken anew because inserting may
        // move the elements.
        found = state.fingers.insert(found, {.id = finger, .position = position});
    }
    found->fed = position;
    found->Feed(down);
}

// ---- game controllers

Controller* Input::Connected(int device) {
    // Device numbers must be 0 or more, as -1 marks the unplugged ones.
    for (const std::shared_ptr<Controller>& controller : state.places)
        if (controller->_device == device) return controller.get();
    return nullptr;
}

const Input::Controllers& Input::ConnectedControllers() {
    return state.connected;
}
std::shared_ptr<const Controller> Input::LastController() {
    std::shared_ptr<const Controller> last;
    // Strictly later, so one that was never used is not chosen and the result is null when none
    // was. On a tie the earlier in the list stays.
    for (const std::shared_ptr<const Controller>& each : state.connected)
        if (each->LastUse() > (last ? last->LastUse() : NeverUsed)) last = each;
    return last;
}
bool Input::WasPressed(ControllerButton button) {
    return std::any_of(state.connected.begin(), state.connected.end(),
                       [button](const auto& each) { return each->WasPressed(button); });
}

void Input::PlugController(int device, std::string name, std::string identity) {
    if (Connected(device)) return;
    const auto free = [&](bool theSame) {
        return std::find_if(state.places.begin(), state.places.end(), [&](const auto& controller) {
            return !controller->IsConnected() && (!theSame || controller->_identity == identity);
        });
    };
    // First an unplugged place with the same identity, then any unplugged one, then a new one.
    // With places "x" and "y" both unplugged, "y" returns to the second, while "z" takes the first
    // and gives it its own identity. Whoever holds that controller goes on with the new device.
    auto place = free(/*theSame*/ true);
    // Another one may take over for a player whose own is gone.
    if (place == state.places.end()) place = free(/*theSame*/ false);
    if (place == state.places.end()) place = state.places.insert(place, std::make_shared<Controller>());
    Controller& controller = **place;
    controller._device = device;
    controller._name = std::move(name);
    controller._identity = std::move(identity);
}
void Input::UnplugController(int device) {
    Controller* const controller = Connected(device);
    if (!controller) return;
    // The releases are fed now and come through at the next BeginFrame, which still visits
    // unplugged places.
    controller->LetGo();
    controller->_device = -1;
}
void Input::FeedController(int device, ControllerButton button, bool down) {
    if (Controller* const controller = Connected(device)) controller->_buttons[static_cast<size_t>(button)].Feed(down);
}
void Input::FeedController(int device, ControllerStick stick, Vec2 value) {
    if (Controller* const controller = Connected(device)) controller->_fedSticks[static_cast<size_t>(stick)] = value;
}

// ---- the frame

void Input::BeginFrame() {
    for (Switch& key : state.keys) key.BeginFrame();

    // The strokes last for one frame. Swapping and then clearing lets both lists keep their
    // memory.
    std::swap(state.typed, state.fedTyped);
    state.fedTyped.clear();
    // Copied, not moved: an unfinished composition stands until another text is fed.
    state.composition = state.fedComposition;

    state.mouse.BeginFrame();
    for (Switch& button : state.otherMouseButtons) button.BeginFrame();
    state.wheel = std::exchange(state.fedWheel, 0.0f);
    for (Tracked& finger : state.fingers) finger.BeginFrame();
    // After the fingers have begun their frame and before the pointers are built, so one at rest
    // appears in neither list.
    std::erase_if(state.fingers, [](const Tracked& finger) { return finger.touch.IsAtRest(); });
    state.pointers.clear();
    if (state.hasMouse) state.pointers.push_back(state.mouse.AsPointer());
    for (const Tracked& finger : state.fingers) state.pointers.push_back(finger.AsPointer());

    state.previousMousePosition = state.mousePosition;
    // The earliest finger leads. When the last one lifts, the position stays where that finger was
    // until the real mouse moves: an idle mouse at (300, 200) does not pull it back.
    if (state.touchesCountAsMouse && !state.fingers.empty())
        state.mousePosition = state.fingers.front().position;
    else if (state.mouse.position != state.mouse.previous)
        state.mousePosition = state.mouse.position;

    state.connected.clear();
    for (const std::shared_ptr<Controller>& controller : state.places) {
        // Unplugged ones take part too, so that whoever still holds one sees its buttons let go.
        controller->BeginFrame();
        if (controller->IsConnected()) state.connected.push_back(controller);
    }

    // Those without a name are not at a desk: the volume of a television, a headset's button.
    const auto pressed = [](const Switch& one) { return one.WasPressed(); };
    // The range ends before Key::Other, so that key and those declared after it do not count; the
    // order of the enum matters here. Moving the mouse, turning the wheel and touching do not
    // count either.
    if (std::any_of(state.keys.data(), &Of(Key::Other), pressed) || state.mouse.touch.WasPressed() ||
        std::any_of(state.otherMouseButtons.begin(), state.otherMouseButtons.end(), pressed))
        state.lastUseOfKeys = Time::UnscaledNow();
}

void Input::Reset() {
    // Also forgets the controllers and whether touches count as mouse. A controller held elsewhere
    // lives on but is no longer updated.
    state = State();
}

std::unique_ptr<System> MakeInput() {
    struct InputSystem : System {
        // The state outlives any world, so each new system begins by emptying it.
        InputSystem() { Input::Reset(); }
        void ReadDevices() override { Input::BeginFrame(); }
    };
    return std::make_unique<InputSystem>();
}

}  // namespace engine
