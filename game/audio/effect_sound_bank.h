// The sound of something: a punch, a door, a cry. Play it with EffectSoundBankExtenstions.
#pragma once

#include "game/audio/single_sound_bank.h"

namespace game {

class ISoundPool;

class EffectSoundBank : public SingleSoundBank {
    DESIGNED(EffectSoundBank)
public:
    EffectSoundInstance& Fetch(ISoundPool& soundPool);  // ready to be played
    void ApplyDefaultValues() override;
};

}  // namespace game
