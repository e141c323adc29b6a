// A thing in a scene: a name, a place in the hierarchy, a transform, and components that give it behaviour.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/core/maths.h"
#include "engine/core/members.h"
#include "engine/core/object.h"
#include "engine/core/type.h"

namespace engine {

class Component;
class Scene;

// Told whenever an object or one above it was moved, turned or scaled, and when it changed its layer. Physics follows
// its bodies this way.
class MoveWatcher {
public:
    virtual void ObjectMoved() = 0;

protected:
    ~MoveWatcher() = default;
};

struct Placement {
    SceneObject* parent = nullptr;
    Vec3 position = Zero;  // in the world
    Quat rotation = Quat(1, 0, 0, 0);
};

class SceneObject final : public Object {
public:
    // Active, without components, in the active scene or below a parent (with a local transform of identity).
    static SceneObject& Create(std::string name = "", SceneObject* parent = nullptr);
    static SceneObject& CreateTemplate(std::string name = "");  // the caller keeps it

    // A copy with all that is below it, of a template or a live object: designer fields as they are now, references
    // inside the tree to the copies; without listeners, routines and tweens. The second form places it first.
    SceneObject& Copy(SceneObject* parent = nullptr) const;  // keeps the local transform
    SceneObject& Copy(const Placement& placement) const;
    SceneObject& CopyAsTemplate() const;  // the caller keeps it
    // Several trees that may refer to one another; all are there before the first of them comes to life.
    static void CopyTogether(std::span<const SceneObject* const> originals);

    std::string Name() const override { return _name; }
    const std::string& GetName() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    const std::string& Tag() const { return _tag; }
    void SetTag(std::string tag) { _tag = std::move(tag); }
    int Layer() const { return _layer; }
    void SetLayer(int layer);  // 0 to 31

    bool IsActive() const { return _active; }  // its own flag
    bool IsActiveInHierarchy() const { return _activeInHierarchy; }
    void SetActive(bool active);

    Scene* GetScene() const;                         // none for a template
    bool IsTemplate() const { return _isTemplate; }  // to be copied; never lives
    void SurviveSceneSwitch();                       // moves this root object out of all scenes, for good

    // ---- hierarchy; dying children are left out

    SceneObject* Parent() const { return _parent; }
    SceneObject& Root();
    void SetParent(SceneObject* parent, bool keepWorldPlace = true);
    Members<SceneObject> Children() const { return Members(_children); }
    size_t ChildCount() const { return _children.size(); }
    SceneObject& Child(size_t index) const;  // throws when there is none
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);
    bool IsBelow(const SceneObject& other) const;         // or the same
    SceneObject* FindChild(std::string_view path) const;  // a direct child, or "child/grandchild"
    SceneObject* FindBelow(std::string_view name) const;  // itself or the first of that name, depth first

    // ---- transform

    Vec3 LocalPosition() const { return _localPosition; }
    Quat LocalRotation() const { return _localRotation; }
    Vec3 LocalScale() const { return _localScale; }
    Vec3 LocalEulerAngles() const { return EulerAngles(_localRotation); }
    void SetLocalPosition(Vec3 position);
    void SetLocalRotation(Quat rotation);
    void SetLocalScale(Vec3 scale);
    void SetLocal(Vec3 position, Quat rotation);

    Vec3 Position() const;
    Quat Rotation() const;
    Vec3 LossyScale() const;  // all scales above multiplied, signs kept
    void SetPosition(Vec3 position);
    void SetRotation(Quat rotation);
    void SetPlace(Vec3 position, Quat rotation);

    const Mat4& LocalToWorld() const;
    Vec3 RightAxis() const { return Rotation() * engine::Right; }
    Vec3 UpAxis() const { return Rotation() * engine::Up; }
    Vec3 ForwardAxis() const { return Rotation() * engine::Forward; }
    Vec3 ToWorld(Vec3 localPoint) const { return TransformPoint(LocalToWorld(), localPoint); }
    Vec3 ToLocal(Vec3 worldPoint) const;
    Vec3 DirectionToWorld(Vec3 local) const { return Rotation() * local; }  // no scale

    void SetMoveWatcher(MoveWatcher* watcher) { _watcher = watcher; }  // one an object, for engine/physics
    MoveWatcher* GetMoveWatcher() const { return _watcher; }

    // ---- components, in the order they were added; T may be a base class or an interface

    template <class T>
    T& AddComponent() {
        return static_cast<T&>(AddComponent(TypeOf<T>()));
    }
    Component& AddComponent(const Type& type);
    Members<Component> Components() const { return Members(_components); }

    template <class T>
    T* GetComponent() const {
        for (Component* const component : _components)
            if (T* const found = CastComponent<T>(component)) return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetComponents() const {
        std::vector<T*> found;
        Collect(found);
        return found;
    }
    // Depth first, itself included; inactive objects only when asked for.
    template <class T>
    T* GetComponentInChildren(bool includeInactive = false) const {
        if (!includeInactive && !_activeInHierarchy) return nullptr;
        if (T* const own = GetComponent<T>()) return own;
        for (const SceneObject* const child : _children)
            if (T* const found = child->GetComponentInChildren<T>(includeInactive)) return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool includeInactive = false) const {
        std::vector<T*> found;
        CollectInChildren(found, includeInactive);
        return found;
    }
    // Appends, so that a caller in a hot path can keep its list.
    template <class T>
    void CollectInChildren(std::vector<T*>& found, bool includeInactive = false) const {
        if (!includeInactive && !_activeInHierarchy) return;
        Collect(found);
        for (const SceneObject* const child : _children) child->CollectInChildren(found, includeInactive);
    }
    // Nearest first, itself included, whether active or not.
    template <class T>
    T* GetComponentInParents() const {
        for (const SceneObject* object = this; object; object = object->_parent)
            if (T* const found = object->GetComponent<T>()) return found;
        return nullptr;
    }

private:
    friend class Component;
    friend class Scene;
    friend class Scenes;
    friend class World;

    SceneObject();
    ~SceneObject() override;

    template <class T>
    static T* CastComponent(Component* component) {
        return Type::Cast<T>(reinterpret_cast<Object*>(component));  // Object is Component's first and only base
    }
    template <class T>
    void Collect(std::vector<T*>& found) const {
        for (Component* const component : _components)
            if (T* const match = CastComponent<T>(component)) found.push_back(match);
    }

    static std::vector<SceneObject*> CopyDormant(std::span<const SceneObject* const> originals);
    SceneObject* CopyTree() const;
    void CopyFields(const SceneObject& original, const CopyMap& copies);
    void ForgetCopies() const;
    void Settle(SceneObject* parent);
    void TellMade(const SceneObject& original);
    void MarkTemplate();
    void MarkMoved();
    Vec3 InParent(Vec3 worldPoint) const;
    void UpdateWorld() const;
    std::vector<SceneObject*>* Siblings();
    void LeaveSiblings();

    std::string _name, _tag;
    SceneObject* _parent = nullptr;
    std::vector<SceneObject*> _children;
    std::vector<Component*> _components;
    Scene* _scene = nullptr;  // of a root object
    int _layer = 0;
    bool _active = true;
    bool _activeInHierarchy = false;
    bool _isTemplate = false;

    Vec3 _localPosition = Zero;
    Quat _localRotation = Quat(1, 0, 0, 0);
    Vec3 _localScale = One;
    mutable bool _worldStale = true;
    mutable Mat4 _localToWorld{1};
    mutable Quat _worldRotation = Quat(1, 0, 0, 0);
    MoveWatcher* _watcher = nullptr;
};

}  // namespace engine
