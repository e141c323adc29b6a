// Plays a bank of any kind, or one that is made of several sounds. Those have no cooldown. Nothing for a missing bank,
// or one without any sound.
#pragma once

#include "game/audio/ambience_sound_instance.h"
#include "game/audio/blend_sound_instance.h"
#include "game/audio/sequence_sound_instance.h"

namespace game {

namespace SoundBankExtenstions {
// An impact bank plays at its loudest, and complains: somebody forgot the speed.
SoundHandle<SoundInstance> Play(const Ref<SoundBank>& soundBank, const SoundPlacement& placement = {});
}  // namespace SoundBankExtenstions

namespace AmbienceSoundBankExtenstions {
SoundHandle<AmbienceSoundInstance> Play(const Ref<AmbienceSoundBank>& soundBank, const SoundPlacement& placement = {});
}
namespace BlendSoundBankExtenstions {
SoundHandle<BlendSoundInstance> Play(const Ref<BlendSoundBank>& soundBank, const SoundPlacement& placement = {});
}
namespace SequenceSoundBankExtenstions {
SoundHandle<SequenceSoundInstance> Play(const Ref<SequenceSoundBank>& soundBank, const SoundPlacement& placement = {});
}

}  // namespace game
