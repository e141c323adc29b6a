/*
 * Plays its sections in order, where a section with several repetitions takes up several places.
 * _effectiveSectionIndex counts those places, and SectionAt turns it into an index for the lists
 * of sounds and data. UpdateChildren drives it all: it goes on when the current sound has
 * finished, or earlier when the next section has a negative delay, and finishes after the last
 * place.
 */
#include "game/audio/sequence_sound_instance.h"

namespace game {

void SequenceSoundInstance::AddSection(const SectionData& sectionData) {
    SoundInstance* const sound =
        AddChild(sectionData.Sound, sectionData.RolloffDistance, sectionData.Loop, std::max(sectionData.Delay, 0.0f));
    if (!sound) return;
    // Both lists grow together, so that one index fits both; a section without a sound enters
    // neither.
    _sectionSounds.push_back(*sound);
    _sectionData.push_back(sectionData);
}

int SequenceSoundInstance::GetEffectiveSectionCount() const {
    int count = 0;
    for (const SectionData& section : _sectionData) count += section.EffectiveRepititions();
    return count;
}

// With repetitions of 2, 1 and 3 the sections end at 2, 3 and 6: place 2 is section 1, and place 6
// gives -1. A section with 0 repetitions is passed over.
int SequenceSoundInstance::SectionAt(int effectiveIndex) const {
    int end = 0;
    for (size_t i = 0; i < _sectionData.size(); ++i) {
        end += _sectionData[i].EffectiveRepititions();
        if (end > effectiveIndex) return static_cast<int>(i);
    }
    return -1;
}

SoundInstance* SequenceSoundInstance::GetCurrentSound() const {
    const int section = SectionAt(_effectiveSectionIndex);
    return section < 0 ? nullptr : _sectionSounds[static_cast<size_t>(section)].Get();
}
const SequenceSoundInstance::SectionData* SequenceSoundInstance::GetCurrentData() const {
    const int section = SectionAt(_effectiveSectionIndex);
    return section < 0 ? nullptr : &_sectionData[static_cast<size_t>(section)];
}
const SequenceSoundInstance::SectionData* SequenceSoundInstance::GetNextData() const {
    const int section = SectionAt(_effectiveSectionIndex + 1);
    return section < 0 ? nullptr : &_sectionData[static_cast<size_t>(section)];
}

void SequenceSoundInstance::MoveTo(int effectiveIndex) {
    if (SoundInstance* const sound = GetCurrentSound()) {
        // The sound being left is put back to its beginning, as a repetition plays the very same
        // instance again.
        sound->Pause();
        sound->Rewind();
    }
    _effectiveSectionIndex = effectiveIndex;
    if (SoundInstance* const sound = GetCurrentSound()) {
        if (sound->HasFinished()) sound->Rewind();  // it was overlapped and played on to its end
        PlayAsPlaced(*sound);
    }
}
void SequenceSoundInstance::PlayNextSection() {
    if (HasNextSection()) MoveTo(_effectiveSectionIndex + 1);
}
void SequenceSoundInstance::PlayPreviousSection() {
    if (HasPreviousSection()) MoveTo(_effectiveSectionIndex - 1);
}

bool SequenceSoundInstance::IsTimeForNext(const SoundInstance& current) const {
    // A repetition is the same sound once more: it can't overlap itself.
    if (!HasNextSection() || SectionAt(_effectiveSectionIndex) == SectionAt(_effectiveSectionIndex + 1)) return false;
    const float delay = GetNextData()->Delay;
    const auto* const effect = dynamic_cast<const EffectSoundInstance*>(&current);
    // What loops has no end that the next one could begin before.
    return delay < 0 && effect && effect->IsPlaying() && !effect->IsLooping() && effect->TimeRemaining() < -delay;
}

void SequenceSoundInstance::UpdateChildren(float /*deltaTime*/) {
    SoundInstance* sound = GetCurrentSound();
    // No sound means that there are no sections or that the current child is gone; both end the
    // sequence.
    if (!sound || (sound->HasFinished() && !HasNextSection())) {
        Finish();
        return;
    }
    if (sound->HasFinished()) {
        PlayNextSection();
    } else if (IsTimeForNext(*sound)) {
        // MoveTo isn't used here, because it would pause the sound that is to play on.
        ++_effectiveSectionIndex;  // the last one plays on to its end
        PlayAsPlaced(*GetCurrentSound());
    }
    sound = GetCurrentSound();
    if (!sound) return;
    // This also starts the first section again after a Rewind, which leaves the sounds paused.
    if (!sound->IsPlaying()) PlayAsPlaced(*sound);
    sound->SetParentMultipliers(ChildVolume(), ChildPitch());
}

// Sections that were played are paused, too: they must not go on beside this one.
void SequenceSoundInstance::Resume() {
    if (SoundInstance* const sound = GetCurrentSound()) sound->Resume();
    _state = State::Playing;
}
void SequenceSoundInstance::Rewind() {
    // Paused before the index goes back to 0, or a later section could play on beside the first.
    for (const SoundHandle<SoundInstance>& sound : _sectionSounds)
        if (sound) sound->Pause();
    MultiSoundInstance::Rewind();
    _effectiveSectionIndex = 0;
}

void SequenceSoundInstance::Reset() {
    MultiSoundInstance::Reset();
    _sectionSounds.clear();
    _sectionData.clear();
    _effectiveSectionIndex = 0;
}

std::string SequenceSoundInstance::GetStatusString() const {
    // Places are shown, not sections: the second repetition in the example of 2, 1 and 3 reads
    // 2/6.
    const int count = GetEffectiveSectionCount();
    if (const SectionData* const current = GetCurrentData())
        return current->Sound.GetName() + " (" + std::to_string(_effectiveSectionIndex + 1) + "/" +
               std::to_string(count) + ")\n";
    return _effectiveSectionIndex < count || count == 0 ? "No sections" : "Finished";
}

}  // namespace game
