/*
 * Sets up a pooled instance for one impact: the speed's place in the velocity range picks the
 * volume, while the pitch is drawn at random.
 */
#include "game/audio/impact_sound_bank.h"

#include "game/audio/default_sound_bank_values.h"
#include "game/audio/impact_sound_instance.h"
#include "game/audio/sound_pool.h"

namespace game {

ImpactSoundInstance& ImpactSoundBank::Fetch(ISoundPool& soundPool, float impactVelocity) {
    ImpactSoundInstance& sound = soundPool.FetchFromPool<ImpactSoundInstance>();
    Prepare(sound);
    sound.SetImpactVelocity(impactVelocity);
    sound.SetVelocityRange(_velocityRange.Min(), _velocityRange.Max());
    // Not drawn by chance: the speed says how loud it is.
    sound.SetBaseVolume(_volumeRange.GetValue(_velocityRange.GetProportion(impactVelocity)));
    sound.SetBasePitch(_pitchRange.ChooseRandom());
    AddFilters(sound);
    return sound;
}

void ImpactSoundBank::ApplyDefaultValues() {
    const auto values = DefaultSoundBankValues::Instance();
    // Without the defaults object the bank keeps the values it has.
    if (!values) return;
    Apply(values->ImpactBank());
    // The range is declared in this class, not in SingleSoundBank, so it is copied here
    // separately.
    _velocityRange = values->ImpactBank().VelocityRange;
}

}  // namespace game
