// Turns what SDL reports into our own input state.
#include <SDL.h>

#include <algorithm>
#include <csignal>
#include <optional>

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/window/screen.h"
#include "engine/window/window.h"

namespace engine {

namespace {

// For keys known by their place alone. Both Enter keys come out as Return; what isn't listed
// becomes Other.
Key Named(SDL_Scancode place) {
    switch (place) {
        case SDL_SCANCODE_LEFT:
            return Key::LeftArrow;
        case SDL_SCANCODE_RIGHT:
            return Key::RightArrow;
        case SDL_SCANCODE_UP:
            return Key::UpArrow;
        case SDL_SCANCODE_DOWN:
            return Key::DownArrow;
        case SDL_SCANCODE_SPACE:
            return Key::Space;
        case SDL_SCANCODE_RETURN:
        case SDL_SCANCODE_KP_ENTER:
            return Key::Return;
        case SDL_SCANCODE_ESCAPE:
        case SDL_SCANCODE_AC_BACK:
            return Key::Escape;  // the back button of a phone
        case SDL_SCANCODE_TAB:
            return Key::Tab;
        case SDL_SCANCODE_BACKSPACE:
            return Key::Backspace;
        case SDL_SCANCODE_DELETE:
            return Key::Delete;
        case SDL_SCANCODE_INSERT:
            return Key::Insert;
        case SDL_SCANCODE_HOME:
            return Key::Home;
        case SDL_SCANCODE_END:
            return Key::End;
        case SDL_SCANCODE_PAGEUP:
            return Key::PageUp;
        case SDL_SCANCODE_PAGEDOWN:
            return Key::PageDown;
        case SDL_SCANCODE_LSHIFT:
            return Key::LeftShift;
        case SDL_SCANCODE_RSHIFT:
            return Key::RightShift;
        case SDL_SCANCODE_LCTRL:
            return Key::LeftControl;
        case SDL_SCANCODE_RCTRL:
            return Key::RightControl;
        case SDL_SCANCODE_LALT:
            return Key::LeftAlt;
        case SDL_SCANCODE_RALT:
            return Key::RightAlt;
        case SDL_SCANCODE_LGUI:
            return Key::LeftCommand;
        case SDL_SCANCODE_RGUI:
            return Key::RightCommand;
        default:
            return Key::Other;
    }
}

// The key that starts this row of keys, moved on by as much.
Key Along(Key first, int steps) {
    // Needs Key to list each such row without gaps: the letter c is 2 steps from a, so it is
    // Key::A plus 2.
    return static_cast<Key>(static_cast<int>(first) + steps);
}

// Tries the printed sign first, then the place among letters and digits, then the function keys,
// and leaves the rest to Named.
Key KeyOf(const SDL_Keysym& key) {
    // Letters and digits by what is printed on them; by their place where the layout has others, as a Greek one.
    SDL_Keycode sign = key.sym;
    const auto isPlain = [&] { return (sign >= 'a' && sign <= 'z') || (sign >= '0' && sign <= '9'); };
    // SDL numbers these places from A to Z, then 1 to 9, then 0, as in the string below. The key
    // marked & on a French keyboard has the place of 1, which is 26 steps on and gives '1'.
    if (!isPlain() && key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_0)
        sign = "abcdefghijklmnopqrstuvwxyz1234567890"[key.scancode - SDL_SCANCODE_A];
    if (sign >= 'a' && sign <= 'z') return Along(Key::A, sign - 'a');
    if (sign >= '0' && sign <= '9') return Along(Key::Digit0, sign - '0');
    if (key.scancode >= SDL_SCANCODE_F1 && key.scancode <= SDL_SCANCODE_F12)
        return Along(Key::F1, key.scancode - SDL_SCANCODE_F1);
    return Named(key.scancode);
}

constexpr ControllerButton buttons[] = {
    // in the order of SDL_GameControllerButton
    ControllerButton::Action1,      ControllerButton::Action2,       ControllerButton::Action3,
    ControllerButton::Action4,      ControllerButton::Back,          ControllerButton::Start,  // really the maker's own
    ControllerButton::Start,        ControllerButton::LeftStick,     ControllerButton::RightStick,
    ControllerButton::LeftShoulder, ControllerButton::RightShoulder, ControllerButton::PadUp,
    ControllerButton::PadDown,      ControllerButton::PadLeft,       ControllerButton::PadRight,
};

// The terminal was closed that the game was started from: it ends like any other time, and saves.
volatile std::sig_atomic_t isHungUp = 0;

}  // namespace

// Owns the window and the opened controllers. Once a frame ReadDevices empties SDL's queue, Read
// sorts the events by kind, and the small readers below turn positions, keys and buttons into the
// game's own terms before they feed Input.
class WindowSystem final : public System {
public:
    explicit WindowSystem(const Window::Options& options) : _window(options) {
        // Both hints are set before the controller part starts and before any event is read.
        SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0");  // by their place, whatever is printed on them
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");                // a finger is a finger
        // The game can be played without controllers, so this failure is logged where a missing
        // window throws.
        if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0)
            Log::Warning(std::string("No game controllers: ") + SDL_GetError());
        // SDL 2 may switch text input on by itself along with the video part. It stays off until
        // FollowTypingField finds a field.
        SDL_StopTextInput();
        // The handler does no more than set a flag, as little else is allowed inside a signal.
        // ReadDevices looks at it later.
        if (!options.hidden) std::signal(SIGHUP, [](int) { isHungUp = 1; });
    }
    ~WindowSystem() override {
        for (SDL_GameController* const controller : _controllers) SDL_GameControllerClose(controller);
        // Asked first, because the constructor goes on when this part could not start. The window
        // is a member and closes after this body.
        if (SDL_WasInit(SDL_INIT_GAMECONTROLLER)) SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
    }

