// Plays effect banks:
//
//   EffectSoundBankExtenstions::Play(_clickSound);                  // the same everywhere
//   EffectSoundBankExtenstions::Play(_jumpSound, torso.Position());
//   EffectSoundBankExtenstions::Play(_engineSound, Owner());        // follows the object
#pragma once

#include "game/audio/effect_sound_bank.h"
#include "game/audio/effect_sound_instance.h"
#include "game/audio/sound_placement.h"

namespace game::EffectSoundBankExtenstions {

// Nothing for a missing bank, or one that was played less than its cooldown ago.
SoundHandle<> Play(const Ref<EffectSoundBank>& soundBank, const SoundPlacement& placement = {});

// The place of the instance's clip in the bank's list; -1 when it is not there.
int IndexOf(const EffectSoundBank& soundBank, const EffectSoundInstance& instance);

}  // namespace game::EffectSoundBankExtenstions
