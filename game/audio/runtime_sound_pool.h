// Keeps all sound instances for the whole program, runs those that play, and is the switch for sound effects.
#pragma once

#include "game/audio/sound_instance.h"
#include "game/audio/sound_pool.h"
#include "game/foundation/auto_singleton_behaviour.h"

namespace game {

class RuntimeSoundPool : public AutoSingletonBehaviour<RuntimeSoundPool>, public ISoundPool {
public:
    void ReturnToPool(SoundInstance& sound) override;
    void StopNonPersistantSounds();

    // Off: plays still give instances, which make no sound. On again: what was started before stays silent.
    void ClearSound(bool isOn);

    int ActiveCount() const { return static_cast<int>(_activeInstances.size()); }
    int InactiveCount() const { return _inactiveInstances.GetCount<SoundInstance>(/*includeChildTypes*/ true); }

    void OnCreate() override;
    void OnAfterFrame() override;

protected:
    SoundInstance& Fetch(SoundInstance* (*findIdle)(const IdleSounds&), const Type& kind) override;

private:
    void Grow(const Type& kind);
    void EndUnheard();

    IdleSounds _inactiveInstances;
    std::vector<Ref<SoundInstance>> _activeInstances;  // as they were handed out: a sound of several before its parts
    std::vector<Ref<SoundInstance>> _updating;
};

}  // namespace game