    void ReadDevices() override {
        // Before the events, so that text typed in this frame already meets the right setting.
        FollowTypingField();
        SDL_Event event;
        while (SDL_PollEvent(&event)) Read(event);
        if (isHungUp) World::Quit();
        // While paused the whole program waits here, and no later system gets its turn. Events are
        // still read, because the returning focus is one of them and ends the loop, as does
        // quitting.
        while (Screen::IsPaused() && !World::IsQuitting()) {
            // Sleeps until something happens, but at most a tenth of a second, so that a hang-up
            // is noticed without any event.
            if (SDL_WaitEventTimeout(&event, 100)) Read(event);
            if (isHungUp) World::Quit();
        }
    }

private:
    void Read(const SDL_Event& event) {
        switch (event.type) {
            case SDL_QUIT:
                return World::Quit();
            case SDL_WINDOWEVENT:
                return ReadWindow(event.window.event);
            case SDL_KEYDOWN:
            case SDL_KEYUP:
                return ReadKey(event.key);
            case SDL_TEXTINPUT:
                return Input::FeedText(event.text.text);
            case SDL_TEXTEDITING:
                return Input::FeedComposition(event.edit.text);
            case SDL_MOUSEMOTION:
                Screen::SetCursorVisible(true);  // a scene may have hidden it until it is needed
                return Input::FeedMouse(InPixels(event.motion.x, event.motion.y));
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                return ReadMouseButton(event.button);
            case SDL_MOUSEWHEEL:
                return Input::FeedWheel(event.wheel.preciseY);
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP:
                return ReadFinger(event.tfinger);
            case SDL_CONTROLLERDEVICEADDED:
                return Plug(event.cdevice.which);
            case SDL_CONTROLLERDEVICEREMOVED:
                return Unplug(event.cdevice.which);
            case SDL_CONTROLLERBUTTONDOWN:
            case SDL_CONTROLLERBUTTONUP:
                return ReadButton(event.cbutton);
            case SDL_CONTROLLERAXISMOTION:
                return ReadAxis(event.caxis);
            default:
                return;
        }
    }

    void ReadWindow(Uint8 event) {
        if (event == SDL_WINDOWEVENT_FOCUS_LOST || event == SDL_WINDOWEVENT_MINIMIZED) Screen::SetFocus(false);
        if (event == SDL_WINDOWEVENT_FOCUS_GAINED) Screen::SetFocus(true);
        // Nobody draws meanwhile, and what lay above it has left its traces: the last picture is still there.
        if (event == SDL_WINDOWEVENT_EXPOSED && Screen::IsPaused()) Screen::Present();
        // This event carries no position, so SDL is asked for it. Otherwise the pointer would stay
        // at its old place until the mouse moves.
        if (event == SDL_WINDOWEVENT_ENTER) {  // so there is a mouse
            int x = 0, y = 0;
            SDL_GetMouseState(&x, &y);
            Input::FeedMouse(InPixels(x, y));
        }
    }

