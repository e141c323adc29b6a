// How a manager is asked for that has rules of its own about who is the one, in the words that serve for all:
//
//   class MissionManager : public Component, public Known<MissionManager> { ... };
//   void MissionManager::OnCreate() { instance = this; }
//
// One that needs no such rules is a SingletonBehaviour.
#pragma once

#include "engine/core/ref.h"

namespace game {

template <class T>
class Known {
public:
    inline static engine::Ref<T> instance;

    static const engine::Ref<T>& Instance() { return instance; }  // using it while there is none throws
    static bool HasInstance() { return static_cast<bool>(instance); }
    static T* Find() { return instance.Get(); }  // or none
};

}  // namespace game
