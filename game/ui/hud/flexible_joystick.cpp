#include "game/ui/hud/flexible_joystick.h"

#include "engine/input/input.h"

namespace game {

void FlexibleJoystick::OnStart() {
    Input::SetTouchesCountAsMouse(true);
}

void FlexibleJoystick::OnPress(const PointerEvent& event) {
    if (joystick) joystick->Owner().SetPosition(Vec3(event.position, 0));  // on the screen's canvas these are the same
}

void FlexibleJoystick::OnDrag(const PointerEvent& event) {
    if (joystick) joystick->OnDrag(event);
}

void FlexibleJoystick::OnRelease(const PointerEvent& event) {
    if (!joystick) return;
    joystick->OnRelease(event);
    joystick->Owner().SetLocalPosition({-115, 7, 0});
}

}  // namespace game
