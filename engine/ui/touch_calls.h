// Calls that data asks for when a pointer does something to an object that is no button: a joystick's zone, a fist.
#pragma once

#include "engine/ui/control.h"

namespace engine {

class TouchCalls final : public Component, public IPressHandler, public IHoverHandler, public IClickHandler {
    DESIGNED(TouchCalls, pressed, released, clicked, entered, left)
public:
    void OnPress(const PointerEvent&) override { Carry(pressed); }
    void OnRelease(const PointerEvent&) override { Carry(released); }
    void OnClick(const PointerEvent&) override { Carry(clicked); }
    void OnPointerEnter(const PointerEvent&) override { Carry(entered); }
    void OnPointerExit(const PointerEvent&) override { Carry(left); }

private:
    std::vector<ControlCall> pressed, released, clicked, entered, left;
};

}  // namespace engine
