// Where banks take their sound instances from.
#pragma once

#include "game/foundation/containers/type_instance_collection.h"
#include "game/names.h"

namespace game {

class SoundInstance;

class ISoundPool {
public:
    virtual ~ISoundPool() = default;

    template <class T>
    T& FetchFromPool() {  // of this kind or one derived from it
        const auto findIdle = [](const IdleSounds& idle) -> SoundInstance* { return idle.GetFirstInstance<T>(true); };
        return static_cast<T&>(Fetch(findIdle, TypeOf<T>()));
    }
    virtual void ReturnToPool(SoundInstance& sound) = 0;

protected:
    using IdleSounds = TypeInstanceCollection<SoundInstance>;
    virtual SoundInstance& Fetch(SoundInstance* (*findIdle)(const IdleSounds&), const Type& kind) = 0;
};

}  // namespace game
