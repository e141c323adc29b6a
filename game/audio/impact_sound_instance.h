// The sound of a blow or a fall. It remembers how hard that was.
#pragma once

#include "game/audio/effect_sound_instance.h"

namespace game {

class ImpactSoundInstance : public EffectSoundInstance {
public:
    float ImpactVelocity() const { return _impactVelocity; }
    ImpactSoundInstance& SetImpactVelocity(float impactVelocity);
    const FloatRange& VelocityRange() const { return _velocityRange; }
    ImpactSoundInstance& SetVelocityRange(float minMagnitude, float maxMagnitude);

    std::string GetStatusString() const override;

private:
    float _impactVelocity = 0;
    FloatRange _velocityRange;
};

}  // namespace game
