// The main camera, searches in all open scenes, and who stands above whom.
#pragma once

#include <span>

#include "engine/core/component.h"
#include "engine/core/scenes.h"
#include "engine/render/camera.h"

namespace game::SceneUtils {

using engine::Component;
using engine::SceneObject;

const engine::Ref<engine::Camera>& MainCamera();  // empty when no active camera is marked as the main one

// Active ones among everything that lives, or, with the inactive, all in the open scenes. None when there is none.
template <class T>
T* FindObjectOfType(bool includeInactive = false) {
    if (!includeInactive) return engine::Scenes::Find<T>();
    for (const engine::Scene* const scene : engine::Scenes::Open())
        for (const SceneObject* const root : scene->Roots())
            if (T* const found = root->GetComponentInChildren<T>(includeInactive)) return found;
    return nullptr;
}
template <class T>
std::vector<T*> FindObjectsOfType(bool includeInactive = false) {
    std::vector<T*> found;
    for (const engine::Scene* const scene : engine::Scenes::Open())
        for (const SceneObject* const root : scene->Roots()) root->CollectInChildren(found, includeInactive);
    return found;
}
template <class T>
std::vector<SceneObject*> OwnersOf(const std::vector<T*>& components) {  // each once
    std::vector<SceneObject*> objects;
    for (const T* const component : components) {
        SceneObject* const object = &dynamic_cast<const Component&>(*component).Owner();
        if (objects.empty() || objects.back() != object) objects.push_back(object);  // those of one come together
    }
    return objects;
}
template <class T>
std::vector<SceneObject*> FindGameObjectsWithType(bool includeInactive = false) {
    return OwnersOf(FindObjectsOfType<T>(includeInactive));
}

// The same for a class that is known only when the game runs.
Component* FindObjectOfType(const engine::Type& type, bool includeInactive);
std::vector<Component*> FindObjectsOfType(const engine::Type& type, bool includeInactive);
std::vector<SceneObject*> FindGameObjectsWithType(const engine::Type& type, bool includeInactive);

bool IsAncestor(const SceneObject& parent, const SceneObject& child);  // nobody is their own
bool IsCommonAncestor(const SceneObject& parent, std::span<SceneObject* const> transforms);
SceneObject* GetCommonAncestor(std::span<SceneObject* const> transforms);  // the nearest; none when there is none

}  // namespace game::SceneUtils
