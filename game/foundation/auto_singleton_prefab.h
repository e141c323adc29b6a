// Like AutoSingletonBehaviour, for services that are made as a copy of a template: the one named like the class, as a
// title ("Sound Desk" for SoundDesk), or else any whose root has the component.
#pragma once

#include "engine/assets/assets.h"
#include "engine/core/component.h"
#include "engine/core/log.h"
#include "game/foundation/extensions/string_utils.h"

namespace game {

template <class T>
class AutoSingletonPrefab : public engine::Component {
public:
    // Empty, with an error in the log, when there is no such template, and while the program ends.
    static const engine::Ref<T>& Instance() {
        EnsureInstanceExists();
        return _instance;
    }
    static bool HasInstance() { return static_cast<bool>(_instance); }
    static void EnsureInstanceExists() {
        if (!_instance && !engine::World::IsQuitting()) CreateInstance();
    }

    // A derived class calls the base's first.
    void OnCreate() override {
        if (!_instance) {
            _instance = static_cast<T*>(this);
        } else if (_instance.Get() != this) {
            engine::Log::Info("Destroying additional SingletonBehaviour: " + FullName());
            engine::Destroy(&Owner());
        }
    }
    void OnDestroy() override {
        if (_instance.Get() != this) return;
        engine::Destroy(&Owner());
        _instance = nullptr;
    }

private:
    static std::string FullName() { return std::string(engine::TypeOf<T>().FullName()); }

    static const engine::Template* FindTemplate() {
        if (const auto* const named =
                engine::Assets::Find<engine::Template>(StringUtils::Titelize(engine::TypeOf<T>().Name())))
            return named;
        for (const engine::Template* const any : engine::Assets::All<engine::Template>())
            if (any->Root().template GetComponent<T>()) return any;
        return nullptr;
    }

    static void CreateInstance() {
        const engine::Template* const prefab = FindTemplate();
        if (!prefab) {
            engine::Log::Error("Could not load AutoSingletonPrefab: " + FullName() +
                               " - Make sure it exists in the Resources directory.");
            return;
        }
        engine::SceneObject& copy = prefab->Copy();
        _instance = copy.GetComponent<T>();
        if (_instance)
            copy.SetName(FullName());
        else
            engine::Log::Error("Could not load AutoSingletonPrefab: " + FullName() +
                               " - Prefab does not have the component.");
    }

    inline static engine::Ref<T> _instance;
};

}  // namespace game
