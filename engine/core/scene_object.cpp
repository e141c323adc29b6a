/*
 * Keeps the tree of scene objects, in which a parent owns its children and components and a root
 * stands in its scene's list. World places are worked out when asked for and kept until the object
 * or one above it moves. Copying goes in fixed stages: build the trees, copy the fields, attach
 * the copies, tell their components and only then bring them to life. Components in templates are
 * not told that they were made or given another parent.
 */
#include "engine/core/scene_object.h"

#include <algorithm>

#include "engine/core/component.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/core/scenes.h"
#include "engine/core/world.h"

namespace engine {

SceneObject::SceneObject() {
    // Create() makes objects with a plain new, and GetType() throws as long as no type is set.
    _type = &TypeOf<SceneObject>();
}

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) {
    SceneObject& object = *new SceneObject;
    object._name = std::move(name);
    if (parent) {
        object._parent = parent;
        object._isTemplate = parent->_isTemplate;
        // Can be taken over directly: there are no components yet that would have to be woken.
        object._activeInHierarchy = parent->_activeInHierarchy;
        parent->_children.push_back(&object);
    } else {
        Scene* const scene = Scenes::ForNewObjects();
        object._scene = scene;
        object._activeInHierarchy = true;
        scene->_roots.push_back(&object);
    }
    return object;
}

SceneObject& SceneObject::CreateTemplate(std::string name) {
    SceneObject& object = *new SceneObject;
    object._name = std::move(name);
    object._isTemplate = true;
    return object;
}

SceneObject::~SceneObject() {
    // Does not take this object out of its parent's or scene's list, so whoever deletes it on its
    // own must see to that first.
    for (Component* const component : _components) delete component;
    for (SceneObject* const child : _children) {
        // Cut off first, so that nothing run by the child's end climbs into this half-destroyed
        // parent.
        child->_parent = nullptr;
        delete child;
    }
}

// ---- copying

SceneObject* SceneObject::CopyTree() const {
    SceneObject* const copy = new SceneObject;
    copy->_name = _name;
    copy->_tag = _tag;
    copy->_layer = _layer;
    copy->_active = _active;
    copy->_localPosition = _localPosition;
    copy->_localRotation = _localRotation;
    copy->_localScale = _localScale;
    // The original remembers its copy until ForgetCopies(), so the links are there when the fields
    // are copied.
    CopyMap::Set(const_cast<SceneObject&>(*this), copy);

    copy->_components.reserve(_components.size());
    for (Component* const component : _components) {
        // Made through its type, so that the twin has the same class as the original and not just
        // the same base.
        const Type& type = component->GetType();
        Component* const twin = static_cast<Component*>(type.New());
        twin->_owner = copy;
        twin->_enabled = component->_enabled;
        copy->_components.push_back(twin);
        CopyMap::Set(*component, twin);
    }
    copy->_children.reserve(_children.size());
    for (const SceneObject* const child : _children) {
        SceneObject* const twin = child->CopyTree();
        twin->_parent = copy;
        copy->_children.push_back(twin);
    }
    return copy;
}

void SceneObject::CopyFields(const SceneObject& original, const CopyMap& copies) {
    // Pairs originals and copies by index, which holds only while both trees have the same shape.
    // Nothing may add components or children between CopyTree() and this.
    for (size_t i = 0; i < _components.size(); ++i) {
        // The address of the complete object, which differs from the Component pointer if that
        // base does not come first in the class.
        void* const whole = dynamic_cast<void*>(_components[i]);
        const void* const from = dynamic_cast<const void*>(original._components[i]);
        for (const Field& field : _components[i]->GetType().GetFields()) field.Copy(whole, from, copies);
    }
    for (size_t i = 0; i < _children.size(); ++i) _children[i]->CopyFields(*original._children[i], copies);
}

void SceneObject::ForgetCopies() const {
    // A link left behind would still point to this copy when the original is copied again, or
    // after the copy is gone.
    CopyMap::Set(const_cast<SceneObject&>(*this), nullptr);
    for (Component* const component : _components) CopyMap::Set(*component, nullptr);
    for (const SceneObject* const child : _children) child->ForgetCopies();
}

std::vector<SceneObject*> SceneObject::CopyDormant(std::span<const SceneObject* const> originals) {
    std::vector<SceneObject*> copies;
    // All trees are built before any field is copied, because a field in the first may refer to an
    // object in the second, whose copy must exist by then.
    for (const SceneObject* const original : originals) copies.push_back(original->CopyTree());
    for (size_t i = 0; i < copies.size(); ++i) copies[i]->CopyFields(*originals[i], CopyMap());
    for (const SceneObject* const original : originals) original->ForgetCopies();
    return copies;
}

