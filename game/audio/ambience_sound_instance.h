// A place that sounds until it is stopped. See AmbienceSoundBank.
#pragma once

#include "game/audio/ambience_sound_bank.h"
#include "game/audio/multi_sound_instance.h"

namespace game {

class AmbienceSoundInstance : public MultiSoundInstance {
public:
    // The entries are copied: they stay what they were when the sound began.
    void AddLoop(const AmbienceSoundBank::LoopData& loopData);
    void AddEffect(const AmbienceSoundBank::EffectData& effectData);
    void DeregisterEffect(SoundInstance& effect);

    std::string GetStatusString() const override;

protected:
    void Reset() override;
    void UpdateChildren(float deltaTime) override;

private:
    struct Loop {
        SoundHandle<SoundInstance> sound;
        AmbienceSoundBank::LoopData data;
        float seed;  // its place on the noise that its volume follows
    };
    struct Effect {
        AmbienceSoundBank::EffectData data;
        float cooldown;  // seconds to the next one
    };
    struct Spawned {
        SoundHandle<SoundInstance> sound;
        std::string name;
    };
    void Spawn(const AmbienceSoundBank::EffectData& data);

    std::vector<Loop> _loops;
    std::vector<Effect> _effects;
    std::vector<Spawned> _effectSounds;  // still playing
};

}  // namespace game
