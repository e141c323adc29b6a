// The base of the managers that stand in scenes, one of each:
//
//   class UnitManager : public SingletonBehaviour<UnitManager> { ... };
//   if (UnitManager* const units = UnitManager::Find()) units->RegisterUnit(unit);
//
// A manager goes with its scene. One that lives on says so in its OnCreate, after the base's:
//
//   void MusicManager::OnCreate() {
//       SingletonBehaviour::OnCreate();  // always first: without it the manager is never found
//       if (Instance() == this) Owner().SurviveSceneSwitch();
//   }
#pragma once

#include "engine/core/component.h"
#include "engine/core/scenes.h"

namespace game {

template <class T>
class SingletonBehaviour : public engine::Component {
public:
    // Empty before the manager was created and after its end; using it then throws. Never searches.
    static const engine::Ref<T>& Instance() { return _instance; }
    static bool HasInstance() { return static_cast<bool>(_instance); }
    static T* Find() { return _instance.Get(); }  // or none

    // For who runs before the manager's own OnCreate.
    static const engine::Ref<T>& FindInstance() {
        if (!_instance) _instance = engine::Scenes::Find<T>();
        return _instance;
    }

    // The first one stays. A second removes its own object at the end of the frame; until then it still runs.
    void OnCreate() override {
        if (!_instance)
            _instance = static_cast<T*>(this);
        else if (_instance.Get() != this)
            engine::Destroy(&Owner());
    }
    void OnDestroy() override {
        if (_instance.Get() == this) _instance = nullptr;
    }

private:
    inline static engine::Ref<T> _instance;
};

}  // namespace game