void SceneObject::Settle(SceneObject* parent) {
    _parent = parent;
    if (parent) {
        parent->_children.push_back(this);
        // Must come before TellMade(), which stays silent for templates.
        if (parent->_isTemplate) MarkTemplate();
    } else {
        _scene = Scenes::ForNewObjects();
        _scene->_roots.push_back(this);
    }
}

void SceneObject::TellMade(const SceneObject& original) {
    if (_isTemplate) return;
    // Some may add more meanwhile, and the original may have become the parent of its copy.
    const size_t components = std::min(_components.size(), original._components.size());
    const size_t children = std::min(_children.size(), original._children.size());
    // Both counts were taken before the first call. A component that some OnMade() adds has
    // already been told by AddComponent() and is not told again here.
    for (size_t i = 0; i < components; ++i)
        Guarded(_components[i], [&] { _components[i]->OnMade(original._components[i]); });
    for (size_t i = 0; i < children; ++i) _children[i]->TellMade(*original._children[i]);
}

void SceneObject::MarkTemplate() {
    _isTemplate = true;
    for (SceneObject* const child : _children) child->MarkTemplate();
}

SceneObject& SceneObject::Copy(SceneObject* parent) const {
    const SceneObject* const original = this;
    SceneObject* const copy = CopyDormant({&original, 1}).front();
    copy->Settle(parent);
    copy->TellMade(*this);
    World::BringToLife(*copy);
    return *copy;
}

SceneObject& SceneObject::Copy(const Placement& placement) const {
    const SceneObject* const original = this;
    SceneObject* const copy = CopyDormant({&original, 1}).front();
    copy->Settle(placement.parent);
    copy->TellMade(*this);
    // Needs the parent, since world values are converted into its space. Coming after TellMade(),
    // it overrules any place set there, and components wake up where they belong.
    copy->SetPlace(placement.position, placement.rotation);
    World::BringToLife(*copy);
    return *copy;
}

SceneObject& SceneObject::CopyAsTemplate() const {
    const SceneObject* const original = this;
    SceneObject* const copy = CopyDormant({&original, 1}).front();
    // Joins no parent and no scene, and its components are not told, so the caller has the only
    // pointer to it.
    copy->MarkTemplate();
    return *copy;
}

void SceneObject::CopyTogether(std::span<const SceneObject* const> originals) {
    const std::vector<SceneObject*> copies = CopyDormant(originals);
    // Each stage is finished for all copies before the next begins, so a component that is told or
    // woken finds the other copies already attached.
    for (SceneObject* const copy : copies) copy->Settle(nullptr);
    for (size_t i = 0; i < copies.size(); ++i) copies[i]->TellMade(*originals[i]);
    World::BringToLife(copies);
}

// ---- state

void SceneObject::SetLayer(int layer) {
    if (layer < 0 || layer > 31) throw ArgumentOutOfRangeError("layer");
    _layer = layer;
    if (_watcher) _watcher->ObjectMoved();
}

void SceneObject::SetActive(bool active) {
    // Under an inactive parent, on a template or on a dying object, only the flag changes and
    // nobody is woken or put to sleep.
    if (_active == active) return;
    _active = active;
    if (_isTemplate || IsDying()) return;
    if (!active)
        World::PutToSleep(*this);
    else if (!_parent || _parent->_activeInHierarchy)
        World::BringToLife(*this);
}

Scene* SceneObject::GetScene() const {
    const SceneObject* object = this;
    while (object->_parent) object = object->_parent;
    // Only a root carries its scene, hence the climb; for a template outside all scenes the result
    // is null.
    return object->_scene;
}

void SceneObject::SurviveSceneSwitch() {
    if (_parent) throw InvalidOperationError("Only a root object can survive a scene switch: " + _name);
    if (IsDying() || !_scene || _scene == &Scenes::Survivors()) return;
    LeaveSiblings();
    _scene = &Scenes::Survivors();
    _scene->_roots.push_back(this);
}

// ---- hierarchy

std::vector<SceneObject*>* SceneObject::Siblings() {
    if (_parent) return &_parent->_children;
    return _scene ? &_scene->_roots : nullptr;
}

void SceneObject::LeaveSiblings() {
    if (std::vector<SceneObject*>* const siblings = Siblings()) std::erase(*siblings, this);
}

