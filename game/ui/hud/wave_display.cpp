/*
 * Copies the wave number and the enemies left into their labels, touching each only when its
 * number changes.
 */
#include "game/ui/hud/wave_display.h"

#include "engine/core/tween.h"
#include "game/tower/waves/fight_waves.h"

namespace game {

void WaveDisplay::OnFrame() {
    if (!FightWaves::HasInstance()) return;
    const FightWaves& waves = *FightWaves::Instance();
    if (const int wave = waves.Wave(); wave != std::exchange(_shownWave, wave))
        _wave->SetText("WAVE " + std::to_string(wave));
    const int left = waves.EnemiesLeft();
    if (left == _shownLeft) return;
    // Only a falling number jumps, not the rise when enemies are added.
    if (left < _shownLeft) {
        // Ends a jump still under way, so that the next doesn't start from a swollen size.
        Tween::Complete(_left->Owner());
        Tween::PunchScale(_left->Owner(), Vec3(0.35f), 0.25f).Unscaled();
    }
    _shownLeft = left;
    _left->SetText(std::to_string(left));
}

}  // namespace game
