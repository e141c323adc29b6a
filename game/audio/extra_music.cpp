/*
 * Plays one clip from creation on and swaps it for the menu clip while the time scale is below
 * 0.3, with the play position carried over.
 */
#include "game/audio/extra_music.h"

#include "engine/core/time.h"

namespace game {

void ExtraMusic::OnCreate() {
    _audioSource = GetComponent<AudioSource>();
    _audioSource->clip = _musicClip;
    _audioSource->Play();
}

void ExtraMusic::OnFrame() {
    const bool isNormal = Time::Scale() >= 0.3f;
    if (isNormal == _currentlyPlayingNormalMusic) return;
    _currentlyPlayingNormalMusic = isNormal;
    SwitchTo(isNormal ? _musicClip : _musicMenuClip);
}

void ExtraMusic::SwitchTo(const Ref<AudioClip>& clip) {
    const float position = _audioSource->PlayPosition();
    const float length = clip ? clip->Length() : 0;
    _audioSource->Stop();
    _audioSource->clip = clip;
    _audioSource->Play();
    // The clips may differ in length: 50 seconds into the old one becomes 10 in a clip of 40.
    _audioSource->SetPlayPosition(length > 0 ? std::fmod(position, length) : 0);
}

}  // namespace game
