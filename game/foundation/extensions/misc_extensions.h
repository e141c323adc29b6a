// What lies above and below a scene object, its end, and what its classes are called and hold.
#pragma once

#include "engine/core/component.h"

namespace game::MiscExtensions {

using engine::SceneObject;

inline std::vector<SceneObject*> GetChildren(const SceneObject& transform) {
    return {transform.Children().begin(), transform.Children().end()};
}

// At the end of the frame, never at once.
inline void SmartDestroy(engine::Object* target) {
    engine::Destroy(target);
}

// The nearest, its own object included. Inactive levels are skipped, and the search goes on above them.
template <class T>
T* GetComponentInParent(const engine::Component& component, bool includeInactive) {
    for (const SceneObject* object = &component.Owner(); object; object = object->Parent())
        if (includeInactive || object->IsActiveInHierarchy())
            if (T* const found = object->GetComponent<T>()) return found;
    return nullptr;
}

std::string GetPath(const SceneObject* gameObject);  // "Scene/Root/Child"

// ---- classes

template <class T>
bool IsTypeOf(engine::Object& object) {
    return engine::Type::Cast<T>(&object) != nullptr;
}
inline bool IsTypeOf(const engine::Type& childType, const engine::Type& parentType) {
    return childType.IsA(parentType);
}
template <class T>
bool IsTypeOf(const engine::Type& childType) {
    return childType.IsA(engine::TypeOf<T>());
}

// Designer fields; none when there is no such field.
const engine::Field* GetFieldIncludingParentTypes(const engine::Type& type, std::string_view fieldName);
std::vector<const engine::Field*> GetFieldsIncludingParentTypes(const engine::Type& type);  // the class's own first

// All listed classes below one, by name.
std::vector<const engine::Type*> GetAllSubtypesInScriptAssemblies(const engine::Type& type);
std::vector<const engine::Type*> GetAllSubtypesInCurrentAssembly(const engine::Type& type);

}  // namespace game::MiscExtensions
