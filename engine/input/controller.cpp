// How far a stick must be pushed before it counts is up to who reads it: look for stickThreshold.
#include "engine/input/controller.h"

#include <algorithm>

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

void Controller::BeginFrame() {
    for (Switch& button : _buttons) button.BeginFrame();
    const auto direction = [this](ControllerButton less, ControllerButton more) {
        return static_cast<float>(IsHeld(more)) - static_cast<float>(IsHeld(less));
    };
    const Vec2 pad(direction(ControllerButton::PadLeft, ControllerButton::PadRight),
                   direction(ControllerButton::PadDown, ControllerButton::PadUp));
    _sticks = {{{_sticks[0].value, _fedSticks[0]}, {_sticks[1].value, _fedSticks[1]}, {_sticks[2].value, pad}}};
}

}  // namespace engine
