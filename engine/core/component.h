// The base of everything that gives a scene object its behaviour.
#pragma once

#include <functional>
#include <vector>

#include "engine/core/designed.h"
#include "engine/core/maths.h"
#include "engine/core/scene_object.h"

namespace engine {

class Routine;
class RoutineHandle;
struct Contact;  // engine/physics/contact.h

class Component : public Object {
public:
    // Types with a lower number are created, started and called first; within one number the order is that of creation.
    // A class sets its own to be early or late, with the reason beside it.
    static constexpr int CallOrder = 0;

    SceneObject& Owner() const { return *_owner; }
    std::string Name() const override;

    bool IsEnabled() const { return _enabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return _on; }

    // Called by the engine, each only where a class overrides it; overrides are public. What they throw ends that call
    // only. See "Objects, components, references" in docs/engine.md for when each comes.
    // The first two also come on inactive objects: they are for what must be right before anybody looks. OnMade comes
    // before OnCreate, once the object has its place in the hierarchy; a copy is handed its original.
    virtual void OnMade(const Component* /*original*/) {}
    virtual void OnParentChange(bool /*keptWorldPlace*/) {}
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnPhysicsStep() {}
    virtual void OnFrame() {}
    virtual void OnAfterFrame() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnContactBegin(const Contact&) {}  // a disabled component still gets contacts
    virtual void OnContactStay(const Contact&) {}
    virtual void OnContactEnd(const Contact&) {}
    virtual void OnTriggerEnter(const Contact&) {}
    virtual void OnTriggerStay(const Contact&) {}
    virtual void OnTriggerExit(const Contact&) {}
    virtual void OnJointBreak(float /*force*/) {}
    virtual void OnAppPause(bool /*paused*/) {}
    virtual void OnAppQuit() {}

    // Runs up to the routine's first wait before it returns. The routine ends with this component, or when its object
    // is deactivated; a disabled component keeps its routines. On an inactive object: logs, and nothing runs.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines();
    RoutineHandle CallAfter(float seconds, std::function<void()> call);  // scaled time

    // Short forms of the same operations on the owner.
    template <class T>
    T* GetComponent() const {
        return _owner->GetComponent<T>();
    }
    template <class T>
    T* GetComponentInParents() const {
        return _owner->GetComponentInParents<T>();
    }
    template <class T>
    T* GetComponentInChildren(bool includeInactive = false) const {
        return _owner->GetComponentInChildren<T>(includeInactive);
    }
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool includeInactive = false) const {
        return _owner->GetComponentsInChildren<T>(includeInactive);
    }

private:
    friend class SceneObject;
    friend class World;

    SceneObject* _owner = nullptr;
    bool _enabled = true;
    bool _created = false;  // OnCreate has run
    bool _on = false;       // enabled on an active object, and told so
    bool _started = false;
};

}  // namespace engine
