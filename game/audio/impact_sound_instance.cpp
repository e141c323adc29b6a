/*
 * Keeps an impact's speed beside its bank's speed range and shows the one as a percentage of the
 * other in the status text.
 */
#include "game/audio/impact_sound_instance.h"

#include <cstdio>

namespace game {

ImpactSoundInstance& ImpactSoundInstance::SetImpactVelocity(float impactVelocity) {
    _impactVelocity = std::max(impactVelocity, 0.0f);
    return *this;
}

ImpactSoundInstance& ImpactSoundInstance::SetVelocityRange(float minMagnitude, float maxMagnitude) {
    // Negative limits become 0, as negative speeds do in SetImpactVelocity.
    _velocityRange = {std::max(minMagnitude, 0.0f), std::max(maxMagnitude, 0.0f)};
    return *this;
}

std::string ImpactSoundInstance::GetStatusString() const {
    if (!Clip()) return "No clip";
    char status[96];
    // Text beyond the 96 bytes is cut off, not written past the buffer.
    std::snprintf(status, sizeof status, " (Velocity: %.0f%%, Volume: %.2f, Pitch: %.2f)",
                  100 * _velocityRange.GetProportion(_impactVelocity), BaseVolume(), BasePitch());
    return Clip()->Name() + status;
}

}  // namespace game
