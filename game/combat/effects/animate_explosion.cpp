/*
 * Shifts the weight between three colour channels in an endless loop of loopduration seconds.
 */
#include "game/combat/effects/animate_explosion.h"

#include "engine/core/time.h"

namespace game {

void AnimateExplosion::OnFrame() {
    if (!currentRender || loopduration <= 0) return;
    const auto share = [turn = Time::Now() / loopduration](double shift) {
        return 0.25f + 0.5f * static_cast<float>(std::sin(2 * static_cast<double>(Pi) * (turn + shift)));
    };
    // Three sines a third of a turn apart cancel out, so the sum stays at 0.75, up to rounding,
    // and the division cannot meet 0.
    const Vec4 shares(share(0), share(1.0 / 3), share(2.0 / 3), 0);
    currentRender->OwnMaterial().SetVector("_ChannelFactor", shares / (shares.x + shares.y + shares.z));
}

}  // namespace game
