// Sections that play one after another. See SequenceSoundBank. Its place in the sequence counts every repetition.
#pragma once

#include "game/audio/multi_sound_instance.h"
#include "game/audio/sequence_sound_bank.h"

namespace game {

class SequenceSoundInstance : public MultiSoundInstance {
public:
    using SectionData = SequenceSoundBank::SectionData;

    void AddSection(const SectionData& sectionData);
    bool HasNextSection() const { return _effectiveSectionIndex < GetEffectiveSectionCount() - 1; }
    bool HasPreviousSection() const { return _effectiveSectionIndex > 0; }
    int GetEffectiveSectionCount() const;

    // None past the end.
    SoundInstance* GetCurrentSound() const;
    const SectionData* GetCurrentData() const;
    const SectionData* GetNextData() const;

    void PlayNextSection();
    void PlayPreviousSection();

    void Resume() override;
    void Rewind() override;  // to the first section: a sequence within another one is repeated whole
    std::string GetStatusString() const override;

protected:
    void Reset() override;
    void UpdateChildren(float deltaTime) override;

private:
    int SectionAt(int effectiveIndex) const;  // -1 past the end
    void MoveTo(int effectiveIndex);
    bool IsTimeForNext(const SoundInstance& current) const;  // which overlaps this one

    std::vector<SoundHandle<SoundInstance>> _sectionSounds;
    std::vector<SectionData> _sectionData;  // of the same places
    int _effectiveSectionIndex = 0;
};

}  // namespace game
