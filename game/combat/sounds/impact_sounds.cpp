/*
 * Plays the current bank when a contact is faster than the bank's least speed; without a bank the
 * thing is silent.
 */
#include "game/combat/sounds/impact_sounds.h"

#include "game/audio/impact_sound_bank_extenstions.h"

namespace game {

void ImpactSounds::OnContactBegin(const Contact& contact) {
    const float speed = Length(contact.relativeVelocity);
    if (impactSounds && speed > impactSounds->VelocityRange().Min())
        ImpactSoundBankExtenstions::Play(impactSounds, Owner().Position(), speed);
}

}  // namespace game
