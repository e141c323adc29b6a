/*
 * Turns a bank into a playing sound. Banks made of several sounds go through PlaySeveral, which
 * fetches an instance from the shared pool and lets the bank start it; effect and impact banks go
 * to Play functions of their own. The Play for any bank finds the concrete kind by casting.
 */
#include "game/audio/sound_bank_extenstions.h"

#include "engine/core/log.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/audio/impact_sound_bank_extenstions.h"
#include "game/audio/runtime_sound_pool.h"

namespace game {

// The sound type is read off the bank's Fetch inside decltype, which evaluates nothing, so neither
// bank nor pool has to exist yet. It also decides the kind of handle the caller gets.
template <class Bank>
static auto PlaySeveral(const Ref<Bank>& bank, const SoundPlacement& placement) {
    using Sound = std::remove_pointer_t<decltype(bank->Fetch(*RuntimeSoundPool::Instance()))>;
    if (!bank || !RuntimeSoundPool::Instance()) return SoundHandle<Sound>();
    Sound* const sound = bank->Fetch(*RuntimeSoundPool::Instance());
    return sound ? bank->Start(*sound, placement) : SoundHandle<Sound>();
}

SoundHandle<AmbienceSoundInstance> AmbienceSoundBankExtenstions::Play(const Ref<AmbienceSoundBank>& soundBank,
                                                                      const SoundPlacement& placement) {
    return PlaySeveral(soundBank, placement);
}
SoundHandle<BlendSoundInstance> BlendSoundBankExtenstions::Play(const Ref<BlendSoundBank>& soundBank,
                                                                const SoundPlacement& placement) {
    return PlaySeveral(soundBank, placement);
}
SoundHandle<SequenceSoundInstance> SequenceSoundBankExtenstions::Play(const Ref<SequenceSoundBank>& soundBank,
                                                                      const SoundPlacement& placement) {
    return PlaySeveral(soundBank, placement);
}

SoundHandle<SoundInstance> SoundBankExtenstions::Play(const Ref<SoundBank>& soundBank,
                                                      const SoundPlacement& placement) {
    constexpr float hardImpact = 1000;
    // May be null: each cast then gives null too, and the call falls through to the empty handle
    // at the end, like a bank of a kind not listed here.
    SoundBank* const bank = soundBank.Get();
    if (auto* const effect = dynamic_cast<EffectSoundBank*>(bank))
        return EffectSoundBankExtenstions::Play(effect, placement);
    if (auto* const impact = dynamic_cast<ImpactSoundBank*>(bank)) {
        const SoundHandle<> sound = ImpactSoundBankExtenstions::Play(impact, placement, hardImpact);
        // Logged only if a sound really started.
        if (sound) Log::Error("No velocity for impact sound", bank);
        return sound;
    }
    // Wrapped in a Ref again because PlaySeveral deduces the bank's type from one.
    if (auto* const blend = dynamic_cast<BlendSoundBank*>(bank)) return PlaySeveral(Ref(blend), placement);
    if (auto* const ambience = dynamic_cast<AmbienceSoundBank*>(bank)) return PlaySeveral(Ref(ambience), placement);
    if (auto* const sequence = dynamic_cast<SequenceSoundBank*>(bank)) return PlaySeveral(Ref(sequence), placement);
    return nullptr;
}

}  // namespace game
