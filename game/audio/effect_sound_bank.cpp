/*
 * Fills a pooled effect instance from the bank: Prepare first, then volume and pitch, then the
 * filters.
 */
#include "game/audio/effect_sound_bank.h"

#include "game/audio/default_sound_bank_values.h"
#include "game/audio/effect_sound_instance.h"
#include "game/audio/sound_pool.h"

namespace game {

EffectSoundInstance& EffectSoundBank::Fetch(ISoundPool& soundPool) {
    EffectSoundInstance& sound = soundPool.FetchFromPool<EffectSoundInstance>();
    Prepare(sound);
    // Drawn for each fetch, so repeats differ: 0.4 to 0.6 may give 0.43 now and 0.58 next.
    sound.SetBaseVolume(_volumeRange.ChooseRandom());
    sound.SetBasePitch(_pitchRange.ChooseRandom());
    AddFilters(sound);
    return sound;
}

void EffectSoundBank::ApplyDefaultValues() {
    if (const auto values = DefaultSoundBankValues::Instance()) Apply(values->EffectBank());
}

}  // namespace game
