#include "game/ui/hud/hud_holder.h"

#include "engine/core/time.h"
#include "engine/window/screen.h"

namespace game {

void HUDHolder::OnFrame() {
    if (Owner().Position().y > _height + 1) QuickHide();  // a phone that is turned has all of it placed anew
    if (_hiding) MoveDown(90 * Time::Delta());
}

void HUDHolder::QuickHide() {
    MoveDown(std::max(1000.0f, static_cast<float>(Screen::Size().y)));  // out of an upright screen, too
}

void HUDHolder::MoveDown(float pixels) {
    Owner().SetPosition(Owner().Position() - Up * pixels);
    _height = Owner().Position().y;
}

}  // namespace game