    void ReadKey(const SDL_KeyboardEvent& event) {
        const bool down = event.type == SDL_KEYDOWN;
        const Key key = KeyOf(event.keysym);
        Input::FeedKey(key, down);
        // A held key sends repeats; without this check the window would flip back and forth for as
        // long as F11 is down.
        if (key != Key::F11 || !down || event.repeat) return;
        SDL_Window* const window = static_cast<SDL_Window*>(_window._window);
        // The flag for the desktop's mode contains this bit too, so both kinds of full screen
        // count.
        const bool isFull = (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN) != 0;
        SDL_SetWindowFullscreen(window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
    }

    // A phone's keyboard and an input method only work while there is a field to type into.
    void FollowTypingField() {
        const std::optional<Rect>& field = Input::TypingField();
        // Runs each frame, but SDL hears of it just when a field appears, moves or goes away.
        if (field == _typingField) return;
        _typingField = field;
        if (!field) return SDL_StopTextInput();
        const Vec2 scale = PixelsPerPoint();
        // Input counts from the bottom and SDL from the top, so the field's upper edge is taken
        // from the height. With 1440 pixels, a YMax of 280 and a scale of 2 this is 1160 pixels,
        // or 580 points.
        const float top = static_cast<float>(_window.Size().y) - field->YMax();
        const SDL_Rect area{RoundToInt(field->x / scale.x), RoundToInt(top / scale.y),
                            RoundToInt(field->width / scale.x), RoundToInt(field->height / scale.y)};
        SDL_SetTextInputRect(&area);
        SDL_StartTextInput();
    }

    // The system may count in points of several pixels, and from the top.
    Vec2 PixelsPerPoint() const {
        // A window of 1280 x 720 points that is drawn with 2560 x 1440 pixels gives 2 for each
        // axis.
        Vec2Int points{1, 1};
        SDL_GetWindowSize(static_cast<SDL_Window*>(_window._window), &points.x, &points.y);
        return Vec2(_window.Size()) / Vec2(points);
    }
    // From SDL's points, counted from the top, to pixels from the bottom. At scale 2 and a height
    // of 1440 the point (100, 50) becomes (200, 1340).
    Vec2 InPixels(int x, int y) const {
        const Vec2 pixels = Vec2(static_cast<float>(x), static_cast<float>(y)) * PixelsPerPoint();
        return {pixels.x, static_cast<float>(_window.Size().y) - pixels.y};
    }

    void ReadMouseButton(const SDL_MouseButtonEvent& event) {
        // The position goes first, so that the click counts where it happened even if no motion
        // was reported before.
        Input::FeedMouse(InPixels(event.x, event.y));
        // SDL numbers the middle button before the right one, here it is the other way round.
        // Further buttons give -1 and are dropped.
        const int button = event.button == SDL_BUTTON_LEFT     ? 0
                           : event.button == SDL_BUTTON_RIGHT  ? 1
                           : event.button == SDL_BUTTON_MIDDLE ? 2
                                                               : -1;
        if (button >= 0) Input::FeedMouseButton(button, event.type == SDL_MOUSEBUTTONDOWN);
    }

    void ReadFinger(const SDL_TouchFingerEvent& event) {
        // The system numbers fingers as it likes: each gets the lowest number that is free.
        auto finger = std::find(_fingers.begin(), _fingers.end(), event.fingerId);
        // With fingers 0 and 1 down, lifting the first frees 0 for the next one, while the other
        // keeps 1. Numbers stay the same for as long as a finger is down.
        if (finger == _fingers.end()) finger = std::find(_fingers.begin(), _fingers.end(), std::nullopt);
        // The list grows when no number is free and doesn't shrink; the iterator is taken anew, as
        // inserting may move the elements.
        if (finger == _fingers.end()) finger = _fingers.insert(finger, std::nullopt);
        const bool down = event.type != SDL_FINGERUP;
        *finger = down ? std::optional(event.fingerId) : std::nullopt;
        // SDL gives fingers as shares of the window from the top left: (0.25, 0.25) in 1280 x 720
        // becomes (320, 540).
        const Vec2 position = Vec2(event.x, 1 - event.y) * Vec2(_window.Size());
        Input::FeedTouch(static_cast<int>(finger - _fingers.begin()), position, down);
    }

    // Takes SDL's index among the devices present, which may change as others come and go.
    // Everything later, Unplug included, goes by the instance number that is fed to Input here.
    void Plug(int index) {
        SDL_GameController* const controller = SDL_GameControllerOpen(index);
        if (!controller) return Log::Warning(std::string("A game controller does not answer: ") + SDL_GetError());
        _controllers.push_back(controller);
        SDL_Joystick* const device = SDL_GameControllerGetJoystick(controller);
        // 32 hexadecimal digits and the closing zero.
        char identity[33];
        SDL_JoystickGetGUIDString(SDL_JoystickGetGUID(device), identity, sizeof identity);
        // Null for devices that tell none. The identity is then the GUID alone, which controllers
        // of the same model can share.
        const char* const serial = SDL_JoystickGetSerial(device);
        const char* const name = SDL_GameControllerName(controller);
        Input::PlugController(SDL_JoystickInstanceID(device), name ? name : "Controller",
                              std::string(identity) + (serial ? serial : ""));
    }
    void Unplug(SDL_JoystickID device) {
        Input::UnplugController(device);
        SDL_GameController* const controller = SDL_GameControllerFromInstanceID(device);
        // Closes just what Plug opened and kept: a controller that never answered isn't in the
        // list.
        if (std::erase(_controllers, controller) > 0) SDL_GameControllerClose(controller);
    }

    void ReadButton(const SDL_ControllerButtonEvent& event) {
        // Newer controllers have buttons beyond the 15 in the table, such as paddles; those are
        // ignored.
        if (event.button < std::size(buttons))
            Input::FeedController(event.which, buttons[event.button], event.state == SDL_PRESSED);
    }
    void ReadAxis(const SDL_ControllerAxisEvent& event) {
        SDL_GameController* const controller = SDL_GameControllerFromInstanceID(event.which);
        // An event tells of one axis, but a stick is fed as a pair, so both values are asked of
        // SDL.
        const auto value = [&](SDL_GameControllerAxis axis) {
            // The range is lopsided: -32768 / 32767 lies just below -1 and is clamped. SDL's
            // vertical axis points down, hence the minus signs below.
            return Clamp(static_cast<float>(SDL_GameControllerGetAxis(controller, axis)) / 32767, -1.0f, 1.0f);
        };
        switch (event.axis) {
            case SDL_CONTROLLER_AXIS_LEFTX:
            case SDL_CONTROLLER_AXIS_LEFTY:
                return Input::FeedController(event.which, ControllerStick::Left,
                                             {value(SDL_CONTROLLER_AXIS_LEFTX), -value(SDL_CONTROLLER_AXIS_LEFTY)});
            case SDL_CONTROLLER_AXIS_RIGHTX:
            case SDL_CONTROLLER_AXIS_RIGHTY:
                return Input::FeedController(event.which, ControllerStick::Right,
                                             {value(SDL_CONTROLLER_AXIS_RIGHTX), -value(SDL_CONTROLLER_AXIS_RIGHTY)});
            case SDL_CONTROLLER_AXIS_TRIGGERLEFT:
                // A trigger counts as a button from about half way: 16384 is still up, 16385 is
                // down.
                return Input::FeedController(event.which, ControllerButton::LeftTrigger, event.value > 16384);
            case SDL_CONTROLLER_AXIS_TRIGGERRIGHT:
                return Input::FeedController(event.which, ControllerButton::RightTrigger, event.value > 16384);
            default:
                return;
        }
    }

    // Built before the constructor's body runs and destroyed after the destructor's, so SDL's
    // video part outlives the controllers.
    Window _window;
    // What SDL was last told, to notice a change.
    std::optional<Rect> _typingField;
    std::vector<std::optional<SDL_FingerID>> _fingers;  // by our numbers
    // Each one is opened in Plug and closed in Unplug or at the end.
    std::vector<SDL_GameController*> _controllers;
};

std::unique_ptr<System> MakeWindow(const Window::Options& options) {
    return std::make_unique<WindowSystem>(options);
}

}  // namespace engine
