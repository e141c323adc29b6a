// A game controller as it stands in this frame. Whoever holds on to one keeps it when it is unplugged: it lets go of
// everything then, and works on when it is plugged in again.
#pragma once

#include <array>
#include <limits>
#include <string>

#include "engine/core/maths.h"
#include "engine/input/switch.h"

namespace engine {

enum class ControllerButton {
    Action1,  // of the four at the right thumb: the lowest
    Action2,  // the right one
    Action3,  // the left one
    Action4,  // the highest
    LeftShoulder,
    RightShoulder,
    LeftTrigger,
    RightTrigger,
    Back,
    Start,
    LeftStick,
    RightStick,
    PadLeft,
    PadRight,
    PadDown,
    PadUp,
    Count,
};
enum class ControllerStick { Left, Right };

inline constexpr double NeverUsed = -std::numeric_limits<double>::infinity();  // in place of a time

class Controller {
public:
    struct Stick {
        Vec2 previous{0, 0};  // in the frame before
        Vec2 value{0, 0};     // -1 to 1, right and up positive
    };

    const std::string& Name() const { return _name; }
    bool IsConnected() const { return _device >= 0; }

    const Stick& LeftStick() const { return _sticks[0]; }
    const Stick& RightStick() const { return _sticks[1]; }
    const Stick& Pad() const { return _sticks[2]; }  // its buttons as a stick that knows only 0 and 1

    bool IsHeld(ControllerButton button) const { return Of(button).IsHeld(); }
    bool WasPressed(ControllerButton button) const { return Of(button).WasPressed(); }
    bool WasReleased(ControllerButton button) const { return Of(button).WasReleased(); }
    bool AnyHeld() const;
    bool AnyPressed() const;
    double LastUse() const { return _lastUse; }  // unscaled time at which a thumb last pressed or pushed something

private:
    friend class Input;
    const Switch& Of(ControllerButton button) const { return _buttons[static_cast<size_t>(button)]; }
    void LetGo();
    void BeginFrame();
    bool IsPushed();

    std::string _name, _identity;
    int _device = -1;  // the system's number, none while it is unplugged
    std::array<Vec2, 2> _fedSticks{};
    std::array<Stick, 3> _sticks;
    std::array<bool, 2> _isCentred{};
    std::array<Switch, static_cast<size_t>(ControllerButton::Count)> _buttons;
    double _lastUse = NeverUsed;
};

}  // namespace engine
