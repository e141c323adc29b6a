/*
 * Passes on to the child sounds what is done to the whole, and keeps them until the whole ends.
 * Subclasses get children with AddChild, start them with PlayAsPlaced and drive them in
 * UpdateChildren, which UpdateSound calls while this sound plays. Children are held by handle, so
 * one that is gone is skipped and later dropped from the list.
 */
#include "game/audio/multi_sound_instance.h"

#include "game/audio/clip_or_bank.h"
#include "game/audio/sound_bank_filters.h"
#include "game/audio/sound_pool.h"

namespace game {

void MultiSoundInstance::RegisterChildSound(SoundInstance& sound) {
    _childSounds.push_back(sound);
}
void MultiSoundInstance::DeregisterChildSound(SoundInstance& sound) {
    std::erase(_childSounds, SoundHandle<SoundInstance>(sound));
}

SoundInstance* MultiSoundInstance::AddChild(const ClipOrBank& entry, const FloatRange& rolloffDistance, bool looping,
                                            float delay) {
    SoundInstance* const sound = entry.Fetch(*_soundPool);
    if (!sound) return nullptr;
    if (auto* const effect = dynamic_cast<EffectSoundInstance*>(sound)) {
        effect->SetLooping(looping);
        // Only a bare clip takes the distances given here; a sound from a bank is left as the bank
        // made it.
        if (entry.IsClip()) effect->SetRolloffDistance(rolloffDistance.Min(), rolloffDistance.Max());
    }
    sound->SetDelay(delay);
    // A child that has finished must stay, since it may be rewound and played again;
    // StopAndDestroy ends it with the whole.
    sound->SetAutoDestroy(false);
    RegisterChildSound(*sound);
    return sound;
}

void MultiSoundInstance::PlayAsPlaced(SoundInstance& sound) {
    sound.Play(_positionMode, _followTransform, Owner().Position());
}

// ---- what is done to it is done to all

void MultiSoundInstance::Pause() {
    ForEachChild([](SoundInstance& child) { child.Pause(); });
    _state = State::Paused;
}
void MultiSoundInstance::Resume() {
    ForEachChild([](SoundInstance& child) { child.Resume(); });
    _state = State::Playing;
}
void MultiSoundInstance::Rewind() {
    SoundInstance::Rewind();
    ForEachChild([](SoundInstance& child) { child.Rewind(); });
}
SoundInstance& MultiSoundInstance::SetPersistant(bool persistant) {
    ForEachChild([&](SoundInstance& child) { child.SetPersistant(persistant); });
    return SoundInstance::SetPersistant(persistant);
}
SoundInstance& MultiSoundInstance::SetMixerGroup(const Ref<AudioGroup>& mixerGroup) {
    ForEachChild([&](SoundInstance& child) { child.SetMixerGroup(mixerGroup); });
    return SoundInstance::SetMixerGroup(mixerGroup);
}
SoundInstance& MultiSoundInstance::SetDelay(float delayDuration) {
    ForEachChild([&](SoundInstance& child) { child.SetDelay(delayDuration); });
    return SoundInstance::SetDelay(delayDuration);
}
void MultiSoundInstance::AddFilter(SoundBankFilter& filter) {
    SoundInstance::AddFilter(filter);
    ForEachChild([&](SoundInstance& child) { child.AddFilter(filter); });
}
std::nullptr_t MultiSoundInstance::StopAndDestroy() {
    // The children are ended first, while the list still names them: Reset empties it.
    ForEachChild([](SoundInstance& child) { child.StopAndDestroy(); });
    return SoundInstance::StopAndDestroy();
}
void MultiSoundInstance::Reset() {
    SoundInstance::Reset();
    _childSounds.clear();
}

void MultiSoundInstance::UpdateSound(float deltaTime) {
    SoundInstance::UpdateSound(deltaTime);
    std::erase_if(_childSounds, [](const SoundHandle<SoundInstance>& child) { return !child; });
    // The object this sound was to follow is gone, so there is no place left to play at.
    const bool isLost = _positionMode == PositionMode::FollowingTransform && !_followTransform;
    if (IsPlaying() && !isLost) UpdateChildren(deltaTime);
    // Checked after UpdateChildren, which may have called Finish just now.
    if (isLost || (HasFinished() && AutoDestroy())) StopAndDestroy();
}

}  // namespace game
