/*
 * Plays an impact bank through the shared runtime pool and gives an empty handle when nothing can
 * be played.
 */
#include "game/audio/impact_sound_bank_extenstions.h"

#include "game/audio/impact_sound_instance.h"
#include "game/audio/runtime_sound_pool.h"

namespace game::ImpactSoundBankExtenstions {

SoundHandle<> Play(const Ref<ImpactSoundBank>& soundBank, float impactVelocity) {
    return Play(soundBank, SoundPlacement(), impactVelocity);
}

SoundHandle<> Play(const Ref<ImpactSoundBank>& soundBank, const SoundPlacement& placement, float impactVelocity) {
    // The cooldown is checked before Fetch, so a refused play takes no instance out of the pool.
    if (!soundBank || soundBank->TimeSinceLastPlayed() <= soundBank->Cooldown()) return nullptr;
    const Ref<RuntimeSoundPool>& pool = RuntimeSoundPool::Instance();
    if (!pool) return nullptr;
    return soundBank->Start(soundBank->Fetch(*pool, impactVelocity), placement);
}

}  // namespace game::ImpactSoundBankExtenstions
