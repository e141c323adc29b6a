// A sound that is louder the harder something hits. Play it with ImpactSoundBankExtenstions.
#pragma once

#include "game/audio/single_sound_bank.h"

namespace game {

class ImpactSoundInstance;
class ISoundPool;

class ImpactSoundBank : public SingleSoundBank {
    DESIGNED(ImpactSoundBank, _velocityRange)
public:
    ImpactSoundInstance& Fetch(ISoundPool& soundPool, float impactVelocity);
    void ApplyDefaultValues() override;
    const FloatRange& VelocityRange() const { return _velocityRange; }

private:
    FloatRange _velocityRange{2, 5};  // units a second, from the least volume to the greatest
};

}  // namespace game
