#include "game/ui/hud/hud_holder.h"

#include "engine/core/time.h"

namespace game {

void HUDHolder::OnFrame() {
    if (_hiding) MoveDown(90 * Time::Delta());
}

void HUDHolder::MoveDown(float pixels) {
    Owner().SetPosition(Owner().Position() - Up * pixels);
}

}  // namespace game
