// The zone in which the stick comes to wherever the thumb lands.
#pragma once

#include "game/ui/hud/joystick.h"

namespace game {

class FlexibleJoystick : public Component, public IPressHandler, public IDragHandler {
    DESIGNED(FlexibleJoystick, joystick)
public:
    Ref<Joystick> joystick;

    void OnStart() override;
    void OnPress(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnRelease(const PointerEvent& event) override;
};

}  // namespace game
