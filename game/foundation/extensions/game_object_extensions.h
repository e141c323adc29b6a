// Finding and adding components by rules that the engine's own searches lack, and operations on whole hierarchies.
#pragma once

#include "engine/core/component.h"

namespace game {

enum class GameObjectLabelIcon { Gray, Blue, Teal, Green, Yellow, Orange, Red, Purple };
enum class GameObjectShapeIcon {
    CircleGray,
    CircleBlue,
    CircleTeal,
    CircleGreen,
    CircleYellow,
    CircleOrange,
    CircleRed,
    CirclePurple,
    DiamondGray,
    DiamondBlue,
    DiamondTeal,
    DiamondGreen,
    DiamondYellow,
    DiamondOrange,
    DiamondRed,
    DiamondPurple
};

namespace GameObjectExtensions {

using engine::SceneObject;

template <class T>
T& GetOrAddComponent(SceneObject& go) {
    T* const found = go.GetComponent<T>();
    return found ? *found : go.AddComponent<T>();
}

inline bool SceneExists(const SceneObject& gameObject) {
    return gameObject.GetScene() != nullptr;
}
inline bool IsPrefabAsset(const SceneObject& gameObject) {
    return !gameObject.GetScene();
}

void SetChildrenActive(SceneObject& go, bool active);  // the direct ones' own flags
void SetLayerRecursively(SceneObject& go, int layer);
inline bool IsInLayerMask(const SceneObject& go, engine::LayerMask mask) {
    return mask.Has(go.Layer());
}

// Around all that is shown, and touched when asked for; nothing of size gives an empty box at the origin.
engine::Bounds GetBounds(const SceneObject& go, bool includeColliders);

// ---- searches; each answers none when nothing fits

template <class T, class Predicate>
T* GetComponent(const SceneObject& go, Predicate&& predicate) {
    for (T* const component : go.GetComponents<T>())
        if (predicate(*component)) return component;
    return nullptr;
}
// One component, in spite of the name: the first that fits, itself included.
template <class T, class Predicate>
T* GetComponentsInChildren(const SceneObject& go, Predicate&& predicate, bool includeInactive) {
    for (T* const component : go.GetComponentsInChildren<T>(includeInactive))
        if (predicate(*component)) return component;
    return nullptr;
}
template <class T>
T* GetComponentInChildrenOnly(const SceneObject& go, bool includeInactive) {
    for (const SceneObject* const child : go.Children())
        if (T* const found = child->GetComponentInChildren<T>(includeInactive)) return found;
    return nullptr;
}
template <class T>
std::vector<T*> GetComponentsInChildrenOnly(const SceneObject& go, bool includeInactive) {
    std::vector<T*> found;
    for (const SceneObject* const child : go.Children()) child->CollectInChildren(found, includeInactive);
    return found;
}
// The search ends at the first inactive object above, unless those are included.
template <class T>
T* GetComponentInParentOnly(const SceneObject& go, bool includeInactive) {
    for (const SceneObject* above = go.Parent(); above; above = above->Parent()) {
        if (!includeInactive && !above->IsActiveInHierarchy()) return nullptr;
        if (T* const found = above->GetComponent<T>()) return found;
    }
    return nullptr;
}
template <class T>
std::vector<T*> GetComponentsInParentOnly(const SceneObject& go, bool includeInactive) {
    std::vector<T*> found;
    if (go.Parent() && !includeInactive && !go.Parent()->IsActiveInHierarchy()) return found;
    for (const SceneObject* above = go.Parent(); above; above = above->Parent()) {
        const std::vector<T*> own = above->GetComponents<T>();
        found.insert(found.end(), own.begin(), own.end());
    }
    return found;
}

// ---- the order of components

// The place of the component's class in the list, or else of the first class there that it is one of; -1: neither.
int GetComponentOrderIndex(const engine::Component& component, const std::vector<const engine::Type*>& componentOrder);
// The engine's own components first, then the game's, each by the names of their classes; a rectangle last. Below 0: x
// goes first.
int DefaultComponentComparison(const engine::Component& x, const engine::Component& y);

// ---- for an authoring tool; they do nothing while the game runs

template <class Icon>
void SetIcon(SceneObject& /*go*/, const Icon& /*icon*/) {}
inline void ClearIcon(SceneObject& /*go*/) {}
template <class... Rules>
void ReorderComponents(SceneObject& /*gameObject*/, const Rules&... /*rules*/) {}

}  // namespace GameObjectExtensions
}  // namespace game
