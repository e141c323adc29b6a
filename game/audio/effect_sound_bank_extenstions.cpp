/*
 * Starts effect banks from the running game's pool and finds an instance's clip in its bank. Play
 * makes its tests before it fetches, so a refused call takes nothing out.
 */
#include "game/audio/effect_sound_bank_extenstions.h"

#include "game/audio/runtime_sound_pool.h"

namespace game::EffectSoundBankExtenstions {

SoundHandle<> Play(const Ref<EffectSoundBank>& soundBank, const SoundPlacement& placement) {
    // With a cooldown of 0.5, exactly 0.5 is still refused.
    if (!soundBank || soundBank->TimeSinceLastPlayed() <= soundBank->Cooldown()) return nullptr;
    const Ref<RuntimeSoundPool>& pool = RuntimeSoundPool::Instance();
    if (!pool) return nullptr;
    return soundBank->Start(soundBank->Fetch(*pool), placement);
}

int IndexOf(const EffectSoundBank& soundBank, const EffectSoundInstance& instance) {
    const std::vector<Ref<AudioClip>>& clips = soundBank.AudioClips();
    const auto found = std::find(clips.begin(), clips.end(), instance.Clip());
    return found == clips.end() ? -1 : static_cast<int>(found - clips.begin());
}

}  // namespace game::EffectSoundBankExtenstions