SceneObject& SceneObject::Root() {
    SceneObject* object = this;
    while (object->_parent) object = object->_parent;
    return *object;
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPlace) {
    if (parent == _parent || IsDying()) return;
    // IsBelow() counts the object itself, so this also refuses to make it its own parent. A cycle
    // would make every climb to the root endless.
    if (parent && parent->IsBelow(*this))
        throw ArgumentError("An object cannot be put below itself: " + _name, "parent");
    // Read before the parent changes; afterwards they would be worked out from the new chain.
    const Vec3 position = Position(), scale = LossyScale();
    const Quat rotation = Rotation();
    const bool wasActive = _activeInHierarchy;
    LeaveSiblings();
    _scene = nullptr;
    _parent = parent;
    if (parent) {
        parent->_children.push_back(this);
    } else {
        // An object that becomes a root joins the scene for new objects, which need not be the one
        // it was in.
        _scene = Scenes::ForNewObjects();
        _scene->_roots.push_back(this);
    }
    if (keepWorldPlace) {
        const Vec3 above = parent ? parent->LossyScale() : One;
        // World scale 6 below a parent of scale 2 becomes a local 3. Where the parent's scale is 0
        // no local value could restore it, so the old one stays.
        for (int i = 0; i < 3; ++i) _localScale[i] = above[i] != 0 ? scale[i] / above[i] : _localScale[i];
        MarkMoved();
        SetPlace(position, rotation);
    } else {
        MarkMoved();
    }
    if (!_isTemplate)
        for (size_t i = 0; i < _components.size(); ++i)
            Guarded(_components[i], [&] { _components[i]->OnParentChange(keepWorldPlace); });
    // Compared with the state before the move: going from one active parent to another wakes
    // nobody and puts nobody to sleep.
    const bool isActive = _active && (!parent || parent->_activeInHierarchy);
    if (wasActive && !isActive)
        World::PutToSleep(*this);
    else if (!wasActive && isActive)
        World::BringToLife(*this);
}

SceneObject& SceneObject::Child(size_t index) const {
    if (index >= _children.size()) throw IndexOutOfRangeError(_name + " has no child " + std::to_string(index));
    return *_children[index];
}

size_t SceneObject::SiblingIndex() const {
    const std::vector<SceneObject*>* const siblings = const_cast<SceneObject*>(this)->Siblings();
    // A root without a scene stands in no list and counts as the first.
    if (!siblings) return 0;
    return static_cast<size_t>(std::find(siblings->begin(), siblings->end(), this) - siblings->begin());
}

void SceneObject::SetSiblingIndex(size_t index) {
    std::vector<SceneObject*>* const siblings = Siblings();
    if (!siblings || IsDying()) return;
    std::erase(*siblings, this);
    // The index counts after removal: in A B C, moving A to 1 gives B A C, and anything from 2 up
    // puts it last.
    siblings->insert(siblings->begin() + static_cast<std::ptrdiff_t>(std::min(index, siblings->size())), this);
}

bool SceneObject::IsBelow(const SceneObject& other) const {
    // Starts with the object itself, so each object counts as below itself.
    for (const SceneObject* object = this; object; object = object->_parent)
        if (object == &other) return true;
    return false;
}

SceneObject* SceneObject::FindChild(std::string_view path) const {
    // Resolves one step of the path per level: "Arm/Hand" looks for Arm among the direct children,
    // then for Hand in it. If that fails, the next child called Arm is tried, as names may repeat.
    const size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    for (SceneObject* const child : _children)
        if (child->_name == name) {
            if (slash == std::string_view::npos) return child;
            if (SceneObject* const found = child->FindChild(path.substr(slash + 1))) return found;
        }
    return nullptr;
}

SceneObject* SceneObject::FindBelow(std::string_view name) const {
    // Goes depth first and includes this object, so a match deep in the first child wins over the
    // second child itself.
    if (_name == name) return const_cast<SceneObject*>(this);
    for (const SceneObject* const child : _children)
        if (SceneObject* const found = child->FindBelow(name)) return found;
    return nullptr;
}

// ---- transform

void SceneObject::MarkMoved() {
    if (_watcher) _watcher->ObjectMoved();
    _worldStale = true;
    // Marks the whole subtree, which keeps the rule UpdateWorld() relies on: below a stale object
    // nothing is fresh, so a fresh one need not look at its parents.
    for (SceneObject* const child : _children) child->MarkMoved();
}

