// An entry of a bank that is made of several sounds: a plain clip, or another bank of any kind.
#pragma once

#include "engine/audio/audio_clip.h"
#include "game/audio/sound_handle.h"

namespace game {

class ISoundPool;
class SoundBank;
class SoundInstance;

class ClipOrBank {
    DESIGNED(ClipOrBank, _isBank, _audioClip, _soundBank)
public:
    explicit ClipOrBank(bool isBank = false) : _isBank(isBank) {}

    bool IsBank() const { return _isBank; }
    bool IsClip() const { return !_isBank; }
    const Ref<AudioClip>& Clip() const { return _audioClip; }
    const Ref<SoundBank>& Bank() const { return _soundBank; }
    bool HasValue() const;
    bool IsEmpty() const { return !HasValue(); }
    std::string GetName() const;
    SoundInstance* Fetch(ISoundPool& pool) const;  // ready to be played; none for an empty entry or bank

private:
    bool _isBank;  // only what it says counts
    Ref<AudioClip> _audioClip;
    Ref<SoundBank> _soundBank;
};

}  // namespace game
