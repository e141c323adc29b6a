/*
 * Turns the loops and effects of a bank into one pooled instance. Fetch hands it the entries that
 * have a sound, then the mixer group, if there is one, and the filters.
 */
#include "game/audio/ambience_sound_bank.h"

#include "game/audio/ambience_sound_instance.h"
#include "game/audio/default_sound_bank_values.h"
#include "game/audio/sound_pool.h"

namespace game {

bool AmbienceSoundBank::IsPlayable() const {
    const auto hasValue = [](const auto& entry) { return entry.Sound.HasValue(); };
    return std::any_of(_effects.begin(), _effects.end(), hasValue) ||
           std::any_of(_loops.begin(), _loops.end(), hasValue);
}

AmbienceSoundInstance* AmbienceSoundBank::Fetch(ISoundPool& soundPool) {
    // Asked before the pool is touched, so a bank without sounds takes no instance out of it.
    if (!IsPlayable()) return nullptr;
    AmbienceSoundInstance& sound = soundPool.FetchFromPool<AmbienceSoundInstance>();
    for (const EffectData& effect : _effects)
        if (effect.Sound.HasValue()) sound.AddEffect(effect);
    for (const LoopData& loop : _loops)
        if (loop.Sound.HasValue()) sound.AddLoop(loop);
    if (_outputMixer) sound.SetMixerGroup(_outputMixer);
    AddFilters(sound);
    return &sound;
}

void AmbienceSoundBank::ApplyDefaultValues() {
    if (const auto values = DefaultSoundBankValues::Instance()) _outputMixer = values->AmbienceBank().OutputMixer;
}

}  // namespace game
