// Plays impact banks: the harder the impact, in units a second, the louder.
#pragma once

#include "game/audio/effect_sound_instance.h"
#include "game/audio/impact_sound_bank.h"
#include "game/audio/sound_placement.h"

namespace game::ImpactSoundBankExtenstions {

SoundHandle<> Play(const Ref<ImpactSoundBank>& soundBank, float impactVelocity);
SoundHandle<> Play(const Ref<ImpactSoundBank>& soundBank, const SoundPlacement& placement, float impactVelocity);

}  // namespace game::ImpactSoundBankExtenstions
