// Like AutoSingletonBehaviour, for services that are made as a copy of a template: the one named like the class, as a
// title ("Sound Desk" for SoundDesk), or else any whose root has the component.
#pragma once

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "game/foundation/auto_singleton_behaviour.h"

namespace game {

template <class T>
class AutoSingletonPrefab : public AutoSingletonBehaviour<T> {
    using Base = AutoSingletonBehaviour<T>;

public:
    void OnCreate() override {
        if (Base::HasInstance()) {
            if (Base::Find() == this) return;  // a copy of an inactive template wakes up after its making
            engine::Log::Info("Destroying additional SingletonBehaviour: " + FullName());
        }
        Base::OnCreate();
    }

private:
    friend Base;

    static std::string FullName() { return std::string(engine::TypeOf<T>().FullName()); }

    static const engine::Template* FindTemplate() {
        if (const auto* const named =
                engine::Assets::Find<engine::Template>(StringUtils::Titelize(engine::TypeOf<T>().Name())))
            return named;
        for (const engine::Template* const any : engine::Assets::All<engine::Template>())
            if (any->Root().template GetComponent<T>()) return any;
        return nullptr;
    }

    // None, with an error in the log, when there is no such template.
    static engine::Ref<T> CreateInstance() {
        const engine::Template* const prefab = FindTemplate();
        if (!prefab) {
            engine::Log::Error("Could not load AutoSingletonPrefab: " + FullName() +
                               " - Make sure it exists in the Resources directory.");
            return nullptr;
        }
        engine::SceneObject& copy = prefab->Copy();
        const engine::Ref<T> made = copy.GetComponent<T>();
        if (made)
            copy.SetName(FullName());
        else
            engine::Log::Error("Could not load AutoSingletonPrefab: " + FullName() +
                               " - Prefab does not have the component.");
        return made;
    }
};

}  // namespace game
