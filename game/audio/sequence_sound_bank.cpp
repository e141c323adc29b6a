/*
 * Turns the bank's list of sections into one pooled sequence instance, leaving out sections that
 * have no sound.
 */
#include "game/audio/sequence_sound_bank.h"

#include "game/audio/default_sound_bank_values.h"
#include "game/audio/sequence_sound_instance.h"
#include "game/audio/sound_pool.h"

namespace game {

bool SequenceSoundBank::IsPlayable() const {
    return std::any_of(_sections.begin(), _sections.end(),
                       [](const SectionData& section) { return section.Sound.HasValue(); });
}

SequenceSoundInstance* SequenceSoundBank::Fetch(ISoundPool& soundPool) {
    // Checked before the pool is asked, so a bank with nothing to play takes no instance.
    if (!IsPlayable()) return nullptr;
    SequenceSoundInstance& sound = soundPool.FetchFromPool<SequenceSoundInstance>();
    for (const SectionData& section : _sections)
        if (section.Sound.HasValue()) sound.AddSection(section);
    // Mixer group and filters come after the sections, because the instance passes them on to the
    // children it has at that moment.
    if (_outputMixer) sound.SetMixerGroup(_outputMixer);
    AddFilters(sound);
    return &sound;
}

void SequenceSoundBank::ApplyDefaultValues() {
    if (const auto values = DefaultSoundBankValues::Instance()) _outputMixer = values->SequenceBank().OutputMixer;
}

}  // namespace game
