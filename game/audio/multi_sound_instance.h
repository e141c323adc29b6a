// Several sounds played as one. They come from the same pool, get its volume and pitch, and end with it.
#pragma once

#include "game/audio/effect_sound_instance.h"

namespace game {

class ClipOrBank;

class MultiSoundInstance : public SoundInstance {
public:
    void RegisterChildSound(SoundInstance& sound);
    void DeregisterChildSound(SoundInstance& sound);

    void Pause() override;
    void Resume() override;
    void Rewind() override;
    SoundInstance& SetPersistant(bool persistant) override;
    SoundInstance& SetMixerGroup(const Ref<AudioGroup>& mixerGroup) override;
    SoundInstance& SetDelay(float delayDuration) override;
    void AddFilter(SoundBankFilter& filter) override;
    std::nullptr_t StopAndDestroy() override;
    void UpdateSound(float deltaTime) override;

protected:
    void Reset() override;
    virtual void UpdateChildren(float deltaTime) = 0;  // while it plays

    // The sound of an entry, registered and kept until this one ends. None when the entry yields nothing.
    SoundInstance* AddChild(const ClipOrBank& entry, const FloatRange& rolloffDistance, bool looping, float delay);
    void PlayAsPlaced(SoundInstance& sound);  // where this one plays
    float ChildVolume() const { return _parentVolumeMultiplier * VolumeMultiplier(); }
    float ChildPitch() const { return _parentPitchMultiplier * PitchMultiplier(); }

private:
    template <class Call>
    void ForEachChild(Call&& call) {
        for (const SoundHandle<SoundInstance>& sound : _childSounds)
            if (SoundInstance* const child = sound.Get()) call(*child);
    }

    std::vector<SoundHandle<SoundInstance>> _childSounds;
};

}  // namespace game
