/*
 * Searches by a type known at run time gather components through the header's templates and keep
 * those whose type IsA the wanted one, so derived classes match too. The ancestor checks build on
 * each other, from a pair to a list to the climb for the nearest.
 */
#include "game/foundation/scene_utils.h"

#include <algorithm>

namespace game::SceneUtils {

const engine::Ref<engine::Camera>& MainCamera() {
    static engine::Ref<engine::Camera> _mainCamera;
    // The camera found last serves as long as it is active and enabled; another one marked as main
    // meanwhile is not noticed until then.
    if (!_mainCamera || !_mainCamera->IsActiveAndEnabled()) _mainCamera = engine::Camera::Main();
    return _mainCamera;
}

std::vector<Component*> FindObjectsOfType(const engine::Type& type, bool includeInactive) {
    std::vector<Component*> found = FindObjectsOfType<Component>(includeInactive);
    std::erase_if(found, [&](const Component* component) { return !component->GetType().IsA(type); });
    return found;
}

Component* FindObjectOfType(const engine::Type& type, bool includeInactive) {
    const std::vector<Component*> found =
        includeInactive ? FindObjectsOfType<Component>(true) : engine::Scenes::FindAll<Component>();
    const auto first = std::find_if(found.begin(), found.end(),
                                    [&](const Component* component) { return component->GetType().IsA(type); });
    return first == found.end() ? nullptr : *first;
}

std::vector<SceneObject*> FindGameObjectsWithType(const engine::Type& type, bool includeInactive) {
    return OwnersOf(FindObjectsOfType(type, includeInactive));
}

bool IsAncestor(const SceneObject& parent, const SceneObject& child) {
    return &parent != &child && child.IsBelow(parent);
}

bool IsCommonAncestor(const SceneObject& parent, std::span<SceneObject* const> transforms) {
    return std::all_of(transforms.begin(), transforms.end(),
                       [&](const SceneObject* transform) { return IsAncestor(parent, *transform); });
}

SceneObject* GetCommonAncestor(std::span<SceneObject* const> transforms) {
    // Nobody is their own ancestor, so the climb starts above the first: for a parent and its
    // child the answer is the parent's parent.
    SceneObject* above = transforms.empty() ? nullptr : transforms.front()->Parent();
    while (above && !IsCommonAncestor(*above, transforms)) above = above->Parent();
    return above;
}

}  // namespace game::SceneUtils
