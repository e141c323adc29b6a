/*
 * Describes where a scene object stands and what the engine's type records say about a class. The
 * path is built by climbing the parents, while the field and subtype lists are read from the
 * registered types. The lists hold pointers to those records, not copies.
 */
#include "game/foundation/extensions/misc_extensions.h"

#include "engine/core/log.h"
#include "engine/core/scenes.h"

namespace game::MiscExtensions {

std::string GetPath(const SceneObject* gameObject) {
    if (!gameObject) return "NULL";
    std::string path = gameObject->GetName();
    // Climbs from the object to its root, putting each name in front. Without a scene the path
    // begins with a slash.
    for (const SceneObject* above = gameObject->Parent(); above; above = above->Parent())
        path = above->GetName() + "/" + path;
    const engine::Scene* const scene = gameObject->GetScene();
    return (scene ? scene->Name() : "") + "/" + path;
}

const engine::Field* GetFieldIncludingParentTypes(const engine::Type& type, std::string_view fieldName) {
    return type.FindField(fieldName);
}

std::vector<const engine::Field*> GetFieldsIncludingParentTypes(const engine::Type& type) {
    std::vector<const engine::Field*> fields;
    const std::vector<const engine::Type*>& chain = type.Chain();
    const engine::Fields& all = type.GetFields();  // the farthest base's first
    size_t end = all.size();
    for (size_t i = 1; i <= chain.size(); ++i) {
        // Each class's own fields lie behind those it inherits, so the base's count marks where
        // they begin. With counts of 5, 3 and 1 up the chain, this adds fields 3 and 4, then 1 and
        // 2, then 0.
        const size_t begin = i < chain.size() ? std::min(end, chain[i]->GetFields().size()) : 0;
        for (size_t field = begin; field < end; ++field) fields.push_back(&all[field]);
        end = begin;
    }
    return fields;
}

std::vector<const engine::Type*> GetAllSubtypesInScriptAssemblies(const engine::Type& type) {
    std::vector<const engine::Type*> subtypes;
    for (const auto& [name, listed] : engine::Types::All())
        if (listed != &type && listed->IsA(type)) subtypes.push_back(listed);
    return subtypes;
}

std::vector<const engine::Type*> GetAllSubtypesInCurrentAssembly(const engine::Type& type) {
    engine::Log::Info("game");  // the one module that there is
    return GetAllSubtypesInScriptAssemblies(type);
}

}  // namespace game::MiscExtensions
