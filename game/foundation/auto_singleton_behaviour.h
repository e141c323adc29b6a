// The base of services that nobody places in a scene: the first use makes one, on an object of its own. It goes with
// the scene that was open then; the next use makes another.
#pragma once

#include "engine/core/component.h"
#include "engine/core/world.h"
#include "game/foundation/extensions/string_utils.h"

namespace game {

template <class T>
class AutoSingletonBehaviour : public engine::Component {
public:
    // Empty only while the program ends: what is destroyed then must not bring the service back.
    static const engine::Ref<T>& Instance() {
        EnsureInstanceExists();
        return _instance;
    }
    static bool HasInstance() { return static_cast<bool>(_instance); }
    static T* Find() { return _instance.Get(); }  // or none
    static void EnsureInstanceExists() {
        if (!_instance && !engine::World::IsQuitting()) _instance = T::CreateInstance();
    }

    // A derived class calls the base's first, and once: it does not ask whether it is itself the one.
    void OnCreate() override {
        if (!_instance)
            _instance = static_cast<T*>(this);
        else
            engine::Destroy(&Owner());
    }
    void OnDestroy() override {
        if (_instance.Get() != this) return;
        engine::Destroy(&Owner());
        _instance = nullptr;
    }

private:
    static engine::Ref<T> CreateInstance() {
        const std::string name(engine::TypeOf<T>().FullName());
        return engine::SceneObject::Create(StringUtils::Titelize(name)).template AddComponent<T>();
    }

    inline static engine::Ref<T> _instance;
};

}  // namespace game
