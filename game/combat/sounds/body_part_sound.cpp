/*
 * Picks the hard or the soft bank by speed; a hit exactly at the threshold is hard.
 */
#include "game/combat/sounds/body_part_sound.h"

#include "game/audio/impact_sound_bank_extenstions.h"

namespace game {

void BodyPartSound::PlaySound(float speed) const {
    ImpactSoundBankExtenstions::Play(speed >= _hardThreshold ? _hardHit : _softHit, Owner().Position(), speed);
}

}  // namespace game
