// How far a stick must be pushed before it counts is up to who reads it: look for stickThreshold.
#include "engine/input/controller.h"

#include <algorithm>

#include "engine/core/time.h"

namespace engine {

bool Controller::AnyHeld() const {
    return std::any_of(_buttons.begin(), _buttons.end(), [](const Switch& button) { return button.IsHeld(); });
}
bool Controller::AnyPressed() const {
    return std::any_of(_buttons.begin(), _buttons.end(), [](const Switch& button) { return button.WasPressed(); });
}

void Controller::LetGo() {
    for (Switch& button : _buttons) button.Feed(false);
    _fedSticks.fill({0, 0});
}

// One that drifts, or that the controller lies on, stays where it is. A thumb leads it out of the middle.
bool Controller::IsPushed() {
    constexpr float centre = 0.25f, push = 0.5f;
    bool isPushed = false;
    for (size_t i = 0; i < _isCentred.size(); ++i) {
        const float way = Length(_sticks[i].value);
        if (way < centre) _isCentred[i] = IsConnected();
        if (way > push) isPushed |= std::exchange(_isCentred[i], false);
    }
    return isPushed;
}

void Controller::BeginFrame() {
    for (Switch& button : _buttons) button.BeginFrame();
    const auto direction = [this](ControllerButton less, ControllerButton more) {
        return static_cast<float>(IsHeld(more)) - static_cast<float>(IsHeld(less));
    };
    const Vec2 pad(direction(ControllerButton::PadLeft, ControllerButton::PadRight),
                   direction(ControllerButton::PadDown, ControllerButton::PadUp));
    _sticks = {{{_sticks[0].value, _fedSticks[0]}, {_sticks[1].value, _fedSticks[1]}, {_sticks[2].value, pad}}};
    if (const bool isPushed = IsPushed(); isPushed || AnyPressed()) _lastUse = Time::UnscaledNow();
}

}  // namespace engine