void SceneObject::UpdateWorld() const {
    if (!_worldStale) return;
    // A flat thing, as cards are, keeps its depth axis: else no point could be told where it lies on the card.
    const bool isFlat = _localScale.z == 0 && _localScale.x != 0 && _localScale.y != 0;
    // A scale of (2, 3, 0) enters as (2, 3, 1), so the zero depth does not make the matrix
    // impossible to invert. The stored scale keeps its 0, and so does LossyScale().
    const Mat4 local = TRS(_localPosition, _localRotation, isFlat ? Vec3(Vec2(_localScale), 1) : _localScale);
    if (_parent) {
        // Climbs only as far as the first fresh ancestor.
        _parent->UpdateWorld();
        _localToWorld = _parent->_localToWorld * local;
        // Kept beside the matrix, from which it could not be read directly once scale is mixed in.
        _worldRotation = _parent->_worldRotation * _localRotation;
    } else {
        _localToWorld = local;
        _worldRotation = _localRotation;
    }
    _worldStale = false;
}

void SceneObject::SetLocalPosition(Vec3 position) {
    _localPosition = position;
    MarkMoved();
}

void SceneObject::SetLocalRotation(Quat rotation) {
    _localRotation = rotation;
    MarkMoved();
}

void SceneObject::SetLocalScale(Vec3 scale) {
    _localScale = scale;
    MarkMoved();
}

void SceneObject::SetLocal(Vec3 position, Quat rotation) {
    _localPosition = position;
    _localRotation = rotation;
    MarkMoved();
}

const Mat4& SceneObject::LocalToWorld() const {
    UpdateWorld();
    return _localToWorld;
}

Vec3 SceneObject::Position() const {
    UpdateWorld();
    return Vec3(_localToWorld[3]);
}

Quat SceneObject::Rotation() const {
    UpdateWorld();
    return _worldRotation;
}

Vec3 SceneObject::LossyScale() const {
    Vec3 scale = _localScale;
    // Multiplied axis by axis without regard to rotations in between, so below a rotated parent
    // with uneven scale it is only an approximation.
    for (const SceneObject* above = _parent; above; above = above->_parent) scale *= above->_localScale;
    return scale;
}

Vec3 SceneObject::ToLocal(Vec3 worldPoint) const {
    const Mat4& place = LocalToWorld();
    // Undoes the translation first, then rotation and scale: at x = 10 with scale 2, world x = 14
    // becomes 2. A scale of 0 yields numbers that are not finite, which InParent() checks for.
    return glm::inverse(glm::mat3(place)) * (worldPoint - Vec3(place[3]));
}

// Inside a parent that is scaled to nothing there is no such place: the object stays where it will be when that grows.
Vec3 SceneObject::InParent(Vec3 worldPoint) const {
    if (!_parent) return worldPoint;
    const Vec3 local = _parent->ToLocal(worldPoint);
    // A point that was not finite to begin with is passed on as it is; only a failed conversion
    // falls back to the present local position.
    return std::isfinite(LengthSquared(local)) || !std::isfinite(LengthSquared(worldPoint)) ? local : _localPosition;
}

void SceneObject::SetPosition(Vec3 position) {
    SetLocalPosition(InParent(position));
}

void SceneObject::SetRotation(Quat rotation) {
    // World rotation is the parent's times the local one, so the parent's inverse goes on the
    // left.
    SetLocalRotation(_parent ? Inverse(_parent->Rotation()) * rotation : rotation);
}

void SceneObject::SetPlace(Vec3 position, Quat rotation) {
    SetLocal(InParent(position), _parent ? Inverse(_parent->Rotation()) * rotation : rotation);
}

// ---- components

Component& SceneObject::AddComponent(const Type& type) {
    Object* const made = type.New();
    Component* const component = Type::Cast<Component>(made);
    if (!component) {
        // Nobody owns it yet, so it has to go before the throw.
        delete made;
        throw ArgumentError(std::string(type.Name()) + " is no component", "type");
    }
    // The owner is set before the first callback, which may already ask for it. OnMade() then
    // comes before life, and its null says that there is no original.
    component->_owner = this;
    _components.push_back(component);
    if (!_isTemplate) Guarded(component, [&] { component->OnMade(nullptr); });
    if (_activeInHierarchy && !_isTemplate) World::BringToLife(*component);
    // A component added to a dying object shares its fate and does not outlast it.
    if (IsDying()) World::Condemn(*component);
    return *component;
}

}  // namespace engine
