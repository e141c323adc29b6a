/*
 * Plays a sound bank at the object's start, when it is enabled, or both, placed and faded in as
 * the fields say.
 */
#include "game/audio/play_sound_on_start.h"

#include "game/audio/sound_bank_extenstions.h"

namespace game {

void PlaySoundOnStart::OnStart() {
    if (!_onStart) return;
    PlaySound();
    // Set only after the first play, so it counts from the next enabling on. Without _onStart it
    // is never reached.
    if (_subsequentlyOnEnable) _onEnable = true;
}

void PlaySoundOnStart::OnEnable() {
    if (_onEnable) PlaySound();
}

void PlaySoundOnStart::PlaySound() {
    SoundPlacement placement;
    if (_position == SoundPosition::TransformPosition) placement = Owner().Position();
    if (_position == SoundPosition::FollowTransform) placement = Owner();
    const SoundHandle<SoundInstance> sound = SoundBankExtenstions::Play(_soundBank, placement);
    if (!sound) return;
    // Only an effect instance is made to loop here; for other kinds _loop changes nothing.
    if (auto* const effect = dynamic_cast<EffectSoundInstance*>(sound.Get()); effect && _loop) effect->SetLooping(true);
    if (_fadeInDuration > 0) sound->FadeIn(_fadeInDuration, /*startFromZero*/ true);
}

}  // namespace game
