// Holds on to a sound that plays. Sounds are borrowed from a pool: once one has ended, its instance serves somebody
// else. A handle then refers to nothing, and whatever is done with it has no effect, so a late stop silences no
// stranger:
//
//   _strangleLoopInstance = EffectSoundBankExtenstions::Play(strangleLoop, Owner());
//   _strangleLoopInstance->SetLooping(true);
//   ...
//   _strangleLoopInstance = _strangleLoopInstance->StopAndDestroy();  // whether it still plays or not
#pragma once

#include <cstdint>

#include "game/names.h"

namespace game {

class EffectSoundInstance;

// Stands in for a sound that is no more: it takes everything, sounds never, and calls itself pooled and finished.
template <class T>
T& EndedSound() {
    static T& sound = SceneObject::CreateTemplate("Ended Sound").AddComponent<T>();
    sound.OnReturnedToPool();
    sound.Finish();
    return sound;
}

template <class T = EffectSoundInstance>
class SoundHandle {
public:
    SoundHandle() = default;
    SoundHandle(std::nullptr_t) {}
    SoundHandle(T* sound) : _sound(sound), _use(sound ? sound->CurrentUse() : 0) {}
    SoundHandle(T& sound) : SoundHandle(&sound) {}
    template <class U>
    requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>) SoundHandle(const SoundHandle<U>& other)
        : SoundHandle(other.Get()) {}

    T* Get() const {
        T* const sound = _sound.Get();
        return sound && sound->CurrentUse() == _use ? sound : nullptr;
    }
    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const {
        if (T* const sound = Get()) return sound;
        return &EndedSound<std::conditional_t<std::is_abstract_v<T>, EffectSoundInstance, T>>();
    }
    T& operator*() const { return *operator->(); }
    bool operator==(const SoundHandle& other) const { return Get() == other.Get(); }

private:
    Ref<T> _sound;
    uint32_t _use = 0;
};

}  // namespace game
