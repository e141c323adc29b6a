// A control that does something when it is pressed and let go, or submitted by a key.
#pragma once

#include "engine/ui/control.h"

namespace engine {

class Button final : public Control, public IClickHandler {
    DESIGNED(Button, clicked)
    OPERATIONS(Button, Click)
public:
    // Besides the calls that data asks for, which come first and stay when these are cleared.
    Event<>& Clicked() { return _clicked; }
    void Click();  // as a player would: nothing happens when it is disabled

    void OnClick(const PointerEvent&) override { Click(); }
    void OnSubmit() override;

private:
    std::vector<ControlCall> clicked;
    Event<> _clicked;
};

}  // namespace engine
